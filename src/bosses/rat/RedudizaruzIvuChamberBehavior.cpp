/*
 * Sends the boss on to his next chamber when his health falls below the limit of his phase.
 * OverrideOtherBehaviors claims the turn, Update starts the run, and ContinuousUpdate waits for
 * the end of the path and then undoes what SetIsActive had switched. The phase is counted up
 * before the goal is chosen, since NextChamber reads the new number. During the run Hurry is
 * hooked into his movement.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/OverrideBehaviorBase.h"
#include "ai/Path.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

// The great rat's hall has three chambers, one above the other. When he has lost enough he runs on to the next one, and
// nobody can stop him.
class RedudizaruzIvuChamberBehavior : public OverrideBehaviorBase {
public:
    // Parts of his full health.
    float HealthThresholdPhaseTwo = 0.66f;
    // Should stay below the limit for phase two, or he would leave the second chamber as soon as
    // he reached it.
    float HealthThresholdPhaseThree = 0.33f;

    void Start() override {
        OverrideBehaviorBase::Start();
        m_updateEveryFrame = m_ignoreGlobalCooldown = true;
    }

    // Counting up the phase can make the second test false at once, so the flag has to keep the
    // claim for the rest of the run.
    bool OverrideOtherBehaviors() override { return m_isActive || ReadyForNextPhase(); }
    bool IsOverridable() const override { return false; }

    BehaviorResult Update() override {
        if (BehaviorResult result = OverrideBehaviorBase::Update(); result != BehaviorResult::Continue) return result;
        if (!ReadyForNextPhase()) return BehaviorResult::Continue;
        ++m_currentPhase;
        SetIsActive(true);
        // Velocity and facing may still be held by an earlier behavior. They are freed before the
        // path is set.
        m_aiActor->BehaviorOverridesVelocity = false;
        m_aiAnimator->LockFacingDirection = false;
        m_aiActor->PathfindToPosition(NextChamber());
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The base's result isn't used: only the end of the path finishes the run.
        OverrideBehaviorBase::ContinuousUpdate();
        if (!m_aiActor->PathComplete()) return ContinuousBehaviorResult::Continue;
        SetIsActive(false);
        return ContinuousBehaviorResult::Finished;
    }

private:
    bool ReadyForNextPhase() const {
        const float health = m_aiActor->healthHaver()->GetCurrentHealthPercentage();
        // No chamber is skipped. A blow from 0.7 to 0.2 first sends him to the second one, and
        // after his arrival the other test sends him on. In phase 3 neither test holds.
        return (m_currentPhase == 1 && health < HealthThresholdPhaseTwo) ||
               (m_currentPhase == 2 && health < HealthThresholdPhaseThree);
    }

    Vector2 NextChamber() const {
        constexpr float kSecond = 35, kThird = 52;
        const CellArea& area = *m_aiActor->parentRoom->area;
        // With the room's bottom at y = 10 the goals are y = 45 and y = 62, both on its middle
        // line.
        return {area.UnitCenter().x, area.UnitBottomLeft().y + (m_currentPhase == 2 ? kSecond : kThird)};
    }

    // Calls must come in pairs, true and then false, so that Hurry is added once and removed once.
    void SetIsActive(bool isActive) {
        m_isActive = isActive;
        if (isActive)
            m_aiActor->MovementModifiers.Add<&RedudizaruzIvuChamberBehavior::Hurry>(this);
        else
            m_aiActor->MovementModifiers.Remove<&RedudizaruzIvuChamberBehavior::Hurry>(this);
        m_aiActor->healthHaver()->SetIsVulnerable(!isActive, "chamber change");
        m_aiActor->specRigidbody()->CollideWithOthers = !isActive;
    }

    // Not beyond a corner of his way, to which he would have to turn back.
    void Hurry(Vector2& voluntaryVelocity, Vector2&) {
        constexpr float kHaste = 4;
        const float speed = voluntaryVelocity.Magnitude();
        if (speed <= 0 || m_aiActor->PathComplete()) return;
        const Vector2 corner = m_aiActor->Path()->GetFirstCenterVector2();
        const float way = Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), corner);
        // At speed 7 and a frame of 0.02 seconds a step is 0.14. With 0.28 to go the factor is 2,
        // which lands him on the corner; with 5 to go it is cut to 4. It never falls below 1, so
        // he is not slowed down.
        voluntaryVelocity *= Mathf::Clamp(way / (speed * m_aiActor->LocalDeltaTime()), 1.0f, kHaste);
    }

    bool m_isActive = false;
    int m_currentPhase = 1;  // the number of the chamber
};
CLASS(RedudizaruzIvuChamberBehavior, OverrideBehaviorBase, HealthThresholdPhaseTwo, HealthThresholdPhaseThree);
