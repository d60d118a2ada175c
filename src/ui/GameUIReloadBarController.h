#pragma once
#include "core/OrvikBehaviour.h"
#include "core/OverridableBool.h"

class Camera;
class Gun;
class PlayerController;
class RunningRoutine;
class qvFollowObject;
class qvPanel;
class qvProgressBar;
class qvSlider;
class qvSprite;

// Over a player: how far the gun is reloaded, with a short time in which another press finishes at once, or how far it
// is charged; and how far fire, poison, curse or drain have come.
class GameUIReloadBarController : public OrvikBehaviour {
public:
    Ref<qvSprite> activeReloadSprite;
    Ref<qvSlider> progressSlider;
    Ref<qvSprite> celebrationSprite;
    int startValue = 0;
    int endValue = 0;
    int lieFactor = 3;  // the width of the time for a press, in values of the slider
    Ref<qvFollowObject> follower;
    float initialDelay = 0.1f;
    float finalDelay = 0.25f;
    Ref<qvProgressBar> statusBarDrain;
    Ref<qvProgressBar> statusBarPoison;
    Ref<qvProgressBar> statusBarFire;
    Ref<qvProgressBar> statusBarCurse;
    Ref<qvPanel> StatusBarPanel;
    bool m_reloadIsActive = false;  // a press may still help

    void TriggerReload(PlayerController* attachParent, Vector3 offset, float duration, float activeReloadStartPercent,
                       int pixelWidth);
    bool AttemptActiveReload();
    // Too early for a press to count.
    bool IsActiveReloadGracePeriod() const;
    void CancelReload();
    bool ReloadIsActive() const { return m_reloadIsActive; }
    // True hides it for the reason.
    void SetInvisibility(bool visible, const std::string& reason);
    void UpdateStatusBars(PlayerController* player);
    bool AnyStatusBarVisible() const;
    // Through the first camera's picture into the other one's world.
    static Vector3 ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera);
    void OnMainCameraFinishedFrame();

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void AttachTo(PlayerController* player, Vector3 offset);
    Routine HandlePlayerReloadBar(float duration);
    void ShowCharge(const Gun* gun);

    int m_activeReloadStartValue = 0;
    int m_activeReloadEndValue = 0;
    bool m_isReloading = false;  // or has just done so
    Ref<RunningRoutine> m_reloading;
    bool m_showsCharge = false;
    float m_tooEarlyFor = 0;  // from now on, for whoever let go
    OverridableBool m_isInvisible{false};
    Ref<PlayerController> m_attachPlayer;
    Vector3 m_worldOffset;  // from the middle of his sprite
};
