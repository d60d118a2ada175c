#include "actors/AIActor.h"
#include "combat/Gun.h"
#include "combat/Projectile.h"
#include "combat/ProjectileModule.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "input/AimDevice.h"
#include "input/AutoAimTarget.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerSpaceshipController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/ForgeFlamePipeController.h"

static constexpr float kStickCutoff = 0.4f;  // below it a stick doesn't aim

void PlayerController::HandleGunRotation(Vector2 aimPoint) {
    if (!CurrentGun()) return;
    m_currentGunAngle = CurrentGun()->HandleAimRotation(aimPoint);
    if (Gun* secondary = CurrentSecondaryGun()) secondary->HandleAimRotation(aimPoint);
}

bool PlayerController::IsPushAutoAim() const {
    constexpr float kFullPush = 0.96f;
    return InputManagerEx::IsPushAutoAim() && m_own->playerRightStickInputDirection.Magnitude() >= kFullPush;
}

void PlayerController::SetHighAccuracyAimMode(bool value) {
    if (value != m_own->highAccuracyAimMode) m_own->previousAimVector = {};
    m_own->highAccuracyAimMode = value;
}

Vector3 PlayerController::DetermineAimPointInWorld() {
    if (Time::TimeScale() == 0) return unadjustedAimPoint;
    Vector3 point;
    if (forceAimPoint)
        point = unadjustedAimPoint = *forceAimPoint;
    else if (AimDevice::IsMouse(*OrvikInput::GetInstanceForPlayer(PlayerIDX)))
        point = unadjustedAimPoint = m_own->lastAimPointInWorld = AimDevice::PlaceUnderMouse();
    else
        point = InputManagerEx::IsManualFire() ? FindManualAimPoint() : FindAssistedAimPoint();
    m_own->cachedAimDirection = point - gunAttachPoint->Position();
    return point;
}

// Straight along the stick; without one, where it pointed last.
Vector3 PlayerController::FindManualAimPoint() {
    constexpr float kDistance = 10;
    Vector2 stick = m_activeActions->Aim.Value();
    if (stick == Vector2()) stick = m_activeActions->Move.Value();
    if (stick != Vector2())
        unadjustedAimPoint = m_own->lastAimPointInWorld = transform()->Position() + Vector3(stick * kDistance);
    return m_own->lastAimPointInWorld;
}

// --- With aim assist ---

// The search for the target that the aim is drawn to.
struct PlayerController::AimSearch {
    bool isPush;  // near the stick's direction, else near the player
    bool isBeam;
    float aimAngle;
    float bulletSpeed;
    Vector2 origin;  // of the player's body
    Vector3 point;   // where to aim as far as is known
    IAutoAimTarget* target = nullptr;
    float best = 0;  // the target's angle from the stick, or its distance
};

// The first projectile that the gun would fire now tells how far ahead of a target to aim.
static float BulletSpeedOf(ProjectileModule* module) {
    const Projectile* projectile = module ? module->GetCurrentProjectile() : nullptr;
    float speed = projectile ? projectile->baseData.speed : -1;
    return speed < 0 ? std::numeric_limits<float>::max() : speed;
}

Vector3 PlayerController::FindAssistedAimPoint() {
    constexpr float kNear = 6, kFar = 150;
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(PlayerIDX);
    using ActionType = TombrelActions::TombrelActionType;
    float push = m_activeActions->Aim.Value().Magnitude();
    bool isFiring = push > kStickCutoff && (input->GetButton(ActionType::Shoot) ||
                                            input->GetButtonDown(ActionType::Shoot) || SuperAutoAimTarget);
    GameOptions* options = GameManager::Options();
    options->controllerAutoAim = GameOptions::ControllerAutoAim::ALWAYS;
    options->controllerBeamAimAssist = true;

    bool hasNoAim = false;
    Vector2 aim = m_own->highAccuracyAimMode ? ReadPreciseAim() : ReadAim(hasNoAim);
    if (!isFiring && OrvikInput::AutoAimMode() == OrvikInput::AutoAim::SuperAutoAim) SuperAutoAimTarget = nullptr;
    if (aim.Magnitude() < kStickCutoff) aim = m_own->cachedAimDirection;
    m_own->cachedAimDirection = aim;
    Vector3 gunPosition = gunAttachPoint->Position();
    unadjustedAimPoint = gunPosition + Vector3(aim.Normalized() * kNear);

    Gun* gun = CurrentGun();
    ProjectileModule* module = gun ? gun->DefaultModule() : nullptr;
    AimSearch search{.isPush = IsPushAutoAim(),
                     .isBeam = module && module->shootStyle == ProjectileModule::ShootStyle::Beam,
                     .aimAngle = ToAngle(aim),
                     .bulletSpeed = BulletSpeedOf(module),
                     .origin = specRigidbody()->HitboxPixelCollider()->UnitCenter(),
                     .point = gunPosition + Vector3(aim.Normalized() * kFar)};
    bool canFire = gun || As<PlayerSpaceshipController>(this);
    bool isWanted = !search.isPush || options->controllerAimAssistMultiplier > 0;
    if (isWanted && canFire && !hasNoAim && m_currentRoom) {
        for (IAutoAimTarget* target : m_currentRoom->autoAimTargets) ConsiderTarget(target, search);
        if (GameManager::PVP_ENABLED) ConsiderTarget(GameManager::Instance()->GetOtherPlayer(this), search);
        if (!search.isPush && !search.target && m_own->superDuperAutoAimTimer > 0) search.point = SuperDuperAimPoint;
        ChooseTarget(search, isFiring);
    }
    return m_own->lastAimPointInWorld = search.point;
}

