#pragma once
#include "engine/Core.h"

// What a run remembers between its floors.
class RunData : public Object {
public:
    bool SpawnAngryToadie = false;
    std::vector<int> HollwinInjectionRunCounts;  // how often each rule that replaces enemies was applied
    std::vector<std::string> ThemesHeard;        // of bosses, from their first bars
};

// What the shops of a run remember.
class MidGameStaticShopData : public Object {
public:
    float MainShopkeepStealChance = 1;
    int MainShopkeepItemsStolen = 0;
    bool EmptyFutureShops = false;
    bool HasDroppedSerDeziza = false;
};
