#pragma once
#include "items/PassiveItem.h"

// The base of items that make rolls longer, faster or safer while they are held.
class RollChangingItem : public PassiveItem {
public:
    bool ModifiesBrindlecrest = false;
    float BrindlecrestTimeMultiplier = 0.9f;
    float BrindlecrestDistanceMultiplier = 1.25f;
    int AdditionalInvulnerabilityFrames = 0;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
};

// Lets its holder roll twice.
class PegasusBootsItem : public FlagItem<PegasusBootsItem, RollChangingItem> {};
