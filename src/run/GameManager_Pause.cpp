#include "core/GameObjectExtensions.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Overlays.h"
#include "core/OverridableBool.h"
#include "core/shown/FloorMap.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

ANSWER(Overlays::IsTimeShared, GameNetPortal::IsMultiplayerMode);

static constexpr float PIXELATE_TIME = 0.15f;
static constexpr float DEPIXELATE_TIME = 0.075f;
static constexpr float kDepixelateDelay = 0.05f;

// Scenes for tests may do without the HUD, the renderer and the online layer.
static GameUIRoot* Hud() { return GameUIRoot::Instance(); }

// --- Pausing and going on ---

// A scene that has paused the game ends its pause itself.
static void LeaveMenu(GameManager& game) {
    if (!game.IsPaused() || game.PreventPausing()) return;
    DezavazovivController::isBookClickOpen = false;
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
    return !game.IsLoadingLevel() && !game.PreventPausing() && !DezavazovivController::ShowsEndOfRun();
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
    if (Hud()) Hud()->ShowPauseMenu();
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
    if (GameUIRoot* hud = Hud()) {
        if (hud->levelNameUI) hud->levelNameUI->BanishLevelNameText();
        hud->ForceClearReload(-1);
        hud->ToggleLowerPanels(false, false, "gm_pause");
        hud->HideCoreUI("gm_pause");
        hud->ToggleAllDefaultLabels(false, "pause");
    }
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
    ShowHudAfterPause();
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
    ShowHudAfterPause();
    OrvikInput::FlushAll();
    RestorePicture();
    OrvikTime::ClearMultiplier(gameObject());
}

void GameManager::LeaveMenus() { Overlays::MakeWay(); }

void GameManager::ShowHudAfterPause() {
    GameUIRoot* hud = Hud();
    if (!hud) return;
    hud->ToggleLowerPanels(true, false, "gm_pause");
    hud->ShowCoreUI("gm_pause");
    hud->HidePauseMenu();
    hud->ToggleAllDefaultLabels(true, "pause");
}

void GameManager::SetPreventPausing(bool value) {
    if (value == m_preventUnpausing) return;
    m_preventUnpausing = value;
    if (value || m_applicationHasFocus || m_loadingLevel || m_paused) return;
    Pause();
    GameStatsManager::Save();
}

void GameManager::ReturnToBasePauseState() { Hud()->ReturnToBasePause(); }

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

// --- What the players press ---

void GameManager::HandlePauseInput() {
    GamePause::FollowScenes();
    if (GameWindows::IsOpen(UIWindowId::MouseFight) || !Overlays::Hears(OverlayPlace::Menu)) return;
    if ((AllPlayers().empty() && !IsSelectingCharacter) || !m_dungeon || !GamePause::MayBegin()) return;
    if ((Foyer::DoMainMenu() && m_isFoyer && !m_paused) || !OrvikInput::HasInstanceForPlayer(0)) return;

    auto handlePresses = [this](int playerId) {
        const OrvikInput* input = OrvikInput::GetInstanceForPlayer(playerId);
        TombrelActions* actions = input ? input->ActiveActions() : nullptr;
        if (!actions) return false;

        bool isPausePressed =
            actions->PauseAction.WasPressed() && !(FloorMap::HasInstance() && FloorMap::Instance()->HeldOpen);
        if (actions->EquipmentMenuAction.WasPressed())
            HandleEquipmentPress(playerId);
        else if (isPausePressed)
            HandlePausePress(playerId);
        else if (m_paused && actions->CancelAction.WasPressed())
            HandleCancelPress();
        else
            return false;
        return true;
    };
    if (IsSelectingCharacter)
        handlePresses(0);
    else if (!handlePresses(AllPlayers().front()->PlayerIDX) && IsLocalCoop() && SecondaryPlayer())
        handlePresses(SecondaryPlayer()->PlayerIDX);
}

static DezavazovivController* Book() {
    return DezavazovivController::HasInstance() ? DezavazovivController::ForceInstance() : nullptr;
}
static bool IsBookOpen() { return Book() && Book()->IsOpen(); }

