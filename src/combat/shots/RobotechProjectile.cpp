/*
 * Steers a missile by turning its direction a limited amount at a time towards one stored target
 * point. WhenStarted picks that point, or a player to follow. EachFrame then moves the mode along,
 * from straight flight to seeking, to a lock, or to giving up, and while locked it copies the
 * target's aim center into the point. Move steers by that point without looking at the target
 * itself, and for a short time a swerve can take the place of the steering.
 */
#include "combat/shots/RobotechProjectile.h"

#include "actors/AIActor.h"
#include "actors/DumbGunShooter.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "combat/shots/TrailController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(RobotechProjectile, Projectile, angularAcceleration, searchTime, canLoseTarget, reacquiresTargets,
      targetAcquisitionRandom, counterCurveChance, counterCurveDuration, counterCurveMaxDistance, initialDumfireTime,
      selectRandomAutoAimTarget);

// --- Its target ---

void RobotechProjectile::WhenStarted() {
    // Counting up from here in seconds takes over eleven days to reach a searchTime of 0.5, so a
    // DumbGunShooter's missile keeps to its fixed point and does not search.
    constexpr float kNever = -1000000;
    Projectile::WhenStarted();
    m_usesNormalMoveRegardless = true;
    ChooseInitialTarget();
    // Has to come after ChooseInitialTarget, which sets the mode itself. What was chosen there is
    // kept for when the straight flight ends.
    if (initialDumfireTime > 0) m_mode = Mode::InitialDumbfire;
    auto* trail = gameObject()->GetComponentInChildren<TrailController>();
    if (trail && m_targetPoint.x < transform()->Position().x) trail->FlipUvsY = true;
    specRigidbody()->OnPreRigidbodyCollision.Add<&RobotechProjectile::OnPreRigidbodyCollision>(this);
    // Other missiles start with the timer already at searchTime, so the first time added to it
    // allows a search. Nothing sets it back, so a search after a lost target starts without delay
    // too.
    m_targetSearchTimer = Is<DumbGunShooter>(Owner()) ? kNever : searchTime;
    UpdateCollisionMask();
}

void RobotechProjectile::ChooseInitialTarget() {
    constexpr float kScatter = 0.7f, kStraightOn = 50;
    m_mode = Mode::InitialTarget;
    // Tested first, so an override point wins whoever the owner is.
    if (initialOverrideTargetPoint) {
        m_targetPoint = *initialOverrideTargetPoint;
    } else if (const auto* player = As<PlayerController>(Owner())) {
        const OrvikInput* input = OrvikInput::HasInstanceForPlayer(player->PlayerIDX)
                                      ? OrvikInput::GetInstanceForPlayer(player->PlayerIDX)
                                      : nullptr;
        m_targetPoint = player->unadjustedAimPoint;
        // Normalizing puts the offset on the rim of a circle: the missile heads for a spot 0.7
        // units from the aim point, not for one anywhere within that distance.
        if (input && AimDevice::IsMouse(*input))
            m_targetPoint = m_targetPoint + Random::InsideUnitCircle().Normalized() * kScatter;
    } else if (Is<DumbGunShooter>(Owner())) {
        m_targetPoint = Vector2(Owner()->transform()->Position()) + Vector2(kStraightOn, 0);
    } else {
        const Transform* from = Owner() ? Owner()->transform() : transform();
        m_currentTarget = GameManager::Instance()->GetPlayerClosestToPoint(from->Position());
        m_mode = Mode::TargetLocked;
    }
}

void RobotechProjectile::SetNewShooter(SpeculativeRigidbody* newShooter) {
    // UpdateMode has no way out of Dumbfire, so from here on the missile keeps its heading and
    // seeks nothing.
    m_mode = Mode::Dumbfire;
    Projectile::SetNewShooter(newShooter);
}

void RobotechProjectile::EachFrame() {
    // Goes first, so that a target that is no longer valid is dropped before the next line asks
    // for its aim center.
    UpdateMode();
    if (m_mode == Mode::TargetLocked && m_currentTarget) m_targetPoint = m_currentTarget->AimCenter();
    MaybeLoseTarget();
    Projectile::EachFrame();
}

