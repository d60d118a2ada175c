#pragma once
#include "engine/Core.h"

// What the shops of a run remember.
class MidGameStaticShopData : public Object {
public:
    float MainShopkeepStealChance = 1;
    int MainShopkeepItemsStolen = 0;
    bool EmptyFutureShops = false;
    bool HasDroppedSerDeziza = false;
};