Vector2 PlayerController::ReadAim(bool& hasNoAim) {
    m_activeActions->SetHighAccuracyAimMode(false);
    Vector2 aim = m_activeActions->Aim.Value();
    if (aim.Magnitude() < kStickCutoff) {
        if (m_own->allowMoveAsAim)
            aim = m_activeActions->Move.Value();
        else
            hasNoAim = true;
    }
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    return AdjustInputVector(aim, magnets.aimCardinal, magnets.aimOrdinal);
}

// The raw stick, smoothed, and protected from its swing back when it is let go.
Vector2 PlayerController::ReadPreciseAim() {
    constexpr float kDeadZone = 0.2f;
    m_activeActions->SetHighAccuracyAimMode(true);
    Vector2 aim = m_activeActions->Aim.Value();
    float length = aim.Magnitude();
    aim = length < kDeadZone ? Vector2() : aim.Normalized() * Mathf::Lerp(kDeadZone, 1, length);

    Vector2& previous = m_own->previousAimVector;
    float turn = Vector2::Angle(aim, previous);
    if (previous.Magnitude() > 0.8f && aim != Vector2() && aim.Magnitude() < 0.6f && (turn < 15 || turn > 155)) {
        Log::Message("PROTECTED!");
        aim = previous.Normalized() * 0.5f;
    }
    if (aim == Vector2() || previous == Vector2() || Vector2::Angle(aim, previous) > 10) previous = aim;
    aim = OrvikMathCollege::MovingAverage(previous, aim, 3);
    return previous = aim;
}

// Ahead of where it goes, by the time that a bullet takes; unless a wall is in between.
void PlayerController::ConsiderTarget(IAutoAimTarget* target, AimSearch& search) {
    constexpr float kMargin = 0.05f, kBodySize = 2;
    if (!target || !target->IsValid()) return;
    const auto* prop = dynamic_cast<AutoAimTarget*>(target);
    auto isNamed = [&](std::string_view name) {
        return prop && prop->gameObject()->Name().find(name) != std::string::npos;
    };
    if (isNamed("Blue Drum")) return;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    Vector2 center = target->AimCenter();
    if (!search.isPush && !dynamic_cast<AIActor*>(target) && !(camera && camera->PointIsVisible(center, kMargin)))
        return;

    float flightTime = Vector2::Distance(search.origin, center) / search.bulletSpeed;
    Vector2 point = center + target->Velocity() * flightTime;
    Vector2 way = point - search.origin;
    std::unique_ptr<RaycastResult> wall;
    float free = way.Magnitude() - kBodySize;
    bool isBehindWall = free > 0 && PhysicsEngine::Instance()->Raycast(search.origin, way, free, wall, true, false);
    RaycastResult::Pool.Free(wall);
    if (isBehindWall) return;

    float distance;
    if (search.isPush) {
        distance = OrvikMathCollege::AbsAngleBetween(search.aimAngle, ToAngle(way)) * (search.isBeam ? 2 : 1);
        if (distance >= OrvikInput::ControllerAutoAimDegrees()) distance = Mathf::Infinity;
    } else {
        distance = way.Magnitude();
        float minDistance = target->MinDistForSuperDuperAutoAim();
        if (minDistance > 0 && isNamed("Red Barrel")) minDistance += 5;
        bool isFlame = prop && target->IgnoreForSuperDuperAutoAim() && prop->GetComponent<ForgeFlamePipeController>();
        bool isKept = m_own->superDuperAutoAimTimer <= 0 || target == SuperDuperAimTarget.Get();
        if (isFlame || distance < minDistance || !isKept) return;
    }
    if (distance < (search.target ? search.best : Mathf::Infinity)) {
        search.target = target;
        search.best = distance;
        search.point = point;
        if (!search.isPush) SuperDuperAimPoint = point;
    }
    // The shot that is being let go still flies there.
    if (search.isPush && m_activeActions->ShootAction.WasReleased()) forceAimPoint = search.point;
}

void PlayerController::ChooseTarget(const AimSearch& search, bool isFiring) {
    constexpr float kKeepTime = 0.5f;
    if (!search.isPush && search.target != SuperDuperAimTarget.operator->()) {  // also when it is gone
        SuperDuperAimTarget = search.target;
        m_own->superDuperAutoAimTimer = kKeepTime;
    }
    if (OrvikInput::AutoAimMode() != OrvikInput::AutoAim::SuperAutoAim) return;
    if (SuperAutoAimTarget && SuperAutoAimTarget.Get() != search.target)
        SuperAutoAimTarget = nullptr;
    else if (search.target && isFiring)
        SuperAutoAimTarget = search.target;
}

// --- What others ask ---

bool PlayerController::HighAccuracyAimMode() const { return m_own->highAccuracyAimMode; }
