/*
 * Turns stick, mouse or touch input into the point in the world that the guns aim at.
 * DetermineAimPointInWorld picks the source: a forced point, the mouse, the bare stick or the
 * assisted search. The search builds an AimSearch, lets ConsiderTarget weigh the targets of the
 * room one by one, and then ChooseTarget settles the locks that the next call starts from. The
 * last point, the direction and the lock timer live in PlayerAim between calls, so the result
 * depends on earlier calls as well as on the present input. HandleGunRotation passes a point on to
 * the guns.
 */
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/guns/LineOfFire.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "input/AimDevice.h"
#include "input/AutoAimTarget.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/AimedPlace.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerSpaceshipController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/camera/CameraController.h"
#include "world/traps/ForgeFlamePipeController.h"

static constexpr float kStickCutoff = 0.4f;  // below it a stick doesn't aim

// The point is kept even without a gun, while the angle then stays as it was. A second gun turns
// too, but its angle is dropped: the body follows the first.
void PlayerController::HandleGunRotation(Vector2 aimPoint) {
    CurAimPoint = aimPoint;
    if (!CurrentGun()) return;
    m_currentGunAngle = CurrentGun()->HandleAimRotation(aimPoint);
    if (Gun* secondary = CurrentSecondaryGun()) secondary->HandleAimRotation(aimPoint);
}

// A thumb on the screen fires by the same stick, and aims itself only at its rim. A pad's stick does nothing but aim.
bool PlayerController::IsPushAutoAim() const {
    constexpr float kRim = 0.96f;
    // A touch player gets his answer here either way, so the lower cutoff for pads isn't tried for
    // him.
    if (InputManagerEx::UsedBy(*this))
        return InputManagerEx::IsPushAutoAim() && m_own->commands.thumbOnFireStick.Magnitude() >= kRim;
    return m_activeActions && m_activeActions->Aim.Value().Magnitude() >= kStickCutoff;
}

void PlayerController::SetHighAccuracyAimMode(bool value) {
    // The smoothing in ReadPreciseAim starts afresh when the mode changes. Setting the same mode
    // again keeps its history, else a repeated call would undo the smoothing.
    if (value != m_own->aim.highAccuracyAimMode) m_own->aim.previousAimVector = {};
    m_own->aim.highAccuracyAimMode = value;
}

// A forced point wins before any device is asked, and leaves lastAimPointInWorld alone. The two
// stick methods write unadjustedAimPoint themselves, as theirs can differ from the point they
// return.
Vector3 PlayerController::DetermineAimPointInWorld() {
    Vector3 point;
    if (forceAimPoint)
        point = unadjustedAimPoint = *forceAimPoint;
    else if (AimDevice::IsMouse(*OrvikInput::GetInstanceForPlayer(PlayerIDX)))
        point = unadjustedAimPoint = m_own->aim.lastAimPointInWorld = AimDevice::PlaceUnderMouse();
    else
        point = InputManagerEx::UsedBy(*this) && InputManagerEx::IsManualFire() ? m_own->aim.FindManualAimPoint()
                                                                                : m_own->aim.FindAssistedAimPoint();
    // Replaces what FindAssistedAimPoint cached from the stick. When the stick is next at rest,
    // the aim goes on towards the point chosen here, for instance the last target.
    m_own->aim.cachedAimDirection = point - gunAttachPoint->Position();
    return point;
}

// Straight along the stick; without one, where it pointed last.
Vector3 PlayerAim::FindManualAimPoint() {
    constexpr float kDistance = 10;
    Vector2 stick = m_player->m_activeActions->Aim.Value();
    if (stick == Vector2()) stick = m_player->m_activeActions->Move.Value();
    // The tilt sets the distance too: a stick at (0.3, 0.4) gives a point 5 units away, a full one
    // 10. With both sticks at rest the old point stays fixed in the world, even if the player has
    // moved since.
    if (stick != Vector2())
        m_player->unadjustedAimPoint = lastAimPointInWorld = transform()->Position() + Vector3(stick * kDistance);
    return lastAimPointInWorld;
}

// --- With aim assist ---

// The search for the target that the aim is drawn to.
struct PlayerAim::AimSearch {
    bool isPush;  // near the stick's direction, else near the player
    bool isBeam;
    float aimAngle;
    float bulletSpeed;
    Vector2 origin;  // of the player's body
    Vector2 eye;     // the same, but never in a wall
    Vector3 point;   // where to aim as far as is known
    IAutoAimTarget* target = nullptr;
    // Means nothing until target is set. ConsiderTarget compares with infinity before that, so the
    // 0 doesn't shut out the first candidate.
    float best = 0;  // the target's angle from the stick, or its distance
};

