/*
 * Stops the game for a menu or a scene and lets it go on. Pause asks GamePause::MayBegin, then
 * uses PauseRaw, which stops time offline, holds the camera and opens the PauseOverlay; only a
 * menu then darkens the picture. Unpause gives control back at once but leaves time to the overlay
 * until the picture is clear, while ForceUnpause ends everything in one step. Scenes keep the menu
 * away through Forbid and Allow.
 */
#include "core/GameObjectExtensions.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Overlays.h"
#include "core/OverridableBool.h"
#include "core/PictureShade.h"
#include "core/shown/Book.h"
#include "core/shown/FloorMap.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

ANSWER(Overlays::IsTimeShared, GameNetPortal::IsMultiplayerMode);

static void SetEnhancementForPause(bool isPaused) {
    GameManager::Options()->OverrideMotionEnhancementModeForPause = isPaused;
    if (Pixelator* renderer = Pixelator::Instance())
        renderer->OnChangedMotionEnhancementMode(GameManager::Options()->MotionEnhancementMode());
}

// --- Pausing and going on ---

namespace {
// The pause above the game. The dark picture belongs to the menu: it comes and goes with it, whoever closes it.
class PauseOverlay : public Component {
public:
    void Begin() {
        m_isMenu = false;  // until it says so
        // Whoever closes the overlay from outside ends a menu's pause with it, so the game can't
        // stay stopped without a menu.
        m_overlay.Open(this, OverlayPlace::Menu, {.heroes = true, .thumbs = OverlayThumbs::Free}, [this] {
            if (m_isMenu) GameManager::Instance()->ForceUnpause();  // a scene ends its pause itself
        });
    }
    void End() {
        // Cleared before closing, or the callback above would call ForceUnpause, which comes back
        // here through ChangePauseState.
        m_isMenu = false;
        m_overlay.Close();
    }
    void BecomeMenu() { m_isMenu = true; }
    bool IsDark() const { return m_darkness > 0; }
    void ShowPicture() { SetDarkness(0); }
    void EachFrame() override {
        // kMost is 1 + 0.05 / 0.075, about 1.67. On the way out the first 0.05 seconds bring it
        // down to 1, which still looks fully dark, and another 0.075 seconds to 0: 0.125 seconds
        // in all.
        constexpr float kIn = 0.15f, kOut = 0.075f, kBeforeOut = 0.05f, kMost = 1 + kBeforeOut / kOut;
        // Must not depend on the time scale: the pause sets that to 0, and the fade would never
        // move.
        const float time = GameManager::INVARIANT_DELTA_TIME;
        if (m_isMenu) return SetDarkness(m_darkness + time / kIn >= 1 ? kMost : m_darkness + time / kIn);
        if (!IsDark()) return;
        SetDarkness(std::max(0.0f, m_darkness - time / kOut));
        // Time goes on with the picture, unless a scene has stopped it meanwhile.
        GameManager* game = GameManager::Instance();
        // The other half of Unpause, which leaves time stopped while it is dark. It is reached
        // only in the frame when the darkness comes to 0, as clear frames return above.
        if (!IsDark() && !game->IsPaused()) OrvikTime::ClearMultiplier(game->gameObject());
    }

private:
    void SetDarkness(float darkness) {
        const bool wasDark = IsDark();
        m_darkness = darkness;
        const float seen = std::min(darkness, 1.0f);
        PictureShade::Hold(this, {.darkness = seen, .greyness = seen});
        // Told only when dark turns to clear or back, not in each frame of the fade.
        if (IsDark() != wasDark) SetEnhancementForPause(IsDark());
    }

    Overlay m_overlay;
    bool m_isMenu = false;
    float m_darkness = 0;  // above 1 it is still dark for a moment
};
CLASS(PauseOverlay, Component);
}  // namespace

static PauseOverlay& OverlayOf(const GameManager& game) { return *GetOrAddComponent<PauseOverlay>(game.gameObject()); }

void GameManager::ChangePauseState(bool isPause) {
    // Set first, so that the overlay and the listeners of OnPauseChanged already find the new
    // state.
    m_paused = isPause;
    isPause ? OverlayOf(*this).Begin() : OverlayOf(*this).End();
    OnPauseChanged(isPause);
}

bool GamePause::HoldsTime() {
    const GameManager& game = *GameManager::Instance();
    // The frame of unpausing still counts as held. Online it is never held, as time goes on for
    // the other player.
    return (game.IsPaused() || game.UnpausedThisFrame()) && !GameNetPortal::IsMultiplayerMode();
}

