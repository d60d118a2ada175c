/*
 * Works out where the main camera stands. EachFrameLate takes last frame's shake off the present
 * place, lets FollowPosition or ManualPosition choose the next one, adds the new shake and writes
 * the result. m_hands decides between the two ways: while anyone is in it, the camera goes to
 * OverridePosition, otherwise to the player. The visible area is cached after the move and before
 * OnFinishedFrame, so listeners find the bounds of this frame.
 */
#include "view/camera/CameraController.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "engine/math/Plane.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/OrvikUtility_View.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/PlaceInView.h"
#include "view/camera/SharedView.h"

CLASS(CameraController, OrvikBehaviour, controllerCamera, z_Offset, screenShakeDist, screenShakeCurve);
RECORD(CameraControllerControllerCamSettings, VisibleBorder, BorderBumperCurve, ToRoomLockTime, EndRoomLockTime,
       AimContribution, AimContributionTime, AimContributionFastTime, AimContributionSlowTime);
LATE_FRAME_ORDER(CameraController, LateFrameOrder::Camera);

static constexpr float RECOVERY_SPEED = 20;  // units a second
// Limit in units for the sum of the shakes.
static constexpr float kMaxShake = 5;

void CameraController::WhenCreated() { OrvikTime::CacheDeltaTimeForFrame(); }

void CameraController::WhenStarted() {
    m_screenShakeAmount = {};
    if (!m_player) m_player = GameManager::Instance()->PrimaryPlayer();
}

void CameraController::EachFrame() {
    spkSpriteAnimator::CameraPositionThisFrame = transform()->Position();
    // The value has been read, so the search for the strongest shake begins again from 0.
    if (m_screenShakeVibrationDirty) UpdateScreenShakeVibration(0);
}

void CameraController::EachFrameLate() {
    m_forceTimer = std::max(0.0f, m_forceTimer - OrvikTime::DeltaTime());
    m_terminateNextContinuousScreenShake = false;
    // Stepped before the place is worked out, so that their offsets show in this same frame.
    for (ContinuousShake& shake : m_continuousShakes) shake.routine.Step();
    // During loading the camera stays where it is and OnFinishedFrame isn't raised, though the
    // timer and the shakes above go on.
    if (GameManager::Instance()->IsLoadingLevel()) return SharedView::Forget();

    // Comes before ManualControl is asked, or a holder that no longer exists would still keep the
    // camera.
    TakeFromWhoIsGone();
    if (Pixelator::HasInstance()) UpdateZoom();
    // GetCoreCurrentBasePosition reads the middle from SharedView, so this has to come before the
    // place is chosen.
    SharedView::Update(*this);
    // The shakes of the last frame are no part of where it moves on from.
    Vector2 current = Vector2(transform()->Position()) - m_shownShake;
    Vector2 position = ManualControl() ? ManualPosition(current) : FollowPosition(current);
    m_shownShake = ShakeToShow();
    if (LockX) position.x = current.x;
    // The remembered shake is cleared together with the shown one. Otherwise the next frame would
    // subtract an offset that was never added, and the locked axis would drift.
    if (LockX) m_shownShake.x = 0;
    if (LockY) position.y = current.y;
    if (LockY) m_shownShake.y = 0;
    position += m_shownShake;
    transform()->SetPosition({position.x, position.y, z_Offset});
    CacheVisibleArea();
    OnFinishedFrame();
}

void CameraController::CacheVisibleArea() {
    using OrvikUtility::ViewportType;
    m_cachedMinPos = OrvikUtility::ViewportToWorldpoint({0, 0}, ViewportType::Camera);
    m_cachedMaxPos = OrvikUtility::ViewportToWorldpoint({1, 1}, ViewportType::Camera);
    // These two are static, so that CameraToWorld works without an instance.
    s_cachedCameraMin = Camera()->ViewportToWorld({0, 0, 0});
    s_cachedCameraMax = Camera()->ViewportToWorld({1, 1, 0});
}

