#pragma once
#include "core/HeldValue.h"
#include "core/OrvikBehaviour.h"
#include "core/OverridableBool.h"
#include "engine/math/AnimationCurve.h"

class Camera;
class PlayerController;
struct Rect;
struct ScreenShakeSettings;

// Free, or held inside the room while that is sealed.
enum class CameraControllerControllerCameraState : int { FollowPlayer = 0, RoomLock = 1, Off = 2 };

// How the camera follows the player, and how it changes between the two states.
struct CameraControllerControllerCamSettings {
    using ControllerCameraState = CameraControllerControllerCameraState;

    float VisibleBorder = 4;  // how far the view reaches beyond a room
    AnimationCurve BorderBumperCurve;
    float ToRoomLockTime = 1;
    float EndRoomLockTime = 2;
    float AimContribution = 5;  // how far it looks ahead
    float AimContributionTime = 0.5f;
    float AimContributionFastTime = 0.25f;
    float AimContributionSlowTime = 1;

    ControllerCameraState state = ControllerCameraState::FollowPlayer;
    bool isTransitioning = false;
};

// Places the main camera once a frame, after everything else has moved: it follows the player, leans towards the aim
// and stays within a sealed room, or goes where a scene wants it. Its shakes and its zoom are here as well. It is
// reached through GameManager; distances are units, times seconds.
class CameraController : public OrvikBehaviour {
public:
    using ControllerCameraState = CameraControllerControllerCameraState;
    using ControllerCamSettings = CameraControllerControllerCamSettings;

    ControllerCamSettings controllerCamera;
    float z_Offset = -10;
    // Shakes with an origin lose strength over this distance from the middle of the screen, along the curve.
    float screenShakeDist = 0;
    AnimationCurve screenShakeCurve;

    ::Camera* Camera() const;
    static constexpr Vector3 PLATFORM_CAMERA_OFFSET{0, 0, 0};
    // After each frame's placement.
    Event<void()> OnFinishedFrame;

    // --- What it shows ---

    // The visible part of the world, as of this frame.
    Vector2 MinVisiblePoint() const { return m_cachedMinPos; }
    Vector2 MaxVisiblePoint() const { return m_cachedMaxPos; }
    bool PointIsVisible(Vector2 flatPoint) const { return PointIsVisible(flatPoint, 0); }
    // With a margin on every side, as a share of the view.
    bool PointIsVisible(Vector2 flatPoint, float percentBuffer) const;
    // From shares of the screen, 0 to 1, to the world.
    static Vector2 CameraToWorld(float x, float y);
    static Vector2 CameraToWorld(Vector2 point) { return CameraToWorld(point.x, point.y); }

    // --- Following ---

    void ClearPlayerCache() { m_player = nullptr; }
    // The camera looks at the middle between the player and these.
    void AddFocusPoint(GameObject* go);
    void AddFocusPoint(SpeculativeRigidbody* specRigidbody);
    void RemoveFocusPoint(GameObject* go);
    void RemoveFocusPoint(SpeculativeRigidbody* specRigidbody);

    OverridableBool PreventAimLook{false};
    OverridableBool PreventZoveDoduAimOffset{false};  // it doesn't look upwards
    bool LockX = false, LockY = false;

    // What it looks at, without and with the lean and the room's bounds.
    Vector2 GetCoreCurrentBasePosition();
    Vector2 GetIdealCameraPosition();
    Vector2 GetAimContribution() const;
    // Holds the state for six seconds.
    void ForceUpdateControllerCameraState(ControllerCameraState newState);

    // At once.
    void ForceToPosition(Vector3 position);
    void ForceToPlayerPosition(PlayerController* p);
    // Keeps its place relative to a player who was moved.
    void ForceToPlayerPosition(PlayerController* p, Vector3 prevPlayerPosition);

    // --- In the hands of scenes ---

    // A scene has it until it lets go or is gone. Of several the last one steers, and after him the one before, from
    // where he left it. With shouldLerp it glides to OverridePosition, or back to the player.
    void SetManualControl(const Object* holder, bool manualControl, bool shouldLerp = true);
    bool ManualControl() const { return !m_hands.empty(); }
    Vector3 OverridePosition;  // of whoever steers
    void UpdateOverridePosition(Vector3 newOverridePosition, float duration);
    float OverrideRecoverySpeed = -1;  // of the glide; 0 or less for the usual one
    bool IsLerping() const { return ManualControl() ? m_isLerpingToManualControl : m_isRecoveringFromManualControl; }
    void SetIsLerping(bool value);

    // --- Zoom ---