bool GamePause::MayBegin() {
    const GameManager& game = *GameManager::Instance();
    return !game.IsLoadingLevel() && !game.PreventPausing() && !Book::ShowsEndOfRun();
}

static OverridableBool s_scenes{false};

void GamePause::FollowScenes() { GameManager::Instance()->SetPreventPausing(s_scenes.Value()); }
void GamePause::Forbid(const Object* scene) {
    s_scenes.Hold(scene);
    FollowScenes();
}
void GamePause::Allow(const Object* scene) {
    // Lets go of this scene's hold only. Whether pausing is possible again depends on the value
    // that remains.
    s_scenes.LetGo(scene);
    FollowScenes();
}

void GameManager::Pause() {
    if (!GamePause::MayBegin()) return;
    if (FloorMap::IsOpen()) FloorMap::Instance()->ToggleMinimap(false, false);
    GamePause::OnMenuWanted();
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->MoveSessionStatsToSavedSessionStats();
    PauseRaw();
    if (GameWindows::IsOpen(UIWindowId::TempPausePanel)) {
        GameWindows::Close(UIWindowId::TempPausePanel);
        // Remembered for Unpause, which opens the panel again if a character is still being
        // selected. ForceUnpause forgets it.
        needOpenTempPause = true;
    }
    // Has to follow PauseRaw, because Begin resets the overlay to a pause without a menu.
    OverlayOf(*this).BecomeMenu();
}

void GameManager::PauseRaw(bool preventUnpausing) {
    if (preventUnpausing) LeaveMenus();  // a scene begins
    GamePause::OnHudWanted(false);
    if (!GameNetPortal::IsMultiplayerMode()) OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());
    HoldCamera();
    if (preventUnpausing) GamePause::Forbid(this);
    ChangePauseState(true);
}

// Scenes that have the camera in their hands keep it.
void GameManager::HoldCamera() {
    // The second time the camera is already under manual control through this pause. Asking again
    // would take it for a scene's and forget that it was locked here.
    if (m_paused && m_pauseLockedCamera) return;  // whoever dies online while his menu is open pauses twice
    CameraController* camera = MainCameraController();
    m_pauseLockedCamera = camera && !IsSelectingCharacter && !camera->ManualControl();
    if (!m_pauseLockedCamera) return;
    // Set before control is taken, so that the camera stays where it is and doesn't jump to an
    // older position.
    camera->OverridePosition = camera->transform()->Position();
    camera->SetManualControl(this, true, false);
}

void GameManager::ReleaseCamera() {
    CameraController* camera = MainCameraController();
    m_pauseLockedCamera = false;
    if (camera) camera->SetManualControl(this, false);
}

void GameManager::Unpause() {
    ChangePauseState(false);
    m_unpausedThisFrame = true;
    ReleaseCamera();
    GamePause::OnHudWanted(true);
    // Drops the input that closed the menu, so the game doesn't take it as a move of its own.
    OrvikInput::FlushAll();
    for (PlayerController* player : AllPlayers())
        if (player) player->WasPausedThisFrame = true;
    // With the picture already clear, EachFrame would never release time, so it is done here.
    if (!OverlayOf(*this).IsDark()) OrvikTime::ClearMultiplier(gameObject());
    // The hall may have been left from the menu.
    if (std::exchange(needOpenTempPause, false) && IsSelectingCharacter)
        GameWindows::Open(UIWindowId::TempPausePanel, {});
    StartRoutine(WaitToRefresh());
}

void GameManager::ForceUnpause() {
    needOpenTempPause = false;
    ChangePauseState(false);
    ReleaseCamera();
    GamePause::OnHudWanted(true);
    OrvikInput::FlushAll();
    // Sets the darkness to 0 without a fade, so EachFrame has nothing left to finish and time is
    // released below.
    OverlayOf(*this).ShowPicture();
    if (Pixelator* renderer = Pixelator::Instance()) renderer->saturation = 1;  // grey from a death
    OrvikTime::ClearMultiplier(gameObject());
}

void GameManager::LeaveMenus() { Overlays::MakeWay(); }

void GameManager::SetPreventPausing(bool value) {
    if (value == m_preventUnpausing) return;
    m_preventUnpausing = value;
    // Only the end of a ban goes further. If the application is out of focus by then, offline and
    // neither loading nor paused, the menu opens now.
    if (value || m_applicationHasFocus || m_loadingLevel || m_paused || GameNetPortal::IsMultiplayerMode()) return;
    Pause();
    GameStatsManager::Save();
}

Routine GameManager::WaitToRefresh() {
    co_await Seconds(0.1f);
    RefreshAllJoysticks();
}