// The first projectile that the gun would fire now tells how far ahead of a target to aim.
static float BulletSpeedOf(ProjectileModule* module) {
    const Projectile* projectile = module ? module->GetCurrentProjectile() : nullptr;
    // Without a projectile, or with a negative speed, the bullet counts as practically instant,
    // and the aim goes to where the target is now.
    float speed = projectile ? projectile->baseData.speed : -1;
    return speed < 0 ? std::numeric_limits<float>::max() : speed;
}

Vector3 PlayerAim::FindAssistedAimPoint() {
    constexpr float kNear = 6, kFar = 150;
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
    using ActionType = TombrelActions::TombrelActionType;
    float push = m_player->m_activeActions->Aim.Value().Magnitude();
    // A lock counts as firing while the stick is pushed, so it outlasts the button. It falls when
    // the stick drops to the cutoff.
    bool isFiring = push > kStickCutoff && (input->GetButton(ActionType::Shoot) ||
                                            input->GetButtonDown(ActionType::Shoot) || m_player->SuperAutoAimTarget);
    GameOptions* options = GameManager::Options();
    options->controllerAutoAim = GameOptions::ControllerAutoAim::ALWAYS;
    options->controllerBeamAimAssist = true;

    bool hasNoAim = false;
    Vector2 aim = highAccuracyAimMode ? ReadPreciseAim() : ReadAim(hasNoAim);
    if (!isFiring && OrvikInput::AutoAimMode() == OrvikInput::AutoAim::SuperAutoAim)
        m_player->SuperAutoAimTarget = nullptr;
    // A weak aim such as (0.2, 0.1), about 0.22 long, gives way to the direction of the last call,
    // so the gun doesn't jump when the stick is let go.
    if (aim.Magnitude() < kStickCutoff) aim = cachedAimDirection;
    cachedAimDirection = aim;
    Vector3 gunPosition = m_player->gunAttachPoint->Position();
    m_player->unadjustedAimPoint = gunPosition + Vector3(aim.Normalized() * kNear);

    Gun* gun = m_player->CurrentGun();
    ProjectileModule* module = gun ? gun->DefaultModule() : nullptr;
    AimSearch search{
        .isPush = m_player->IsPushAutoAim(),
        .isBeam = module && module->shootStyle == ProjectileModule::ShootStyle::Beam,
        .aimAngle = ToAngle(aim),
        .bulletSpeed = BulletSpeedOf(module),
        .origin = specRigidbody()->HitboxPixelCollider()->UnitCenter(),
        .eye = LineOfFire::OutOfWall(specRigidbody()->HitboxPixelCollider()->UnitCenter(), *specRigidbody()),
        .point = gunPosition + Vector3(aim.Normalized() * kFar)};
    bool canFire = gun || As<PlayerSpaceshipController>(m_player);
    // A multiplier of 0 turns off the help only for a pushed stick. The search by distance goes
    // on.
    bool isWanted = !search.isPush || options->controllerAimAssistMultiplier > 0;
    if (isWanted && canFire && !hasNoAim && m_player->m_currentRoom) {
        for (IAutoAimTarget* target : m_player->m_currentRoom->autoAimTargets) ConsiderTarget(target, search);
        if (GameManager::PVP_ENABLED) ConsiderTarget(GameManager::Instance()->GetOtherPlayer(m_player), search);
        // Must come before ChooseTarget, which clears the lost target. In the first call without a
        // candidate the held target still answers here; then ChooseTarget starts the timer at 0.5,
        // and that keeps the old point until it has run out.
        if (!search.isPush && !search.target && IsLeavingTarget()) search.point = m_player->SuperDuperAimPoint;
        ChooseTarget(search, isFiring);
    }
    isOnTarget = search.target;
    return lastAimPointInWorld = search.point;
}

// hasNoAim stops the search for targets. It stays false when walking may stand for aiming, even if
// ReadWalk gives zero: the cached direction then serves and targets are still sought.
Vector2 PlayerAim::ReadAim(bool& hasNoAim) {
    m_player->m_activeActions->SetHighAccuracyAimMode(false);
    Vector2 aim = m_player->m_activeActions->Aim.Value();
    if (aim.Magnitude() < kStickCutoff) {
        if (allowMoveAsAim)
            aim = ReadWalk();
        else
            hasNoAim = true;
    }
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    return PlayerController::AdjustInputVector(aim, magnets.aimCardinal, magnets.aimOrdinal);
}