    // For as long as somebody needs it, and at most as long as he exists. 1 lets go; of several, the last one counts.
    void HoldZoom(const Object* holder, float zoomScale);
    float OverrideZoomScale() const { return m_zooms.Or(1); }  // where it moves to
    float CurrentZoomScale = 1;
    void SetZoomScaleImmediate();  // it is there at once
    bool IsCurrentlyZoomIntermediate() const { return OverrideZoomScale() != CurrentZoomScale; }

    // --- Shakes; all that run add up ---

    // Without an origin the distance doesn't matter.
    void DoScreenShake(const ScreenShakeSettings& shakesettings, std::optional<Vector2> shakeOrigin,
                       bool isPlayerGun = false);
    void DoScreenShake(float magnitude, float shakeSpeed, float time, float falloffTime,
                       std::optional<Vector2> shakeOrigin);
    void DoGunScreenShake(const ScreenShakeSettings& shakesettings, Vector2 dir,
                          std::optional<Vector2> shakeOrigin = {}, PlayerController* playerOwner = nullptr);
    void DoDelayedScreenShake(const ScreenShakeSettings& s, float delay, std::optional<Vector2> shakeOrigin);
    // Until its source stops it. Each source has one.
    void DoContinuousScreenShake(const ScreenShakeSettings& shakesettings, Component* source, bool isPlayerGun = false);
    void StopContinuousScreenShake(Component* source);
    // One frame of a shake whose clock the caller keeps. Takes back the last frame's offset and returns the new one.
    Vector3 DoFrameScreenShake(float magnitude, float shakeSpeed, Vector2 direction, Vector3 lastShakeAmount,
                               float elapsedTime);
    void ClearFrameScreenShake(Vector3 lastShakeAmount) { m_screenShakeAmount -= lastShakeAmount; }

    Vector3 ScreenShakeVector() const { return m_screenShakeAmount; }
    float CurrentStickyFriction = 1;  // the speed of the shakes' clocks
    // The strongest shake of the frame, for the pads; whoever has read it marks it so.
    float ScreenShakeVibration() const { return m_screenShakeVibration; }
    void UpdateScreenShakeVibration(float newVibration);
    void MarkScreenShakeVibrationDirty() { m_screenShakeVibrationDirty = true; }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;

private:
    struct Shake;

    // Where the follow state looks, and the lean that belongs to it.
    Vector2 GetPlayerPosition(PlayerController* player) const;
    Vector2 GetCoreOffset(Vector2 basePosition, bool isUpdate);
    Vector2 AimTarget() const;
    Vector2 GetBoundedCameraPositionInRect(const Rect& room, Vector2 focalPos, Vector2& aimOffset) const;

    void UpdateZoom();
    void TakeFromWhoIsGone();
    void SetMacroPixels();
    Vector2 FollowPosition(Vector2 current);
    Vector2 ManualPosition(Vector2 current);
    Vector2 ShakeToShow() const;
    void UpdateRoomLock(Vector2 current);
    // Towards the target at the speed of recovery; false when it has arrived.
    bool Glide(Vector2& position, Vector2 current);
    void CacheVisibleArea();

    Routine MoveOverridePosition(Vector3 newOverridePosition, float duration);
    Routine RunShake(Shake shake);
    Routine RunContinuousShake(Shake shake);
    Routine DelayShake(ScreenShakeSettings shakesettings, float delay, std::optional<Vector2> shakeOrigin);
    float ReducedMagnitude(float magnitude, bool isPlayerGun) const;
    void ReplaceShake(Vector3& last, Vector2 offset);

    struct ContinuousShake {
        Ref<Component> source;
        Routine routine;
    };

    HeldValue<float> m_zooms;
    Ref<PlayerController> m_player;
    // Where somebody had it when the next one took it.
    struct Hand {
        Ref<const Object> holder;
        Vector3 place;
    };
    std::vector<Hand> m_hands;
    bool m_isLerpingToManualControl = false;
    bool m_isRecoveringFromManualControl = false;
    std::vector<Ref<Object>> m_focusObjects;
    Vector2 m_lastAimOffset, m_aimOffsetVelocity;

    // Of the change between following and the room's lock.
    float m_transitionTimer = 0, m_transitionDuration = 0;
    Vector2 m_transitionStart;
    float m_forceTimer = 0;

    Vector2 m_cachedMinPos, m_cachedMaxPos;
    static inline Vector2 s_cachedCameraMin, s_cachedCameraMax;

    std::vector<ContinuousShake> m_continuousShakes;
    bool m_terminateNextContinuousScreenShake = false;
    Vector3 m_screenShakeAmount;
    Vector2 m_shownShake;  // what the camera's place has of them
    float m_screenShakeVibration = 0;
    bool m_screenShakeVibrationDirty = false;
};
