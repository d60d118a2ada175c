#pragma once
#include "items/PassiveItem.h"

// Lets its holder roll twice.
class PegasusBootsItem : public FlagItem<PegasusBootsItem, PassiveItem> {
public:
    bool ModifiesBrindlecrest = false;
    float BrindlecrestTimeMultiplier = 0.9f;
    float BrindlecrestDistanceMultiplier = 1.25f;
    int AdditionalInvulnerabilityFrames = 0;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
