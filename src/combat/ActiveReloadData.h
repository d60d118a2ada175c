#pragma once
#include "engine/Core.h"

// What a reload finished at the right moment gives to the next clip.
struct ActiveReloadData {
    float damageMultiply = 1;
    float knockbackMultiply = 1;
    bool usesOverrideAngleVariance = false;
    float overrideAngleVariance = 0;
    float reloadSpeedMultiplier = 1;
    bool ActiveReloadStacks = false;
    bool ActiveReloadIncrementsTier = false;
    int MaxTier = 5;
};
