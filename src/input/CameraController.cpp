/*
 * Keeps the state that steers the camera: whether it tracks the player, which objects it should
 * also mind, whether it is under manual control and how strongly the screen shake vibrates. It
 * also tells whether a point lies in the view, using stored corners. The setters here only record
 * state and don't move the camera themselves.
 */
#include "input/CameraController.h"

#include "engine/gfx/Camera.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(CameraController, OrvikBehaviour, controllerCamera, z_Offset, screenShakeDist, screenShakeCurve);
RECORD(CameraControllerControllerCamSettings, VisibleBorder, BorderBumperCurve, ToRoomLockTime, EndRoomLockTime,
       AimContribution, AimContributionTime, AimContributionFastTime, AimContributionSlowTime);
LATE_FRAME_ORDER(CameraController, LateFrameOrder::Camera);

// The leading colons are needed because inside the class the plain name means this method.
Camera* CameraController::Camera() const { return GetComponent<::Camera>(); }

// The buffer is a share of the view's size and is added on every side. A view from 0 to 20 with a
// buffer of 0.1 reaches from -2 to 22; a negative buffer shrinks it. Points exactly on the border
// count as outside.
bool CameraController::PointIsVisible(Vector2 flatPoint, float percentBuffer) const {
    Vector2 margin = (m_cachedMaxPos - m_cachedMinPos) * percentBuffer;
    Vector2 min = m_cachedMinPos - margin, max = m_cachedMaxPos + margin;
    return flatPoint.x > min.x && flatPoint.x < max.x && flatPoint.y > min.y && flatPoint.y < max.y;
}

void CameraController::StopTrackingPlayer() {
    m_isTrackingPlayer = false;
    // Set directly and not through SetIsLerping, which would set the other flag during manual
    // control.
    m_isRecoveringFromManualControl = true;
}

// An object is listed once however often it is added, so a single removal is enough to take it out
// again.
void CameraController::AddFocusPoint(GameObject* go) {
    if (std::ranges::find(m_focusObjects, go) == m_focusObjects.end()) m_focusObjects.push_back(go);
}

// Lists the body itself, so it has to be removed through the overload that takes a body.
void CameraController::AddFocusPoint(SpeculativeRigidbody* specRigidbody) {
    if (std::ranges::find(m_focusObjects, specRigidbody) == m_focusObjects.end())
        m_focusObjects.push_back(specRigidbody);
}

// Removing something that isn't listed does nothing.
void CameraController::RemoveFocusPoint(GameObject* go) { std::erase(m_focusObjects, go); }
void CameraController::RemoveFocusPoint(SpeculativeRigidbody* specRigidbody) {
    std::erase(m_focusObjects, specRigidbody);
}

void CameraController::SetManualControl(bool manualControl, bool shouldLerp) {
    // Must come before SetIsLerping, which picks its flag by the new mode.
    m_manualControl = manualControl;
    SetIsLerping(shouldLerp);
}

// Writes one of two flags: the way into manual control while it is on, the way back from it while
// it is off. The other flag keeps its value, so SetManualControl(false, true) starts the recovery
// but leaves m_isLerpingToManualControl as it was.
void CameraController::SetIsLerping(bool value) {
    (m_manualControl ? m_isLerpingToManualControl : m_isRecoveringFromManualControl) = value;
}

// Keeps the strongest vibration since the value was last marked dirty. The first call after that
// starts again from 0, and later ones can only raise it: 0.3, 0.7 and 0.5 leave 0.7. A negative
// value on the first call gives 0.
void CameraController::UpdateScreenShakeVibration(float newVibration) {
    if (m_screenShakeVibrationDirty) m_screenShakeVibration = 0;
    m_screenShakeVibrationDirty = false;
    m_screenShakeVibration = std::max(m_screenShakeVibration, newVibration);
}

Vector2 CameraController::CameraToWorld(float x, float y) { return NotBuiltYet(); }
Vector2 CameraController::GetCoreCurrentBasePosition() { return NotBuiltYet(); }
Vector2 CameraController::GetIdealCameraPosition() { return NotBuiltYet(); }
Vector2 CameraController::GetAimContribution() const { return NotBuiltYet(); }
void CameraController::ForceUpdateControllerCameraState(ControllerCameraState newState) { NotBuiltYet(); }
void CameraController::ForceToPosition(Vector3 position) { NotBuiltYet(); }
void CameraController::ForceToPlayerPosition(PlayerController* p) { NotBuiltYet(); }
void CameraController::ForceToPlayerPosition(PlayerController* p, Vector3 prevPlayerPosition) { NotBuiltYet(); }
void CameraController::UpdateOverridePosition(Vector3 newOverridePosition, float duration) { NotBuiltYet(); }
void CameraController::SetZoomScaleImmediate(float zoomScale) { NotBuiltYet(); }
void CameraController::DoScreenShake(const ScreenShakeSettings& shakesettings, std::optional<Vector2> shakeOrigin,
                                     bool isPlayerGun) {
    NotBuiltYet();
}
void CameraController::DoScreenShake(float magnitude, float shakeSpeed, float time, float falloffTime,
                                     std::optional<Vector2> shakeOrigin) {
    NotBuiltYet();
}
void CameraController::DoGunScreenShake(const ScreenShakeSettings& shakesettings, Vector2 dir,
                                        std::optional<Vector2> shakeOrigin, PlayerController* playerOwner) {
    NotBuiltYet();
}
void CameraController::DoDelayedScreenShake(const ScreenShakeSettings& s, float delay,
                                            std::optional<Vector2> shakeOrigin) {
    NotBuiltYet();
}
void CameraController::DoContinuousScreenShake(const ScreenShakeSettings& shakesettings, Component* source,
                                               bool isPlayerGun) {
    NotBuiltYet();
}
void CameraController::StopContinuousScreenShake(Component* source) { NotBuiltYet(); }
Vector3 CameraController::DoFrameScreenShake(float magnitude, float shakeSpeed, Vector2 direction,
                                             Vector3 lastShakeAmount, float elapsedTime) {
    return NotBuiltYet();
}
void CameraController::WhenCreated() { NotBuiltYet(); }
void CameraController::WhenStarted() { NotBuiltYet(); }
void CameraController::EachFrame() { NotBuiltYet(); }
void CameraController::EachFrameLate() { NotBuiltYet(); }
