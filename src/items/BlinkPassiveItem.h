/*
 * Declares a passive item that turns a roll into a blink, with its settings.
 */
#pragma once
#include "items/PassiveItem.h"

class ScarfAttachmentDoer;

// Lets its holder blink instead of roll.
class BlinkPassiveItem : public FlagItem<BlinkPassiveItem, PassiveItem> {
public:
    bool ModifiesBrindlecrest = false;
    // Less time and more distance: together they make 1.25 / 0.9, about 1.39 times the speed.
    float BrindlecrestTimeMultiplier = 0.9f;
    float BrindlecrestDistanceMultiplier = 1.25f;
    int AdditionalInvulnerabilityFrames = 0;
    Ref<ScarfAttachmentDoer> ScarfPrefab;
    Ref<GameObject> BlinkpoofVfx;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
