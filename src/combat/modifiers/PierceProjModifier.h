#pragma once
#include "engine/Core.h"

ENUM(PierceProjModifierBeastModeStatus, NOT_BEAST_MODE = 0, BEAST_MODE_LEVEL_ONE = 1);

// Lets a projectile fly on through what it hits.
class PierceProjModifier : public Component {
public:
    using BeastModeStatus = PierceProjModifierBeastModeStatus;

    int penetration = 1;
    bool penetratesBreakables = false;
    bool preventPenetrationOfActors = false;
    BeastModeStatus BeastModeLevel = BeastModeStatus::NOT_BEAST_MODE;
    bool UsesMaxBossImpacts = false;
    int MaxBossImpacts = -1;

    // Counts a hit on a boss; whether that was one too many.
    bool HandleBossImpact();

    void OnSpawned() override;
    void OnDespawned() override;

private:
    int m_cachedPenetration = 0;  // for the next use
    int m_bossImpacts = 0;
};