Camera* CameraController::Camera() const { return GetComponent<::Camera>(); }

bool CameraController::PointIsVisible(Vector2 flatPoint, float percentBuffer) const {
    // In a view 30 units wide, a percentBuffer of 0.1 adds 3 units on the left and 3 on the right.
    // Points exactly on the border count as outside.
    Vector2 margin = (m_cachedMaxPos - m_cachedMinPos) * percentBuffer;
    Vector2 min = m_cachedMinPos - margin, max = m_cachedMaxPos + margin;
    return flatPoint.x > min.x && flatPoint.x < max.x && flatPoint.y > min.y && flatPoint.y < max.y;
}

Vector2 CameraController::CameraToWorld(float x, float y) {
    return {Mathf::Lerp(s_cachedCameraMin.x, s_cachedCameraMax.x, x),
            Mathf::Lerp(s_cachedCameraMin.y, s_cachedCameraMax.y, y)};
}

// --- Following ---

void CameraController::AddFocusPoint(GameObject* go) {
    // Added once at most, since a second entry would give the object double weight in the average.
    if (std::ranges::find(m_focusObjects, go) == m_focusObjects.end()) m_focusObjects.push_back(go);
}

void CameraController::AddFocusPoint(SpeculativeRigidbody* specRigidbody) {
    if (std::ranges::find(m_focusObjects, specRigidbody) == m_focusObjects.end())
        m_focusObjects.push_back(specRigidbody);
}

void CameraController::RemoveFocusPoint(GameObject* go) { std::erase(m_focusObjects, go); }
void CameraController::RemoveFocusPoint(SpeculativeRigidbody* specRigidbody) {
    std::erase(m_focusObjects, specRigidbody);
}

Vector2 CameraController::GetPlayerPosition(PlayerController* player) const { return PlaceInView(*player); }

Vector2 CameraController::GetCoreCurrentBasePosition() {
    // Fetched again whenever it is empty, which is why ClearPlayerCache is enough to change the
    // player.
    if (!m_player) m_player = GameManager::Instance()->PrimaryPlayer();
    if (!m_player) return {};
    PlayerController* survivor = GameManager::IsLocalCoop() ? LeadingPlayer() : nullptr;
    const Vector2 place = GetPlayerPosition(survivor ? survivor : m_player.Get());
    Vector2 sum = place;
    int count = 1;
    if (GameManager::IsLocalCoop()) {
        // Adds the point opposite the player across the shared middle, so that the average of both
        // is that middle. With the player at x = 4 and the middle 3 further on, the sum is 4 + 10
        // and half of it is 7.
        sum += place + SharedView::ToMiddle() * 2;
        ++count;
    }
    // Focus points don't count while the fight is elsewhere.
    if (IsFightElsewhere()) return sum / static_cast<float>(count);
    for (Object* focus : m_focusObjects) {
        if (auto* object = As<GameObject>(focus))
            sum += object->transform()->Position();
        else if (auto* body = As<SpeculativeRigidbody>(focus))
            sum += body->HitboxPixelCollider()->UnitCenter() + body->Position().Remainder();
        else
            continue;
        ++count;
    }
    return sum / static_cast<float>(count);
}

Vector2 CameraController::GetIdealCameraPosition() {
    Vector2 base = GetCoreCurrentBasePosition();
    // False, because this is only a question; the lean is updated in the frame's own pass through
    // FollowPosition or ManualPosition.
    return base + GetCoreOffset(base, false);
}

void CameraController::ForceUpdateControllerCameraState(ControllerCameraState newState) {
    controllerCamera.state = newState;
    controllerCamera.isTransitioning = false;
    // Until this has run out, UpdateRoomLock leaves the state alone.
    m_forceTimer = 6;
}

