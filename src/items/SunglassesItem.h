#pragma once
#include "items/PassiveItem.h"

// Nobody looks at explosions: time slows down instead.
class SunglassesItem : public FlagItem<SunglassesItem, PassiveItem> {
public:
    float timeScaleMultiplier = 0.25f;
    float Duration = 3;
    float InternalCooldown = 5;
    float MIBSynergyScale = 1.33f;
    float MIBSynergyDamage = 1.8f;

    static inline bool SunglassesActive = false;  // time is slow now

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
