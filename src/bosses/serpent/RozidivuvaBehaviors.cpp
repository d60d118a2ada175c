/*
 * Steers the snake's head and lets its segments shoot. The seek behaviour picks a goal in each
 * update, the player or a pickup, turns a damped heading towards it and writes the result as the
 * actor's velocity. It shares flags with the head controller: CanPickup allows a bite, IsMidPickup
 * suspends the steering. The shoot behaviour chooses its segments when it starts, then hands them
 * the script in turn as the timer in Upkeep runs down.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/RangedMovementBehavior.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/games/TurboModeController.h"

ENUM(RozidivuvaSeekTargetBehaviorSeekState, SeekPlayer = 0, ConsideringPickup = 1, SeekPickup = 2);

// Winds its way to the player, or to something to eat.
class RozidivuvaSeekTargetBehavior : public RangedMovementBehavior {
public:
    using SeekState = RozidivuvaSeekTargetBehaviorSeekState;

    float turnTime = 1;
    bool slither = false;
    float slitherPeriod = 0;     // of half a wave
    float slitherMagnitude = 0;  // degrees
    float minPickupDelay = 0;
    float maxPickupDelay = 0;
    float snapDist = 0;  // nearer to its food it turns otherwise
    float snapTurnTime = 0;
    bool snapSlither = false;

    void Start() override {
        RangedMovementBehavior::Start();
        m_head = m_aiActor->GetComponent<RozidivuvaHeadController>();
        m_updateEveryFrame = true;
        if (!TurboModeController::IsActive()) return;
        // These are durations, so they are divided: with a multiplier of 1.25 a turnTime of 1
        // becomes 0.8, and the head turns quicker.
        turnTime /= TurboModeController::sEnemyMovementSpeedMultiplier;
        snapTurnTime /= TurboModeController::sEnemyMovementSpeedMultiplier;
    }

    void Upkeep() override {
        RangedMovementBehavior::Upkeep();
        m_aiActor->BehaviorOverridesVelocity = true;
        // Zero is the default for the frame, so the head stops if Update doesn't get to run.
        // During a pickup the velocity already set is left alone.
        if (!m_head->IsMidPickup) m_aiActor->BehaviorVelocity = {};
        m_aiAnimator->LockFacingDirection = true;
        DecrementTimer(m_pickupConsiderationTimer);
        DecrementTimer(m_pathTimer);
        m_slitherCounter += m_deltaTime * m_behaviorSpeculator->CooldownScale();
    }

    BehaviorResult Update() override {
        UpdateState();
        if (m_head->IsMidPickup) return BehaviorResult::Continue;
        // Takes over the facing once, so that the damping starts from where the head looks now.
        if (std::exchange(m_head->ReinitMovementDirection, false)) m_direction = m_aiAnimator->FacingDirection();
        const float wanted = ToAngle(FindWay());
        // The damping reads and changes m_angularVelocity, which therefore has to outlast the
        // frame. The wave is added later and kept out of m_direction, or the next frame would
        // steer against it.
        m_direction = Mathf::SmoothDampAngle(m_direction, wanted, m_angularVelocity,
                                             m_snapToTarget ? snapTurnTime : turnTime, INFINITY, m_deltaTime);
        // With a period of 2 and a magnitude of 30 the offset is 30 degrees at 1, 0 at 2 and -30
        // at 3. The test for a period above 0 prevents a division by zero.
        if ((m_snapToTarget ? snapSlither : slither) && slitherPeriod > 0)
            m_slitherDirection = Mathf::Sin(m_slitherCounter * Mathf::PI / slitherPeriod) * slitherMagnitude;
        m_aiActor->BehaviorVelocity =
            OrvikMathCollege::DegreesToVector(m_direction + m_slitherDirection, m_aiActor->MovementSpeed);
        return BehaviorResult::Continue;
    }

private:
    // Straight, or around the walls in between.
    Vector2 FindWay() {
        constexpr float kPause = 0.4f;
        const Vector2 straight = m_targetCenter - m_aiActor->specRigidbody()->UnitCenter();
        // The ray and the path search run about every 0.4 seconds. The old path is cleared first,
        // so that it doesn't lead the head around a wall that is no longer in between.
        if (m_pathTimer <= 0) {
            m_pathTimer = kPause;
            m_aiActor->ClearPath();
            if (IsBehindWall(straight)) m_aiActor->PathfindToPosition(m_targetCenter);
        }
        const Vector2 around = m_aiActor->Path() ? m_aiActor->GetPathVelocityContribution() : Vector2();
        return around != Vector2() ? around : straight;
    }

    bool IsBehindWall(Vector2 way) const {
        std::unique_ptr<RaycastResult> hit;
        return PhysicsEngine::Instance()->Raycast(m_aiActor->specRigidbody()->UnitCenter(), way, way.Magnitude(), hit,
                                                  true, false);
    }

    void SetState(SeekState state) {
        // Looks at the old state, so it has to stand before the change: leaving SeekPickup
        // withdraws the permission to bite.
        if (m_state == SeekState::SeekPickup) m_head->CanPickup = false;
        m_state = state;
        if (state == SeekState::ConsideringPickup)
            m_pickupConsiderationTimer = Random::Range(minPickupDelay, maxPickupDelay);
        if (state == SeekState::SeekPickup) ChoosePickup();
    }

    void ChoosePickup() {
        m_head->CanPickup = true;
        // Needs at least one entry, which UpdateState ensures: without food it leaves
        // ConsideringPickup before it can get here. If the chosen creature is gone,
        // m_desiredPickup is null and the next update returns to SeekPlayer.
        auto& pickups = m_head->AvailablePickups;
        m_desiredPickup = pickups.GetByIndexSlow(Random::Range(0, pickups.Count()))->Value;
    }

    void UpdateState() {
        m_snapToTarget = false;
        if (m_state == SeekState::SeekPickup) {
            // Food is chased as long as it exists and can target players. Otherwise the code goes
            // on below, and the player can become the goal in the same call.
            if (m_desiredPickup && m_desiredPickup->aiActor() && m_desiredPickup->aiActor()->CanTargetPlayers()) {
                // Blasts push it about.
                m_targetCenter = m_desiredPickup->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
                m_snapToTarget = Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_targetCenter) < snapDist;
                return;
            }
            SetState(SeekState::SeekPlayer);
        }
        const bool isFoodThere = m_head->AvailablePickups.Count() > 0;
        // The tests follow the order of the states, so one call can pass through several: with
        // food there and a delay of 0, SeekPlayer becomes SeekPickup at once.
        if (m_state == SeekState::ConsideringPickup && !isFoodThere) SetState(SeekState::SeekPlayer);
        if (m_state == SeekState::SeekPlayer) {
            if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody())
                m_targetCenter = target->GetUnitCenter(ColliderType::HitBox);
            if (isFoodThere) SetState(SeekState::ConsideringPickup);
        }
        if (m_state == SeekState::ConsideringPickup && m_pickupConsiderationTimer <= 0) SetState(SeekState::SeekPickup);
    }

    SeekState m_state = SeekState::SeekPlayer;
    Ref<RozidivuvaHeadController> m_head;
    Vector2 m_targetCenter;
    Ref<RozidivuvaBodyPickupController> m_desiredPickup;
    bool m_snapToTarget = false;
    float m_slitherCounter = 0;
    float m_direction = -90;
    float m_slitherDirection = 0;
    float m_angularVelocity = 0;
    float m_pickupConsiderationTimer = 0;
    float m_pathTimer = 0;
};
CLASS(RozidivuvaSeekTargetBehavior, RangedMovementBehavior, turnTime, slither, slitherPeriod, slitherMagnitude,
      minPickupDelay, maxPickupDelay, snapDist, snapTurnTime, snapSlither);

ENUM(RozidivuvaShootBehaviorSegmentOrder, Sequence = 10, Random = 20, RandomSequential = 30);

// Lets some of its segments fire, one after the other.
class RozidivuvaShootBehavior : public BasicAttackBehavior {
public:
    using SegmentOrder = RozidivuvaShootBehaviorSegmentOrder;

    RozidivuvaBodyController::ShootDirection shootDirection = RozidivuvaBodyController::ShootDirection::NextSegment;
    BulletScriptSelector BulletScript;
    SegmentOrder segmentOrder = SegmentOrder::Sequence;
    int SegmentCount = 0;         // or else
    float SegmentPercentage = 0;  // of the body, from 0 to 1
    float SegmentDelay = 0;
    bool StopDuring = false;
    bool WaitForAllSegmentsFree = false;

    void Start() override {
        BasicAttackBehavior::Start();
        m_rozidivuva = m_aiActor->GetComponent<RozidivuvaHeadController>();
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        m_segmentDelayTimer -= m_deltaTime * m_behaviorSpeculator->CooldownScale();
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        UseSkill();
        m_waitingToStart = WaitForAllSegmentsFree;
        m_segmentDelayTimer = 0;
        if (!m_waitingToStart) FireDueSegments();
        m_updateEveryFrame = true;
        return StopDuring ? BehaviorResult::RunContinuous : BehaviorResult::RunContinuousInClass;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        if (m_waitingToStart) {
            m_waitingToStart = IsAnySegmentShooting();
            // Upkeep goes on subtracting during the wait, so without this a whole burst of
            // segments would be due at its end.
            m_segmentDelayTimer = 0;
        }
        if (!m_waitingToStart) FireDueSegments();
        return m_nextSegmentNode ? ContinuousBehaviorResult::Continue : ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // The cooldown starts when the attack ends, not when it begins.
        UpdateCooldowns();
    }

    bool IsOverridable() const override { return false; }

    // The steps that the other peer repeats, with segments of its own choice.

    void UseSkill() {
        TellPeer<&RozidivuvaShootBehavior::UseSkill>();
        SelectSegments();
    }

    // The next one fires.
    void UseSkill2() {
        TellPeer<&RozidivuvaShootBehavior::UseSkill2>();
        // The peer's own body may be shorter, and then a call can find no node left.
        if (!m_nextSegmentNode) return;
        if (m_nextSegmentNode->Value) m_nextSegmentNode->Value->Fire(BulletScript);
        m_nextSegmentNode = m_nextSegmentNode->Next();
    }

private:
    int WantedSegments() const {
        if (SegmentCount >= 1) return SegmentCount;
        // Body includes the head, hence the 1. By default nearbyint rounds a half to the even
        // number: 0.5 of 7 segments gives 4, of 5 gives 2.
        const auto all = static_cast<float>(m_rozidivuva->Body.size() - 1);
        return std::max(1, static_cast<int>(std::nearbyint(SegmentPercentage * all)));
    }

    // Lists the segments anew from head to tail. m_nextSegmentNode points into this list, so it is
    // set again at the end; with no segments it is null, and the attack finishes without a shot.
    void SelectSegments() {
        m_segments.Clear();
        for (RozidivuvaSegment* part : m_rozidivuva->Body)
            if (auto* segment = As<RozidivuvaBodyController>(part)) m_segments.AddLast(segment);
        const int count = std::min(WantedSegments(), m_segments.Count());
        // Each round draws from those not chosen yet, which stand from index i on, and moves the
        // draw to the front. From A B C D with a count of 2, drawing C and then D gives D C A B,
        // and the trimming below leaves D C.
        if (segmentOrder == SegmentOrder::Random)
            for (int i = 0; i < count; ++i)
                m_segments.AddFirst(
                    m_segments.Remove(m_segments.GetByIndexSlow(Random::Range(i, m_segments.Count())), false));
        // RandomSequential drops segments from anywhere, so the rest keep the body's order. The
        // other two lose the end of the list, which for Sequence leaves the segments nearest the
        // head.
        while (m_segments.Count() > count)
            if (segmentOrder == SegmentOrder::RandomSequential)
                m_segments.Remove(m_segments.GetByIndexSlow(Random::Range(0, m_segments.Count())), true);
            else
                m_segments.RemoveLast();
        for (RozidivuvaBodyController* segment : m_segments) {
            segment->shootDirection = shootDirection;
            segment->UpdateShootDirection();
        }
        m_nextSegmentNode = m_segments.First();
    }

    // Asks just the segments chosen for this attack, so one outside the list doesn't hold up the
    // start.
    bool IsAnySegmentShooting() const {
        for (const RozidivuvaBodyController* segment : m_segments)
            if (segment && segment->IsShooting()) return true;
        return false;
    }

    void FireDueSegments() {
        // Adding the delay keeps the remainder of a long frame. With a delay of 0.1 and the timer
        // at -0.15, two segments fire and 0.05 is left; a delay of 0 fires the whole list in one
        // call.
        for (; m_segmentDelayTimer <= 0 && m_nextSegmentNode; m_segmentDelayTimer += SegmentDelay) UseSkill2();
    }

    Ref<RozidivuvaHeadController> m_rozidivuva;
    PooledLinkedList<Ref<RozidivuvaBodyController>> m_segments;  // that fire, in order
    PooledLinkedListNode<Ref<RozidivuvaBodyController>>* m_nextSegmentNode = nullptr;
    bool m_waitingToStart = false;
    float m_segmentDelayTimer = 0;
};
CLASS(RozidivuvaShootBehavior, BasicAttackBehavior, shootDirection, BulletScript, segmentOrder, SegmentCount,
      SegmentPercentage, SegmentDelay, StopDuring, WaitForAllSegmentsFree);