void RobotechProjectile::UpdateMode() {
    if (m_mode == Mode::TargetLocked) {
        // When it may reacquire, it still steers for the last known point until a search succeeds.
        if (!m_currentTarget || !m_currentTarget->IsValid())
            m_mode = reacquiresTargets ? Mode::InitialTarget : Mode::Dumbfire;
    } else if (m_mode == Mode::InitialTarget) {
        m_targetSearchTimer += LocalDeltaTime();
        // SearchTarget reads the owner's position, so it must not be reached without an owner. A
        // search that finds nothing leaves the mode as it is and is repeated on the next frame.
        if (m_targetSearchTimer > searchTime && Owner() && !GameManager::Instance()->IsLoadingLevel()) SearchTarget();
    } else if (m_mode == Mode::InitialDumbfire) {
        m_initialDumbfireTimer += LocalDeltaTime();
        if (m_initialDumbfireTimer <= initialDumfireTime) return;
        // These owners gave it only a point, so it has to search. For other owners the closest
        // player is already stored, unless an override point was set.
        bool mustSearch = Is<PlayerController>(Owner()) || Is<DumbGunShooter>(Owner());
        m_mode = mustSearch ? Mode::InitialTarget : Mode::TargetLocked;
    }
}

void RobotechProjectile::SearchTarget() {
    // The room is the one the owner stands in, not the one the missile is flying through.
    RoomHandler* room = GetAbsoluteRoom(Owner()->transform()->Position());
    if (!room) return;
    if (selectRandomAutoAimTarget && !room->autoAimTargets.empty())
        LockOn(OrvikUtility::RandomElement(room->autoAimTargets).Get());
    else if (AIActor* enemy = ChooseEnemy(*room))
        LockOn(enemy);
}

AIActor* RobotechProjectile::ChooseEnemy(const RoomHandler& room) const {
    // Shared by all missiles and kept between calls to reuse its memory. Its pointers are good
    // only during the call that filled it.
    static std::vector<AIActor*> s_activeEnemies;
    s_activeEnemies.clear();
    for (AIActor* enemy : room.ActiveEnemies())
        if (enemy && enemy->healthHaver() && !enemy->healthHaver()->IsDead() && !enemy->IsGone &&
            enemy->specRigidbody() && IsTargetOfAllies(*enemy))
            s_activeEnemies.push_back(enemy);
    // Both choices below need at least one entry to pick from.
    if (s_activeEnemies.empty()) return nullptr;
    if (targetAcquisitionRandom) return s_activeEnemies[Random::Range(0, static_cast<int>(s_activeEnemies.size()))];
    // Nearest to the target point, not to the missile: for a player's shot that is the enemy
    // closest to where they aimed.
    return *std::ranges::min_element(s_activeEnemies, {}, [this](const AIActor* enemy) {
        return SqrDistance(enemy->specRigidbody()->UnitCenter(), m_targetPoint);
    });
}

void RobotechProjectile::LockOn(IAutoAimTarget* target) {
    m_currentTarget = target;
    m_mode = Mode::TargetLocked;
    // A new target has to be pointed at once before it can be lost.
    m_hasGoodLock = false;
}

// Once it has pointed at its target it can fly past it.
void RobotechProjectile::MaybeLoseTarget() {
    constexpr float kPointing = 10, kPast = 90;
    // A swerve turns away on purpose, so it must not count as flying past.
    bool isCurving =
        m_counterCurveState == CounterCurveState::Active || m_counterCurveState == CounterCurveState::Mandated;
    if (!canLoseTarget || !IsSeeking() || isCurving) return;
    // At 5 degrees the lock becomes good, and at 120 degrees later on it is lost. A missile fired
    // at 120 degrees that has not yet pointed at its target goes on turning.
    float angle = OrvikMathCollege::AbsAngleBetween(ToAngle(m_targetPoint - SafeCenter()), ToAngle(Direction));
    if (angle < kPointing) {
        m_hasGoodLock = true;
    } else if (angle > kPast && m_hasGoodLock) {
        m_hasGoodLock = false;
        m_mode = Mode::Dumbfire;
    }
}

