/*
 * Moves an actor in three separate ways: bouncing about, returning to where it started, and
 * joining the others of its room. They share no state; each either sets the actor's velocity or
 * asks it for a path. The bouncing one steers by collisions, so Start has to add the handler
 * before Update turns it on. The walking ones count a timer down in Upkeep, and Update asks for a
 * fresh path when it has run out.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/MovementBehaviorBase.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

ENUM(PingPongAroundBehaviorMotionType, Diagonals = 10, Horizontal = 20, Vertical = 30);

// Flies straight ahead, and bounces off whatever it hits but bullets.
class PingPongAroundBehavior : public MovementBehaviorBase {
public:
    using MotionType = PingPongAroundBehaviorMotionType;

    std::vector<float> startingAngles = {45, 135, 225, 315};
    MotionType motionType = MotionType::Diagonals;

    void Start() override {
        MovementBehaviorBase::Start();
        m_aiActor->specRigidbody()->OnCollision.Add<&PingPongAroundBehavior::HandleCollision>(this);
    }

    BehaviorResult Update() override {
        m_aiActor->BehaviorOverridesVelocity = true;
        // The motion type isn't looked at before the first bounce, so for a flight along one axis
        // the starting angles must lie on that axis too.
        m_aiActor->BehaviorVelocity =
            OrvikMathCollege::DegreesToVector(OrvikUtility::RandomElement(startingAngles), m_aiActor->MovementSpeed);
        m_isBouncing = true;
        return BehaviorResult::RunContinuousInClass;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // Nothing in this class clears the flag, so the flight goes on until it is cleared from
        // elsewhere.
        return m_aiActor->BehaviorOverridesVelocity ? ContinuousBehaviorResult::Continue
                                                    : ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override { m_isBouncing = false; }

protected:
    virtual void HandleCollision(CollisionData* collision) {
        if (!m_isBouncing || (!collision->CollidedX && !collision->CollidedY)) return;
        // A collision without another body still bounces.
        if (collision->OtherRigidbody && collision->OtherRigidbody->projectile()) return;
        // At a speed of 4, a diagonal (2.83, 2.83) that hits a side becomes (-2.83, 2.83). With
        // Horizontal the y part is dropped, and normalising brings the remaining (-2.83, 0) back
        // to a speed of 4.
        Vector2 velocity = collision->MyRigidbody->Velocity;
        if (collision->CollidedX && motionType != MotionType::Vertical) velocity.x = -velocity.x;
        if (collision->CollidedY && motionType != MotionType::Horizontal) velocity.y = -velocity.y;
        if (motionType == MotionType::Vertical) velocity.x = 0;
        if (motionType == MotionType::Horizontal) velocity.y = 0;
        velocity = velocity.Normalized() * m_aiActor->MovementSpeed;
        PhysicsEngine::PostSliceVelocity = velocity;
        // Update sets this just once, so without the new value the actor would still hold its
        // direction from before the hit.
        m_aiActor->BehaviorVelocity = velocity;
    }

private:
    bool m_isBouncing = false;
};
CLASS(PingPongAroundBehavior, MovementBehaviorBase, startingAngles, motionType);

// Walks back to where it began when it was pushed away, and after a moment can't be pushed any more.
class TetherBehavior : public MovementBehaviorBase {
public:
    float KnockbackInvulnerabilityDelay = 0.5f;
    float PathInterval = 0.25f;

    float DesiredCombatDistance() const override { return 0; }

    void Start() override {
        MovementBehaviorBase::Start();
        m_tetherPosition = m_aiActor->specRigidbody()->UnitCenter();
    }

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
    }

    BehaviorResult Update() override {
        constexpr float kTolerance = 0.1f;
        // On the way back the distance isn't tested; PathComplete ends the return. If that leaves
        // it more than 0.1 from its place, the next Update starts another.
        if (m_isReturning) {
            Return();
        } else if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_tetherPosition) > kTolerance) {
            m_isReturning = true;
            WalkHome();
            m_preventKnockbackTimer = KnockbackInvulnerabilityDelay;
        }
        return BehaviorResult::Continue;
    }

private:
    void Return() {
        // Runs only during a return. With a delay of 0.5 and frames of 0.125, the fourth call
        // makes it immobile; with a delay of 0 that never happens.
        if (m_preventKnockbackTimer > 0) {
            m_preventKnockbackTimer -= m_deltaTime;
            if (m_preventKnockbackTimer <= 0) m_aiActor->knockbackDoer()->SetImmobile(true, "TetherBehavior");
        }
        // Comes after the timer, so arriving in the same call still leaves it movable.
        if (m_aiActor->PathComplete()) {
            m_isReturning = false;
            m_aiActor->knockbackDoer()->SetImmobile(false, "TetherBehavior");
        } else if (m_repathTimer <= 0) {
            WalkHome();
        }
    }

    void WalkHome() {
        m_aiActor->PathfindToPosition(m_tetherPosition, m_tetherPosition);
        m_repathTimer = PathInterval;
    }

    float m_repathTimer = 0;
    float m_preventKnockbackTimer = 0;
    Vector2 m_tetherPosition;
    bool m_isReturning = false;
};
CLASS(TetherBehavior, MovementBehaviorBase, KnockbackInvulnerabilityDelay, PathInterval);

// Stands among the others.
class StandNearEnemies : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float DesiredDistance = 5;

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
    }

    BehaviorResult Update() override {
        // The timer starts again only if there was a target; with nobody to join, the next Update
        // looks anew. Between searches the last target still decides the result.
        if (m_repathTimer <= 0) {
            UpdateTarget();
            if (m_targetPos) {
                m_aiActor->PathfindToPosition(*m_targetPos);
                m_repathTimer = PathInterval;
            }
        }
        return m_targetPos ? BehaviorResult::SkipRemainingClassBehaviors : BehaviorResult::Continue;
    }

private:
    // The middle of the others, without those that are too far from it.
    void UpdateTarget() {
        m_targetPos.reset();
        std::vector<Vector2> others;
        for (const AIActor* enemy : m_aiActor->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy != m_aiActor && !enemy->IsHarmlessEnemy && enemy->IsNormalEnemy &&
                enemy->healthHaver()->IsAlive())
                others.push_back(enemy->specRigidbody()->UnitCenter());
        // Others at 0, 2 and 16 on a line have their middle at 6. The one at 16 is 10 away, more
        // than 5, and is dropped; the rest have their middle at 1 and stay.
        while (!others.empty()) {
            Vector2 middle;
            for (Vector2 other : others) middle += other / static_cast<float>(others.size());
            // A lone other is approached to half of DesiredDistance, 2.5 by default, on this
            // actor's side. That passes the test below, so the loop ends here at the latest.
            if (others.size() == 1)
                middle += (m_aiActor->specRigidbody()->UnitCenter() - middle).Normalized() * (DesiredDistance / 2);
            m_targetPos = middle;
            auto farthest =
                std::ranges::max_element(others, {}, [=](Vector2 other) { return Vector2::Distance(other, middle); });
            if (Vector2::Distance(*farthest, middle) <= DesiredDistance) return;
            others.erase(farthest);
        }
    }

    float m_repathTimer = 0;
    std::optional<Vector2> m_targetPos;
};
CLASS(StandNearEnemies, MovementBehaviorBase, PathInterval, DesiredDistance);
