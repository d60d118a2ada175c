#pragma once
#include "ai/RangedMovementBehavior.h"

// Walks to its target until it is close enough.
class SeekTargetBehavior : public RangedMovementBehavior {
public:
    bool StopWhenInRange = true;
    float CustomRange = -1;  // negative for the usual one
    bool LineOfSight = true;
    bool ReturnToSpawn = true;
    float SpawnTetherDistance = 0;
    float PathInterval = 0.25f;

    // Set by other behaviours while they want the creature to stay where it is.
    bool ExternalCooldownSource = false;

    void Upkeep() override;
    BehaviorResult Update() override;
    float DesiredCombatDistance() const override { return CustomRange; }
    bool AllowFearRunState() const override { return true; }
};