// --- Its way ---

void RobotechProjectile::ForceCurveDirection(Vector2 dirVec, float duration) {
    m_counterCurveMandatedDirection = dirVec;
    // Overwrites the configured duration for good. SteerFrom ends this curve in Done, so no random
    // swerve follows it.
    counterCurveDuration = duration;
    m_counterCurveTimer = 0;
    m_counterCurveState = CounterCurveState::Mandated;
    m_hasGoodLock = false;
}

void RobotechProjectile::Move() {
    float before = ToAngle(Direction);
    if (baseData.UsesCustomAccelerationCurve)
        Speed = baseData.AccelerationCurve.Evaluate(
                    Mathf::Clamp01(ElapsedTime / baseData.CustomAccelerationCurveDuration)) *
                baseData.speed;
    float heading = IsSeeking() ? SteerFrom(before) : before;
    // Without seeking, the direction is left untouched and not rebuilt from its angle.
    if (IsSeeking()) Direction = OrvikMathCollege::DegreesToVector(heading);
    if (shouldRotate) transform()->SetEulerAngles({0, 0, heading});
    LastVelocity = specRigidbody()->Velocity = Direction * Speed;
    if (!OverrideMotionModule) return;
    // The signed shorter turn: from 350 to 10 degrees it is 20, not -340.
    OverrideMotionModule->AdjustRightVector(Mathf::DeltaAngle(before, heading));
    OverrideMotionModule->Move(this, transform(), sprite(), specRigidbody(), ElapsedTime, Direction, Inverted,
                               shouldRotate);
    // The module may have changed the body's velocity, so it is read again.
    LastVelocity = specRigidbody()->Velocity;
}

float RobotechProjectile::SteerFrom(float heading) {
    constexpr float kAligned = 1;
    float target = ToAngle(m_targetPoint - SafeCenter());
    // The swerve is decided once, when the missile first points within a degree of its target.
    if (m_counterCurveState == CounterCurveState::Ready && std::abs(Mathf::DeltaAngle(heading, target)) < kAligned)
        DecideCounterCurve();
    bool isActive = m_counterCurveState == CounterCurveState::Active;
    // angularAcceleration is in effect a turning speed: 220 over a frame of 0.02 seconds allows
    // 4.4 degrees.
    if (!isActive && m_counterCurveState != CounterCurveState::Mandated)
        return Mathf::MoveTowardsAngle(heading, target, std::abs(angularAcceleration * LocalDeltaTime()));
    m_counterCurveTimer += LocalDeltaTime();
    // isActive was read before this, so the frame that ends the swerve still curves.
    if (m_counterCurveTimer > counterCurveDuration) m_counterCurveState = CounterCurveState::Done;
    return isActive ? heading + m_counterCurveDeltaAngle * LocalDeltaTime() : ToAngle(m_counterCurveMandatedDirection);
}

void RobotechProjectile::DecideCounterCurve() {
    bool isNear = Vector2::Distance(m_targetPoint, SafeCenter()) < counterCurveMaxDistance;
    // Being too near rules the swerve out for good; it is not put off.
    if (isNear || Random::Value() > counterCurveChance) {
        m_counterCurveState = CounterCurveState::Done;
        return;
    }
    m_counterCurveState = CounterCurveState::Active;
    m_counterCurveTimer = 0;
    // Turns at full rate to either side: 220 for 0.2 seconds is about 44 degrees off course.
    m_counterCurveDeltaAngle = Random::Value() < 0.5f ? -angularAcceleration : angularAcceleration;
    m_hasGoodLock = false;
}

// Only players can shoot it down.
void RobotechProjectile::OnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*,
                                                 SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    const Projectile* other = otherRigidbody->projectile();
    if (collidesWithProjectiles && other && !Is<PlayerController>(other->Owner())) PhysicsEngine::SkipCollision = true;
}
