#pragma once
#include "engine/Core.h"

// Makes an item more or less likely to be found by a player who has another one.
class LootModData : public Object {
public:
    int AssociatedPickupId = -1;
    float DropRateMultiplier = 0;
};
