#pragma once
#include "items/PassiveItem.h"

// Nobody looks at explosions: time slows down instead.
class SunglassesItem : public FlagItem<SunglassesItem, PassiveItem> {
public:
    float timeScaleMultiplier = 0.25f;
    float Duration = 3;          // seconds of real time
    float InternalCooldown = 5;  // after that
    float MIBSynergyScale = 1.33f;
    float MIBSynergyDamage = 1.8f;

    static inline bool SunglassesActive = false;  // time is slow now

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

private:
    void OnExplosion();
    void EndSlow();

    float m_remainingSlowTime = 0;
    float m_internalCooldown = 0;
    bool m_isSlow = false;
};
