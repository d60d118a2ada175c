/*
 * Drives the tank towards its target and lets it ram, through two behaviours that both steer by
 * writing BehaviorVelocity. The first zeroes that velocity in Upkeep, so whichever one wants
 * movement must write it again afterwards. Its path is searched with a price on turns, cut down to
 * corners and driven corner by corner. The second picks an axis, may wind up, charges and ends in
 * a hit; SetState links these phases, and the steps are passed on to the peer.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackSign.h"
#include "ai/Path.h"
#include "ai/RangedMovementBehavior.h"
#include "ai/RushBehavior.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

ENUM(VareDezudadSeekTargetBehaviorState, Idle = 0, PathingToTarget = 1);

// Drives to its target in straight runs. Before each it turns where it stands, to whichever end is nearer.
class VareDezudadSeekTargetBehavior : public RangedMovementBehavior {
public:
    using State = VareDezudadSeekTargetBehaviorState;

    bool StopWhenInRange = true;
    float CustomRange = -1;  // negative for the usual one
    bool LineOfSight = true;
    float PathInterval = 0.25f;
    float turnSpeed = 120;  // degrees a second

    void Start() override {
        RangedMovementBehavior::Start();
        m_updateEveryFrame = true;
    }

    void Upkeep() override {
        RangedMovementBehavior::Upkeep();
        DecrementTimer(m_repathTimer);
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = {};
        // The facing is set by hand in Update and must not follow the velocity, since the tank
        // also drives backwards.
        m_aiAnimator->LockFacingDirection = true;
    }

    BehaviorResult Update() override {
        // Done before the target is looked at, so a turn already begun goes on when the target is
        // lost. At 120 degrees a second a quarter turn takes 0.75 seconds.
        m_aiAnimator->SetFacingDirection(Mathf::MoveTowardsAngle(m_aiAnimator->FacingDirection(),
                                                                 m_desiredFacingDirection, turnSpeed * m_deltaTime));
        const SpeculativeRigidbody* target = InRange() ? m_aiActor->TargetRigidbody() : nullptr;
        if (!target) {
            if (std::exchange(m_state, State::Idle) == State::PathingToTarget) m_aiActor->ClearPath();
            return BehaviorResult::Continue;
        }
        m_state = State::PathingToTarget;
        if (StopWhenInRange && IsCloseEnough()) {
            m_aiActor->ClearPath();
            return BehaviorResult::Continue;
        }
        if (m_repathTimer <= 0) FindPath(target->UnitCenter());
        Drive();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    // A CustomRange of 0 counts as set. Sight is asked for only once the distance fits.
    bool IsCloseEnough() const {
        const float range = CustomRange >= 0 ? CustomRange : m_aiActor->DesiredCombatDistance();
        return range >= m_aiActor->DistanceToTarget() && (!LineOfSight || m_aiActor->HasLineOfSightToTarget());
    }

    // The fewer turns the better.
    void FindPath(Vector2 goal) {
        constexpr float kStanding = 0.01f;
        constexpr int kTurn = 10;
        // Without the present direction, a new search during a drive would get its first turn for
        // free. At a standstill the first step costs nothing extra, whichever way it goes.
        const Vector2 velocity = m_aiActor->specRigidbody()->Velocity;
        const IntVector2 startStep =
            velocity.Magnitude() > kStanding ? OrvikUtility::GetIntMajorAxis(velocity) : IntVector2::Zero();
        // Each change of step adds 10. From a standstill, right, up, right, up adds 30, but right,
        // right, up, up adds only 10, so one corner beats a staircase of the same length.
        m_aiActor->PathfindToPosition(goal, {}, false, {}, [startStep](IntVector2 lastStep, IntVector2 step) {
            if (lastStep == IntVector2::Zero()) lastStep = startStep;
            return lastStep == IntVector2::Zero() || lastStep == step ? 0 : kTurn;
        });
        m_repathTimer = PathInterval;
        if (Path* path = m_aiActor->Path()) Simplify(*path);
    }

    // Only its corners remain.
    void Simplify(Path& path) const {
        constexpr float kOpposite = 180, kTolerance = 1;
        if (path.Count() < 2) return;
        // The path may begin at a cell that the tank has partly passed. With cell centres at 4.5
        // and 5.5 and the tank at 4.8 between them, the bearings are 180 and 0, so the first cell
        // goes and the tank need not back up to it.
        const Vector2 center = m_aiActor->specRigidbody()->UnitCenter();
        const float turn = OrvikMathCollege::ClampAngle360(ToAngle(path.GetFirstCenterVector2() - center) -
                                                           ToAngle(path.GetSecondCenterVector2() - center));
        if (std::abs(turn - kOpposite) < kTolerance) path.RemoveFirst();
        std::list<IntVector2>& cells = path.Positions;
        IntVector2 last = cells.front();  // also when it has been left out
        // A cell goes when the step into it equals the step out of it. The variable last moves on
        // even past an erased cell, so the steps compared stay those between neighbours. Of (0,0),
        // (1,0), (2,0), (2,1) only (1,0) is erased; both ends stay.
        for (auto cell = std::next(cells.begin()); cell != cells.end() && std::next(cell) != cells.end();) {
            const IntVector2 step = *cell - std::exchange(last, *cell);
            cell = step == *std::next(cell) - *cell ? cells.erase(cell) : std::next(cell);
        }
    }

    void Drive() {
        constexpr float kPrecise = 0.125f, kAligned = 0.5f, kNearerEnd = 100;
        Path* path = m_aiActor->Path();
        const float time = m_aiActor->LocalDeltaTime();
        // Upkeep has zeroed the velocity, so leaving here means standing still. The time must be
        // above zero because it divides the way below.
        if (!path || path->Count() == 0 || time <= 0) return;
        const Vector2 way = path->GetFirstCenterVector2() - m_aiActor->specRigidbody()->UnitCenter();
        // When the corner lies within this frame's step, the speed is cut to land on it. At speed
        // 6 and a frame of 1/60 second the step is 0.1; with 0.05 to go the velocity becomes 3.
        const bool arrives = way.Magnitude() < m_aiActor->MovementSpeed * time;
        Vector2 velocity = arrives ? way / time : way.Normalized() * m_aiActor->MovementSpeed;
        bool isTurning = false;
        if (std::abs(way.x) >= kPrecise || std::abs(way.y) >= kPrecise) {
            const float facing = m_aiAnimator->FacingDirection(), heading = ToAngle(velocity);
            const float turn = OrvikMathCollege::AbsAngleBetween(facing, heading);
            isTurning = turn > kAligned && turn < 180 - kAligned;
            if (isTurning) {
                velocity = {};
                // Up to 100 degrees the nose comes round, beyond that the tail. Facing 0 with a
                // heading of 130, it aims for 310, a turn of 50 degrees. Turning moves the angle
                // away from 100, so the choice does not flip halfway.
                m_desiredFacingDirection =
                    turn <= kNearerEnd ? heading : OrvikMathCollege::ClampAngle360(heading + 180);
            }
        }
        m_aiActor->BehaviorVelocity = velocity;
        // While it turns it does not move, so the corner must stay in the path even when it is
        // within reach.
        if (arrives && !isTurning) path->RemoveFirst();
    }

    float m_repathTimer = 0;
    float m_desiredFacingDirection = -90;
    State m_state = State::Idle;
};
CLASS(VareDezudadSeekTargetBehavior, RangedMovementBehavior, StopWhenInRange, CustomRange, LineOfSight, PathInterval,
      turnSpeed);

ENUM(VareDezudadChargeBehaviorFireState, Idle = 0, Charging = 1, Bouncing = 2, WindingUp = 3);

// Rams whoever stands in its lane, before or behind it. Where it misses, it sticks in a wall or a pillar for a while,
// with its soft side out.
class VareDezudadChargeBehavior : public RushBehavior {
public:
    using FireState = VareDezudadChargeBehaviorFireState;

    float minRange = 0;
    float maxChargeDistance = -1;  // no limit when not above 0
    float wallRecoilForce = 10;
    float windUpTime = 0;   // it stands still before it goes
    std::string windUpVfx;  // of its animator
    float stuckTime = 0;
    // Must not be 0, because GetFree divides by it.
    float stuckDamageMultiplier = 1;  // of what hits it meanwhile
    std::string stuckVfx;

    void Start() override {
        RushBehavior::Start();
        m_aiActor->specRigidbody()->OnCollision.Add<&VareDezudadChargeBehavior::OnCollision>(this);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = RushBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        UseSkill();
        return m_state == FireState::Idle ? BehaviorResult::Continue : BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_state == FireState::WindingUp && (m_windUpTimer -= m_deltaTime) <= 0) SetState(FireState::Charging);
        // The timer stands still while hitAnim plays, as the checks stop at the first that fails.
        // So stuckTime counts from the end of that animation, not from the impact.
        if (m_state == FireState::Bouncing && !m_aiAnimator->IsPlaying(hitAnim) && (m_stuckTimer -= m_deltaTime) <= 0)
            return ContinuousBehaviorResult::Finished;
        if (m_state != FireState::Charging) return ContinuousBehaviorResult::Continue;
        m_aiActor->BehaviorVelocity = m_chargeDir * chargeSpeed;
        m_chargeTime += m_deltaTime;
        return maxChargeDistance > 0 && m_chargeTime * chargeSpeed > maxChargeDistance
                   ? ContinuousBehaviorResult::Finished
                   : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        RushBehavior::EndContinuousUpdate();
        m_updateEveryFrame = false;
        // Takes the damage multiplier back in whatever way the attack ends. The check keeps
        // GetFree from telling the peer of a release that never was.
        if (m_isStuck) GetFree();
        // If it is still Charging, as at the distance limit, this runs UseSkill3, which plays
        // hitAnim and ends the rush just as a hit would.
        SetState(FireState::Idle);
        UpdateCooldowns();
    }

    // The steps that the other peer repeats. He looks where it goes; whether it does is told by the next step.

    void UseSkill() {
        TellPeer<&VareDezudadChargeBehavior::UseSkill>();
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        // Set before the peer returns below, because UseSkill2 reads it there too. It is not
        // sought again after a wind-up, so the target can step out of the lane.
        m_chargeDir = FindLane(*target);
        if (RepeatsHost() || m_chargeDir == Vector2() || !IsAligned() ||
            Vector2::Distance(Center(), target->GetUnitCenter(ColliderType::HitBox)) <= minRange)
            return;
        if (windUpTime > 0)
            WindUp();
        else
            SetState(FireState::Charging);
        m_updateEveryFrame = true;
    }

    void WindUp() {
        TellPeer<&VareDezudadChargeBehavior::WindUp>();
        m_state = FireState::WindingUp;
        m_windUpTimer = windUpTime;
        m_aiActor->ClearPath();
        m_aiActor->BehaviorVelocity = {};
        if (!windUpVfx.empty()) m_aiAnimator->PlayVfx(windUpVfx);
        AttackSign::Sound(*m_aiActor, AttackKind::Rush);
    }

    void UseSkill2() {
        TellPeer<&VareDezudadChargeBehavior::UseSkill2>();
        m_state = FireState::Charging;
        m_chargeTime = 0;
        m_aiActor->ClearPath();
        m_aiActor->BehaviorVelocity = m_chargeDir * chargeSpeed;
        BeginRush(ToAngle(m_chargeDir), true);
    }

    void UseSkill3() {
        TellPeer<&VareDezudadChargeBehavior::UseSkill3>();
        // SetState overwrites this at once with the state it was asked for. It matters where
        // UseSkill3 is run on its own, as on the peer.
        m_state = FireState::Bouncing;
        m_aiAnimator->EndAnimationIf(chargeAnim);
        m_aiAnimator->PlayUntilFinished(hitAnim, true);
        EndRush();
    }

    void GetStuck() {
        TellPeer<&VareDezudadChargeBehavior::GetStuck>();
        // A second call must not multiply again, or the single division in GetFree would not
        // restore the old value. With a factor of 2, 1.5 becomes 3 and then 1.5 again.
        if (std::exchange(m_isStuck, true)) return;
        m_stuckTimer = stuckTime;
        m_aiActor->BehaviorVelocity = {};
        m_aiActor->healthHaver()->AllDamageMultiplier *= stuckDamageMultiplier;
        if (!stuckVfx.empty()) m_aiAnimator->PlayVfx(stuckVfx);
    }

    void GetFree() {
        TellPeer<&VareDezudadChargeBehavior::GetFree>();
        if (!std::exchange(m_isStuck, false)) return;
        m_aiActor->healthHaver()->AllDamageMultiplier /= stuckDamageMultiplier;
        if (!stuckVfx.empty()) m_aiAnimator->StopVfx(stuckVfx);
    }

private:
    void SetState(FireState state) {
        if (m_state == state) return;
        if (m_state == FireState::Charging) UseSkill3();
        m_state = state;
        if (state == FireState::Charging) UseSkill2();
    }

    // Along an axis, when the target stands in the way that the tank would take; else zero.
    Vector2 FindLane(const SpeculativeRigidbody& target) const {
        const PixelCollider* theirs = target.GetPixelCollider(ColliderType::HitBox);
        const PixelCollider* mine = m_aiActor->specRigidbody()->GetPixelCollider(ColliderType::Ground);
        // Edges belong to the box, so one shared row of pixels is enough. With the tank at x 10 to
        // 40 and y 0 to 20, a target at x 60 to 70 and y 20 to 35 gives Right. Boxes that overlap
        // on both axes, or on neither, give zero.
        if (theirs->MinY() <= mine->MaxY() && theirs->MaxY() >= mine->MinY()) {
            if (theirs->MaxX() < mine->MinX()) return Vector2::Left();
            if (theirs->MinX() > mine->MaxX()) return Vector2::Right();
        }
        if (theirs->MinX() <= mine->MaxX() && theirs->MaxX() >= mine->MinX()) {
            if (theirs->MinY() > mine->MaxY()) return Vector2::Up();
            if (theirs->MaxY() < mine->MinY()) return Vector2::Down();
        }
        return {};
    }

    bool IsAligned() const {
        constexpr float kTolerance = 20;
        const float turn = OrvikMathCollege::AbsAngleBetween(ToAngle(m_chargeDir), m_aiAnimator->FacingDirection());
        // A turn of 170 degrees folds to 10, so it can also ram tail first; 90 degrees rules the
        // charge out.
        return std::min(turn, 180 - turn) < kTolerance;
    }

    // Only players' shots stop it, not those of its own side.
    void OnCollision(CollisionData* collision) {
        if (m_state != FireState::Charging || RepeatsHost() || m_aiActor->healthHaver()->IsDead()) return;
        const SpeculativeRigidbody* other = collision->OtherRigidbody;
        const Projectile* shot = other ? other->projectile() : nullptr;
        if (shot && !Is<PlayerController>(shot->Owner())) return;
        SetState(FireState::Bouncing);
        // Shots and actors only stop the tank; anything else holds it fast. GetStuck comes after
        // the change to Bouncing, the only state in which its timer runs.
        if (stuckTime > 0 && !shot && (!other || !other->gameActor())) GetStuck();
    }

    FireState m_state = FireState::Idle;
    float m_chargeTime = 0, m_windUpTimer = 0, m_stuckTimer = 0;
    bool m_isStuck = false;
    Vector2 m_chargeDir;
};
CLASS(VareDezudadChargeBehavior, RushBehavior, minRange, maxChargeDistance, wallRecoilForce, windUpTime, windUpVfx,
      stuckTime, stuckDamageMultiplier, stuckVfx);
