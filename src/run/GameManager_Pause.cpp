#include "core/GameObjectExtensions.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Overlays.h"
#include "core/OverridableBool.h"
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

static constexpr float PIXELATE_TIME = 0.15f;
static constexpr float DEPIXELATE_TIME = 0.075f;
static constexpr float kDepixelateDelay = 0.05f;

// --- Pausing and going on ---

// A scene that has paused the game ends its pause itself.
static void LeaveMenu(GameManager& game) {
    if (!game.IsPaused() || game.PreventPausing()) return;
    game.ForceUnpause();
}

namespace {
struct PauseOverlay : Component {
    Overlay overlay;
};
CLASS(PauseOverlay, Component);
}  // namespace

void GameManager::ChangePauseState(bool isPause) {
    m_paused = isPause;
    auto* pause = GetOrAddComponent<PauseOverlay>(gameObject());
    if (isPause)
        pause->overlay.Open(this, OverlayPlace::Menu, {.heroes = true, .thumbs = OverlayThumbs::Free},
                            [this] { LeaveMenu(*this); });
    else
        pause->overlay.Close();
    OnPauseChanged(isPause);
}

bool GamePause::HoldsTime() {
    const GameManager& game = *GameManager::Instance();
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
        needOpenTempPause = true;
    }
    StartRoutine(PixelateCR());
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
    if (m_paused && m_pauseLockedCamera) return;  // whoever dies online while his menu is open pauses twice
    CameraController* camera = MainCameraController();
    m_pauseLockedCamera = camera && !IsSelectingCharacter && !camera->ManualControl();
    if (!m_pauseLockedCamera) return;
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
    OrvikInput::FlushAll();
    for (PlayerController* player : AllPlayers())
        if (player) player->WasPausedThisFrame = true;
    if (Pixelator::HasInstance() && Pixelator::Instance()->saturation != 1)
        StartRoutine(DepixelateCR());
    else
        OrvikTime::ClearMultiplier(gameObject());
    // The hall may have been left from the menu.
    if (std::exchange(needOpenTempPause, false) && IsSelectingCharacter)
        GameWindows::Open(UIWindowId::TempPausePanel, {});
    StartRoutine(WaitToRefresh());
}

void GameManager::ForceUnpause() {
    ChangePauseState(false);
    ReleaseCamera();
    GamePause::OnHudWanted(true);
    OrvikInput::FlushAll();
    RestorePicture();
    OrvikTime::ClearMultiplier(gameObject());
}

void GameManager::LeaveMenus() { Overlays::MakeWay(); }

void GameManager::SetPreventPausing(bool value) {
    if (value == m_preventUnpausing) return;
    m_preventUnpausing = value;
    if (value || m_applicationHasFocus || m_loadingLevel || m_paused) return;
    Pause();
    GameStatsManager::Save();
}

// --- The picture fades out in a pause, and in after it ---

static void FadePicture(float saturation) {
    if (Pixelator* renderer = Pixelator::Instance()) renderer->saturation = renderer->fade = saturation;
}

static void SetEnhancementForPause(bool isPaused) {
    GameManager::Options()->OverrideMotionEnhancementModeForPause = isPaused;
    if (Pixelator* renderer = Pixelator::Instance())
        renderer->OnChangedMotionEnhancementMode(GameManager::Options()->MotionEnhancementMode());
}

Routine GameManager::PixelateCR() {
    SetEnhancementForPause(true);
    for (float elapsed = 0; elapsed < PIXELATE_TIME && m_paused;) {
        elapsed += INVARIANT_DELTA_TIME;
        if (Pixelator* renderer = Pixelator::Instance()) renderer->SetFadeColor(Color::Black());
        FadePicture(1 - std::min(elapsed / PIXELATE_TIME, 1.0f));
        co_await NextFrame();
    }
}

Routine GameManager::DepixelateCR() {
    for (float elapsed = 0; elapsed < kDepixelateDelay;) {
        elapsed += INVARIANT_DELTA_TIME;
        co_await NextFrame();
    }
    for (float elapsed = 0; elapsed < DEPIXELATE_TIME && !m_paused;) {
        elapsed += INVARIANT_DELTA_TIME;
        FadePicture(std::min(elapsed / DEPIXELATE_TIME, 1.0f));
        co_await NextFrame();
    }
    if (m_paused) co_return;  // again: time and picture belong to the new pause
    FadePicture(1);
    RestorePicture();
    OrvikTime::ClearMultiplier(gameObject());
}

// The fade may belong to somebody else by now.
void GameManager::RestorePicture() {
    SetEnhancementForPause(false);
    Pixelator* renderer = Pixelator::Instance();
    if (renderer) renderer->saturation = renderer->overrideTileScale = 1;
}

Routine GameManager::WaitToRefresh() {
    co_await Seconds(0.1f);
    RefreshAllJoysticks();
}
