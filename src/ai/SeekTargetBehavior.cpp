/*
 * Walks the creature toward its target and, if wished, back to its spawn place when there is none.
 * Update makes a new path at most once per PathInterval and stops when near enough or told to
 * wait. Without a target Return takes over, and m_state records which of the two walks is under
 * way.
 */
#include "ai/SeekTargetBehavior.h"

#include "actors/AIActor.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(SeekTargetBehavior, RangedMovementBehavior, StopWhenInRange, CustomRange, LineOfSight, ReturnToSpawn,
      SpawnTetherDistance, PathInterval, ExternalCooldownSource);

void SeekTargetBehavior::Upkeep() {
    RangedMovementBehavior::Upkeep();
    DecrementTimer(m_repathTimer);
}

BehaviorResult SeekTargetBehavior::Update() {
    if (BehaviorResult result = RangedMovementBehavior::Update(); result != BehaviorResult::Continue) return result;
    // A target outside the permitted distances is treated like no target at all.
    SpeculativeRigidbody* target = InRange() ? m_aiActor->TargetRigidbody() : nullptr;
    if (!target) {
        Return();
        return BehaviorResult::Continue;
    }
    m_state = State::PathingToTarget;
    // Continue, unlike the result below, lets later movement behaviors act while this one stands
    // still.
    if (ExternalCooldownSource || (StopWhenInRange && IsCloseEnough(*target))) {
        m_aiActor->ClearPath();
        return BehaviorResult::Continue;
    }
    if (m_repathTimer <= 0) {
        m_aiActor->PathfindToPosition(target->UnitCenter(), {}, true, Tether());
        m_repathTimer = PathInterval;
    }
    return BehaviorResult::SkipRemainingClassBehaviors;
}

bool SeekTargetBehavior::IsCloseEnough(const SpeculativeRigidbody& target) const {
    if (m_aiActor->DistanceToTarget() > m_aiActor->DesiredCombatDistance()) return false;
    // An actor that collides with nothing needs no clear line; distance alone decides.
    bool isGhostly = target.aiActor() && !target.CollideWithOthers;
    return !LineOfSight || isGhostly || m_aiActor->HasLineOfSightToTarget();
}

CellValidator SeekTargetBehavior::Tether() const {
    if (SpawnTetherDistance <= 0) return {};
    // Copies the place and the length, so the check needs nothing from this object later. With a
    // length of 5, a cell whose center is exactly 5 away is refused.
    return [home = Vector2(m_aiActor->SpawnPosition()), length = SpawnTetherDistance](IntVector2 cell) {
        return Vector2::Distance(cell.ToCenterVector2(), home) < length;
    };
}

void SeekTargetBehavior::Return() {
    // One step per call: the old path is dropped first, and the way home begins only on a later
    // call, from Idle.
    switch (m_state) {
        case State::PathingToTarget:
            m_aiActor->ClearPath();
            m_state = State::Idle;
            break;
        case State::ReturningToSpawn:
            if (m_aiActor->PathComplete()) m_state = State::Idle;
            break;
        case State::Idle:
            // Starts home only when no other path is being walked and he isn't already on the
            // spawn cell.
            if (!ReturnToSpawn || !m_aiActor->PathComplete() ||
                m_aiActor->GridPosition() == m_aiActor->SpawnGridPosition())
                break;
            m_aiActor->PathfindToPosition(m_aiActor->SpawnPosition());
            m_state = State::ReturningToSpawn;
            break;
    }
}
