#pragma once
#include "items/PassiveItem.h"

// More chests, and better ones.
class AmazingChestAheadItem : public FlagItem<AmazingChestAheadItem, PassiveItem> {
public:
    static inline float ChestIncrementMultiplier = 1.5f;
};
