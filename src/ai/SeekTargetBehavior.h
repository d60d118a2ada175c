#pragma once
#include "ai/CellValidator.h"
#include "ai/RangedMovementBehavior.h"

class SpeculativeRigidbody;

ENUM(SeekTargetBehaviorState, Idle = 0, PathingToTarget = 1, ReturningToSpawn = 2);

// Walks to its target until it is close enough.
class SeekTargetBehavior : public RangedMovementBehavior {
public:
    using State = SeekTargetBehaviorState;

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

private:
    bool IsCloseEnough(const SpeculativeRigidbody& target) const;
    CellValidator Tether() const;
    void Return();

    float m_repathTimer = 0;
    State m_state = State::Idle;
};