// However slowly he walks. But a stick that is let go swings back for a moment, which turns nobody round.
Vector2 PlayerAim::ReadWalk() {
    constexpr float kSwing = 0.1f;
    const Vector2 way = m_player->m_activeActions->Move.Value();
    // Both rest and a firm tilt restart the clock, so a weak tilt counts only once it has lasted
    // longer than 0.1 seconds. A stick that passes 0.3 on its way back gives zero; one held at 0.3
    // for 0.15 seconds gives a full-length direction, which passes the cutoff for aiming.
    if (way == Vector2() || way.Magnitude() >= kStickCutoff) lastFirmWalkTime = Time::UnscaledTime();
    return way.Magnitude() >= kStickCutoff || Time::UnscaledTime() - lastFirmWalkTime > kSwing ? way.Normalized()
                                                                                               : Vector2();
}

// The raw stick, smoothed, and protected from its swing back when it is let go.
Vector2 PlayerAim::ReadPreciseAim() {
    constexpr float kDeadZone = 0.2f;
    m_player->m_activeActions->SetHighAccuracyAimMode(true);
    Vector2 aim = m_player->m_activeActions->Aim.Value();
    float length = aim.Magnitude();
    // Past the dead zone the length is raised: 0.5 becomes 0.2 + 0.8 * 0.5 = 0.6.
    aim = length < kDeadZone ? Vector2() : aim.Normalized() * Mathf::Lerp(kDeadZone, 1, length);

    Vector2& previous = previousAimVector;
    float turn = Vector2::Angle(aim, previous);
    // A long aim that suddenly turns short, along the same line or straight against it, is taken
    // for the swing back. The old direction stays at half length, which is still above
    // kStickCutoff.
    if (previous.Magnitude() > 0.8f && aim != Vector2() && aim.Magnitude() < 0.6f && (turn < 15 || turn > 155)) {
        Log::Message("PROTECTED!");
        aim = previous.Normalized() * 0.5f;
    }
    // A turn of more than 10 degrees, or a start from rest, skips the smoothing, so that quick
    // turns don't lag.
    if (aim == Vector2() || previous == Vector2() || Vector2::Angle(aim, previous) > 10) previous = aim;
    aim = OrvikMathCollege::MovingAverage(previous, aim, 3);
    return previous = aim;
}

static bool IsProp(const IAutoAimTarget& target, std::string_view name) {
    const auto* prop = dynamic_cast<const AutoAimTarget*>(&target);
    return prop && prop->gameObject()->Name().find(name) != std::string::npos;
}

bool PlayerAim::IsBehindWall(const AimSearch& search, Vector2 point) {
    constexpr float kBodySize = 2;
    // The ray ends 2 units before the point, so that a target close to a wall isn't hidden by it:
    // for one 7 units away it is 5 long. Within 2 units nothing counts as a wall.
    const float free = (point - search.origin).Magnitude() - kBodySize;
    if (free <= 0) return false;
    std::unique_ptr<RaycastResult> wall;
    const bool isHit = PhysicsEngine::Instance()->Raycast(search.eye, point - search.eye, free, wall, true, false);
    RaycastResult::Pool.Free(wall);
    return isHit;
}

// Nobody goes on firing at the dead, but who is locked on is kept for a moment.
bool PlayerAim::MayLockOn(const IAutoAimTarget& target, float distance) const {
    constexpr float kFartherFromBarrels = 5;
    float minDistance = target.MinDistForSuperDuperAutoAim();
    if (minDistance > 0 && IsProp(target, "Red Barrel")) minDistance += kFartherFromBarrels;
    const auto* prop = dynamic_cast<const AutoAimTarget*>(&target);
    const bool isFlame = prop && target.IgnoreForSuperDuperAutoAim() && prop->GetComponent<ForgeFlamePipeController>();
    const IAutoAimTarget* held = m_player->SuperDuperAimTarget.Get();
    // While the timer runs, only the held target passes, so the aim doesn't hop between two that
    // are about equally near. If the held one is gone or no longer valid, others may follow at
    // once.
    const bool isFree = superDuperAutoAimTimer <= 0 || !held || !held->IsValid();
    return !isFlame && distance >= minDistance && (isFree || &target == held);
}