// Sealed rooms hold the camera, and so does a duel; others let it go.
void CameraController::UpdateRoomLock(Vector2 current) {
    if (m_forceTimer > 0) return;
    const PlayerController* player = PlayerInAction();
    const bool isSealed = player && player->CurrentRoom() && player->CurrentRoom()->IsSealed();
    const bool isHeld = isSealed || GameManager::PVP_ENABLED;
    ControllerCameraState wanted = isHeld ? ControllerCameraState::RoomLock : ControllerCameraState::FollowPlayer;
    if (controllerCamera.state == wanted) return;
    // The state changes at once, and only the place follows gradually. A change in the middle of a
    // transition starts from the present place, so the camera doesn't jump.
    controllerCamera.state = wanted;
    controllerCamera.isTransitioning = true;
    m_transitionDuration = isHeld ? controllerCamera.ToRoomLockTime : controllerCamera.EndRoomLockTime;
    m_transitionStart = current;
    m_transitionTimer = 0;
}

// Changes position to a point one step from current on the way to the target. Within one step of
// the target it leaves position alone and returns false. At 20 units a second and 60 frames a
// second, a step is a third of a unit.
bool CameraController::Glide(Vector2& position, Vector2 current) {
    // A speed of 2 grows by 3 a second and reaches 20 after six seconds; then -1 hands over to the
    // usual speed.
    if (OverrideRecoverySpeed > 0 &&
        GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER) {
        // In the hub it gathers speed.
        OverrideRecoverySpeed =
            OverrideRecoverySpeed >= RECOVERY_SPEED ? -1 : OverrideRecoverySpeed + 3 * OrvikTime::DeltaTime();
    }
    float step =
        (OverrideRecoverySpeed > 0 ? OverrideRecoverySpeed : RECOVERY_SPEED) * GameManager::INVARIANT_DELTA_TIME;
    if ((position - current).Magnitude() <= step) return false;
    position = current + (position - current).Normalized() * step;
    return true;
}

Vector2 CameraController::ShakeToShow() const {
    float multiplier = ScreenShakeSettings::GLOBAL_SHAKE_MULTIPLIER * GameManager::Options()->m_screenShakeMultiplier;
    // Here the limit comes before the multiplier, below it comes after. A shake of 8 with a
    // multiplier of 0.5 gives 2.5 here and 4 while following.
    if (ManualControl()) return Vector2::ClampMagnitude(m_screenShakeAmount, kMaxShake) * multiplier;
    Vector2 shake = Vector2::ClampMagnitude(m_screenShakeAmount * multiplier, kMaxShake);
    // A value that isn't finite must not reach the transform, as the next frame starts from what
    // is stored there.
    bool isShown = !GameManager::Instance()->IsPaused() && std::isfinite(shake.x) && std::isfinite(shake.y);
    return isShown ? shake : Vector2();
}

Vector2 CameraController::FollowPosition(Vector2 current) {
    const Vector2 base = GetCoreCurrentBasePosition();
    // Before the offset and the check for a transition, so that a new state counts from this frame
    // on.
    UpdateRoomLock(current);
    Vector2 position = base + GetCoreOffset(base, true);

    if (controllerCamera.isTransitioning) {
        m_transitionTimer += GameManager::INVARIANT_DELTA_TIME;
        // Eased at both ends: after a quarter of the time about 16 percent of the way is done,
        // after half of it 50. The target is worked out anew each frame, so the blend follows a
        // moving player.
        float t = Mathf::SmoothStep(0, 1, std::min(m_transitionTimer / m_transitionDuration, 1.0f));
        position = m_transitionStart + (position - m_transitionStart) * t;
        if (m_transitionTimer > m_transitionDuration) controllerCamera.isTransitioning = false;
    } else if (m_isRecoveringFromManualControl && !Glide(position, current)) {
        // Arrived. The special speed ends with the glide, so the next one has the usual speed
        // again.
        m_isRecoveringFromManualControl = false;
        OverrideRecoverySpeed = -1;
    }

    return position;
}

