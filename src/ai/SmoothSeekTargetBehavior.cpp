/*
 * Steers a creature by writing a velocity for it at each update. Upkeep advances the clocks;
 * Update then picks the point to head for, turns m_direction smoothly towards it and builds the
 * velocity from that angle, with optional waves on top. Update returns Continue, so it does not
 * keep other behaviors from running.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "ai/RangedMovementBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

// Flies at its target, and turns like a ship.
class SmoothSeekTargetBehavior : public RangedMovementBehavior {
public:
    float turnTime = 1;
    float stoppedTurnMultiplier = 1;
    float targetTolerance = 0;  // degrees
    // To the sides, and up and down; periods are half waves.
    bool slither = false;
    float slitherPeriod = 0;
    float slitherMagnitude = 0;
    bool bob = false;
    float bobPeriod = 0;
    float bobPeriodVariance = 0;
    float bobMagnitude = 0;
    bool pathfind = false;
    float pathInterval = 0.25f;

    void Start() override {
        constexpr float kDown = -90;
        RangedMovementBehavior::Start();
        m_updateEveryFrame = true;
        m_bobPeriod = bobPeriod + Random::Range(-bobPeriodVariance, bobPeriodVariance);
        m_direction = kDown;
        if (m_aiAnimator) m_aiAnimator->SetFacingDirection(kDown);
        m_targetCenter = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::Ground);
    }

    void Upkeep() override {
        RangedMovementBehavior::Upkeep();
        m_timer += m_deltaTime;
        m_timeSinceLastUpdate += m_deltaTime;
        DecrementTimer(m_pathTimer);
    }

    BehaviorResult Update() override {
        constexpr float kLongPause = 0.4f;  // somebody else moved it
        // Upkeep adds to this time and each Update sets it back to 0, so it grows only while
        // Update is not called. After a long pause m_direction is stale, and the way the creature
        // faces takes its place.
        if (std::exchange(m_timeSinceLastUpdate, 0) > kLongPause && m_aiAnimator)
            m_direction = m_aiAnimator->FacingDirection();
        FindTargetCenter();
        Turn();
        // A copy, so that the slither does not get into m_direction, from which the next turn
        // starts.
        float direction = m_direction;
        if (slither) direction += Wave(slitherPeriod, slitherMagnitude);
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(direction, m_aiActor->MovementSpeed);
        if (bob) {
            float offset = Wave(m_bobPeriod, bobMagnitude);
            // The wave gives a height but the actor takes a velocity, so the change in height is
            // divided by the time: from 0.2 to 0.3 within 0.02 makes 5 upwards.
            if (m_deltaTime > 0) m_aiActor->BehaviorVelocity.y += (offset - m_lastBobOffset) / m_deltaTime;
            m_lastBobOffset = offset;
        }
        return BehaviorResult::Continue;
    }

private:
    float Wave(float period, float magnitude) const {
        // With a period of 2 the sine peaks at 1, is back at 0 at 2 and completes its cycle at 4.
        // A period of 0 means no wave.
        return period > 0 ? Mathf::Sin(m_timer * Mathf::PI / period) * magnitude : 0;
    }

    void FindTargetCenter() {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        bool isDirect = !pathfind || m_aiActor->HasLineOfSightToTarget();
        // Out of sight, the last point stays the goal until the next search is due.
        if (!isDirect && m_pathTimer > 0) return;
        m_targetCenter = target->GetUnitCenter(ColliderType::HitBox);
        if (isDirect) return;
        m_pathTimer += pathInterval;
        Ref<Path> path;
        IntVector2 size = m_aiActor->Clearance();
        // m_targetCenter already holds the target's own centre, so without a path the creature
        // heads straight for it.
        if (!Pathfinder::Instance()->GetPath(m_aiActor->PathTile(), ToIntVector2(m_targetCenter), path, size,
                                             m_aiActor->PathableTiles) ||
            path->Count() == 0)
            return;
        const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        path->Smooth(body.UnitCenter(), body.UnitDimensions() / 2, m_aiActor->PathableTiles, false, size);
        m_targetCenter = path->GetFirstCenterVector2();
    }

    void Turn() {
        const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        float time = turnTime;
        // A multiplier of 0 switches this off instead of making the turn instant.
        if (stoppedTurnMultiplier != 0 && body.Velocity.Magnitude() < m_aiActor->MovementSpeed / 2)
            time *= stoppedTurnMultiplier;
        float wanted = ToAngle(m_targetCenter - body.UnitCenter());
        // The goal is the near edge of the tolerance: with the target at 90, a heading of 50 and a
        // tolerance of 10, the difference is -40 and wanted becomes 80. Within the tolerance the
        // present heading is the goal.
        if (targetTolerance > 0) {
            float difference = Mathf::DeltaAngle(wanted, m_direction);
            wanted = std::abs(difference) < targetTolerance ? m_direction
                                                            : wanted + std::copysign(targetTolerance, difference);
        }
        m_direction =
            Mathf::SmoothDampAngle(m_direction, wanted, m_angularVelocity, time, INFINITY, OrvikTime::DeltaTime());
    }

    Vector2 m_targetCenter;
    float m_timer = 0;
    float m_pathTimer = 0;
    float m_direction = -90;  // degrees
    float m_angularVelocity = 0;
    float m_bobPeriod = 0;
    float m_lastBobOffset = 0;
    float m_timeSinceLastUpdate = 0;
};
CLASS(SmoothSeekTargetBehavior, RangedMovementBehavior, turnTime, stoppedTurnMultiplier, targetTolerance, slither,
      slitherPeriod, slitherMagnitude, bob, bobPeriod, bobPeriodVariance, bobMagnitude, pathfind, pathInterval);