// Ahead of where it goes, by the time that a bullet takes; unless a wall is in between.
void PlayerAim::ConsiderTarget(IAutoAimTarget* target, AimSearch& search) {
    constexpr float kMargin = 0.05f;
    if (!target || !target->IsValid() || IsProp(*target, "Blue Drum")) return;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    Vector2 center = target->AimCenter();
    // Without a push, things other than an AIActor have to be on the screen. An AIActor may draw
    // the aim from beyond its edge.
    if (!search.isPush && !dynamic_cast<AIActor*>(target) && !(camera && camera->PointIsVisible(center, kMargin)))
        return;

    // At 10 units and a speed of 20 the flight takes 0.5 seconds, so a target moving at 2 units a
    // second is aimed at 1 unit ahead.
    float flightTime = Vector2::Distance(search.origin, center) / search.bulletSpeed;
    Vector2 point = center + target->Velocity() * flightTime;
    Vector2 way = point - search.origin;
    if (IsBehindWall(search, point)) return;

    float distance = way.Magnitude();
    if (search.isPush) {
        // For a beam the angle counts double, so it has to point twice as exactly: 10 degrees are
        // weighed as 20.
        distance = OrvikMathCollege::AbsAngleBetween(search.aimAngle, ToAngle(way)) * (search.isBeam ? 2 : 1);
        // Infinity loses the comparison below, but there is no return here, since the step for a
        // released button must still run.
        if (distance >= OrvikInput::ControllerAutoAimDegrees()) distance = Mathf::Infinity;
    } else if (!MayLockOn(*target, distance)) {
        return;
    }
    if (distance < (search.target ? search.best : Mathf::Infinity)) {
        search.target = target;
        search.best = distance;
        search.point = point;
        if (!search.isPush) m_player->SuperDuperAimPoint = point;
    }
    // The shot that is being let go still flies there.
    if (!search.isPush || !m_player->m_activeActions->ShootAction.WasReleased()) return;
    // Written again for later targets that get this far, so in the end it holds the best one, or
    // the far point along the aim if none was near enough. DetermineAimPointInWorld then returns
    // it until ForgetReleasedAim.
    m_player->forceAimPoint = search.point;
    isAimOfRelease = true;
}

void PlayerAim::ForgetReleasedAim() {
    // The flag tells this point from one that was forced elsewhere, which is left alone.
    if (std::exchange(isAimOfRelease, false)) m_player->forceAimPoint = std::nullopt;
}

// The aim rests there for a moment when nobody else is in sight.
bool PlayerAim::IsLeavingTarget() const {
    return superDuperAutoAimTimer > 0 || m_player->SuperDuperAimTarget.operator->();
}

void PlayerAim::ChooseTarget(const AimSearch& search, bool isFiring) {
    constexpr float kKeepTime = 0.5f;
    if (search.isPush) {  // the stick has led away from it
        m_player->SuperDuperAimTarget = nullptr;
        superDuperAutoAimTimer = 0;
    } else if (search.target != m_player->SuperDuperAimTarget.operator->()) {  // also when it is gone
        m_player->SuperDuperAimTarget = search.target;
        superDuperAutoAimTimer = kKeepTime;
    }
    if (OrvikInput::AutoAimMode() != OrvikInput::AutoAim::SuperAutoAim) return;
    // A change of target takes two calls: the first drops the old lock, and a later one takes the
    // new target if the player is still firing.
    if (m_player->SuperAutoAimTarget && m_player->SuperAutoAimTarget.Get() != search.target)
        m_player->SuperAutoAimTarget = nullptr;
    else if (search.target && isFiring)
        m_player->SuperAutoAimTarget = search.target;
}

// --- What others ask ---

Vector2 PlaceAimedAt(const PlayerController& player) { return PlayerAim::PlaceOf(player); }

Vector2 PlayerAim::PlaceOf(const PlayerController& player) {
    const PlayerAim& aim = player.m_own->aim;
    // Only a touch player with assisted fire is told the target's place. For others it is the aim
    // before any help.
    const bool isAssisted = aim.isOnTarget && InputManagerEx::UsedBy(player) && !InputManagerEx::IsManualFire();
    return XY(isAssisted ? aim.lastAimPointInWorld : player.unadjustedAimPoint);
}
bool PlayerController::HighAccuracyAimMode() const { return m_own->aim.highAccuracyAimMode; }