// --- In the hands of a scene ---

Vector2 CameraController::ManualPosition(Vector2 current) {
    // A scene ends the blend between following and the room's lock.
    controllerCamera.isTransitioning = false;
    m_transitionStart = current;
    GetCoreOffset(GetCoreCurrentBasePosition(), true);  // keeps the lean smooth until the player has control again

    Vector2 position = OverridePosition;
    if (m_isLerpingToManualControl && !Glide(position, current)) m_isLerpingToManualControl = false;

    if (!std::isnan(position.x) && !std::isnan(position.y)) return position;
    Log::Warning("THERE'S NaNS IN THEM THAR HILLS");
    return GetCoreCurrentBasePosition();
}

// m_hands is a stack whose last entry steers. If B takes the camera from A, A's OverridePosition
// is stored in his entry and comes back when B lets go.
void CameraController::SetManualControl(const Object* holder, bool manualControl, bool shouldLerp) {
    const Object* steering = m_hands.empty() ? nullptr : m_hands.back().holder.Identity();
    if (manualControl && steering != holder) {
        if (steering) m_hands.back().place = OverridePosition;
        // A holder from further down moves to the top, so nobody is in the list twice.
        std::erase_if(m_hands, [=](const Hand& hand) { return hand.holder.Identity() == holder; });
        m_hands.push_back({holder, {}});
    } else if (!manualControl) {
        // Letting go also removes those who no longer exist, whoever asked.
        std::erase_if(m_hands, [=](const Hand& hand) { return !hand.holder || hand.holder.Identity() == holder; });
        const Object* next = m_hands.empty() ? nullptr : m_hands.back().holder.Identity();
        // Somebody else is still steering, so neither his place nor his glide may change.
        if (next == steering) return;
        if (next) OverridePosition = m_hands.back().place;
    }
    // Has to follow the change of m_hands, because SetIsLerping picks the flag by who has the
    // camera now.
    SetIsLerping(shouldLerp);
}

void CameraController::TakeFromWhoIsGone() {
    if (std::ranges::any_of(m_hands, [](const Hand& hand) { return !hand.holder; })) SetManualControl(nullptr, false);
}

void CameraController::SetIsLerping(bool value) {
    (ManualControl() ? m_isLerpingToManualControl : m_isRecoveringFromManualControl) = value;
}

void CameraController::UpdateOverridePosition(Vector3 newOverridePosition, float duration) {
    StartRoutine(MoveOverridePosition(newOverridePosition, duration));
}

Routine CameraController::MoveOverridePosition(Vector3 newOverridePosition, float duration) {
    // Read once at the start, so what others write to OverridePosition during the move is
    // overwritten.
    Vector3 start = OverridePosition;
    co_await Over(duration, [&](float part) { OverridePosition = Vector3::Lerp(start, newOverridePosition, part); });
}

void CameraController::ForceToPosition(Vector3 position) {
    // Half a pixel off the grid, where no sprite's edge falls between two pixels.
    Vector3 onGrid = OrvikUtility::QuantizeVector(Vector3(position.x, position.y, z_Offset));
    // 0.03125 is half of 0.0625, a pixel at 16 to the unit.
    transform()->SetPosition(onGrid + Vector3(0.03125f, 0.03125f));
    controllerCamera.isTransitioning = false;
    m_transitionStart = transform()->Position();
    // The new place contains no shake, so there must be nothing for the next frame to take off.
    m_shownShake = {};
}

void CameraController::ForceToPlayerPosition(PlayerController* p) { ForceToPosition(p->transform()->Position()); }
void CameraController::ForceToPlayerPosition(PlayerController* p, Vector3 prevPlayerPosition) {
    // A player moved from x = 10 to 50 takes a camera at 12 along to 52. The shake is taken off
    // first, so that it doesn't become part of the place.
    ForceToPosition(transform()->Position() - m_shownShake + p->transform()->Position() - prevPlayerPosition);
}