static PauseMenuController* PauseMenu() { return Hud()->PauseMenuPanel->GetComponent<PauseMenuController>(); }

// Back to where it was opened: the game, or the menu.
void GameManager::CloseBook(bool isClickCloseButton) {
    Book()->CloseDezavazoviv(false, isClickCloseButton);
    if (std::exchange(DezavazovivController::isBookClickOpen, false))
        Unpause();
    else
        MenuPages::ReturnToPauseMenu();
}

// Who has seen enough while it still opens needn't press again.
static FreeRoutine CloseBookOnceOpen() {
    while (IsBookOpen() && Book()->IsOpening()) co_await NextFrame();
    GameManager::CloseDezavazovivUI();
}

static bool IsAsking() { return Hud() && Hud()->AreYouSurePanel && Hud()->AreYouSurePanel->IsVisible(); }

void GameManager::HandleEquipmentPress(int playerId) {
    if (!Hud() || IsAsking()) return;
    if (!m_paused) {
        if ((IsSelectingCharacter && Foyer::IsCurrentlyPlayingCharacterSelect) || IsBookOpen()) return;
        LastPausingPlayerID = playerId;
        MenuPages::OpenBook();
    } else if (IsBookOpen() && !Book()->IsClosing()) {
        DezavazovivController::isBookClickOpen = true;  // the same key leads back to the game from the menu's book, too
        if (Book()->IsOpening())
            StartRoutine(CloseBookOnceOpen());
        else
            CloseBook();
    }
}

// To leave a question means no; that about the restart has to be answered.
static bool LeavesQuestion() {
    GameUIRoot* hud = Hud();
    if (!IsAsking() && !(hud && hud->KeepMetasIsVisible)) return false;
    if (!hud->KeepMetasIsVisible) hud->SelectAreYouSureOption(false);
    return true;
}

static bool IsSubmenuOpen() { return Hud() && Hud()->HasOpenPauseSubmenu(); }

void GameManager::HandlePausePress(int playerId) {
    if (!m_paused) {
        LastPausingPlayerID = playerId;
        Pause();
    } else if (LeavesQuestion()) {
        return;
    } else if (IsSubmenuOpen()) {
        LeaveSubmenu(true);
    } else if (!IsBookOpen()) {
        Unpause();
    } else if (Book()->IsOpening()) {
        StartRoutine(CloseBookOnceOpen());
    } else if (!Book()->IsTurningPage() && !Book()->IsOpening() && !Book()->IsClosing()) {
        CloseBook();
    }
}

void GameManager::HandleCancelPress() {
    if (LeavesQuestion()) return;
    if (IsBookOpen() && Book()->IsOpening()) {
        StartRoutine(CloseBookOnceOpen());
    } else if (IsBookOpen() && !Book()->IsClosing() && !Book()->BookmarkHasFocus()) {
        Book()->TakeFocusBack();
        Overlays::TakePresses();  // the next one closes it
    } else if (IsSubmenuOpen()) {
        LeaveSubmenu(false);
    } else if (!IsBookOpen() || Book()->IsClosing()) {
        Unpause();
    } else if (!Book()->IsTurningPage()) {
        CloseBook();
    }
}

void GameManager::LeaveSubmenu(bool restoresMaterials) {
    FullOptionsMenuController* options = PauseMenu()->OptionsMenu;
    if (options->ModalKeyBindingDialog->IsVisible() || options->HasOpenList()) return;
    if (options->IsVisible()) {
        options->CloseAndMaybeApplyChangesWithPrompt();
        return;
    }
    if (restoresMaterials) PauseMenu()->ForceMaterialVisibility();
    ReturnToBasePauseState();
}

void GameManager::CloseAmmoActionFunc(bool isClickCloseButton) {
    if (!m_paused || !IsBookOpen() || Book()->IsClosing() || Book()->HandlingQueuedUnlocks || Book()->IsTurningPage())
        return;
    CloseBook(isClickCloseButton);
}

void GameManager::CloseDezavazovivUI() {
    if (HasInstance()) Instance()->CloseAmmoActionFunc(false);
}
