/*
 * Turns presses of the pause, equipment and cancel actions into opening the pause menu or the book
 * and stepping back out of them. HandlePauseInput drops presses at moments when no pause may
 * begin, then hands at most one action per player to its handler. The handlers look at an open
 * question first, and end the pause only when nothing else is left to leave.
 * DezavazovivController::isBookClickOpen is shared between them and decides whether a closed book
 * leads to the game or to the menu. The other listeners show and hide the HUD around a pause.
 */
#include "ui/menus/PauseKeys.h"

#include "core/GameWindows.h"
#include "core/Listen.h"
#include "core/Overlays.h"
#include "core/shown/Book.h"
#include "core/shown/FloorMap.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

static GameManager& Game() { return *GameManager::Instance(); }
static GameUIRoot* Hud() { return GameUIRoot::Instance(); }

// --- What a pause shows and hides ---

LISTEN(GamePause::OnMenuWanted, [] {
    if (Hud()) Hud()->ShowPauseMenu();
});

static void HideHud(GameUIRoot& hud) {
    if (hud.levelNameUI) hud.levelNameUI->BanishLevelNameText();
    hud.ForceClearReload(-1);
    // ShowHud undoes these calls under the same names, so "gm_pause" and "pause" have to match in
    // both functions.
    hud.ToggleLowerPanels(false, false, "gm_pause");
    hud.HideCoreUI("gm_pause");
    hud.ToggleAllDefaultLabels(false, "pause");
}

static void ShowHud(GameUIRoot& hud) {
    hud.ToggleLowerPanels(true, false, "gm_pause");
    hud.ShowCoreUI("gm_pause");
    hud.HidePauseMenu();
    hud.ToggleAllDefaultLabels(true, "pause");
}

LISTEN(GamePause::OnHudWanted, [](bool isWanted) {
    if (Hud()) isWanted ? ShowHud(*Hud()) : HideHud(*Hud());
});

// --- What the players press ---

static DezavazovivController* TheBook() {
    // Null while there is no book. IsBookOpen covers that case, and code that uses the book
    // directly asks it first.
    return DezavazovivController::HasInstance() ? DezavazovivController::ForceInstance() : nullptr;
}
static bool IsBookOpen() { return TheBook() && TheBook()->IsOpen(); }

// Back to where it was opened: the game, or the menu.
static void CloseBook(bool isClickCloseButton = false) {
    TheBook()->CloseDezavazoviv(false, isClickCloseButton);
    // The flag is read and cleared in one step, so it counts for this closing only.
    if (std::exchange(DezavazovivController::isBookClickOpen, false))
        Game().Unpause();
    else
        MenuPages::ReturnToPauseMenu();
}

// Who has seen enough while it still opens needn't press again.
static FreeRoutine CloseBookOnceOpen() {
    while (IsBookOpen() && TheBook()->IsOpening()) co_await NextFrame();
    // Frames have passed since the press, so all conditions are checked again there: the book may
    // be closing by now, or the pause may be over.
    PauseKeys::CloseAmmoActionFunc(false);
}

static bool IsAsking() { return Hud() && Hud()->AreYouSurePanel && Hud()->AreYouSurePanel->IsVisible(); }

static void HandleEquipmentPress(int playerId) {
    if (!Hud() || IsAsking()) return;
    if (!Game().IsPaused()) {
        if ((Game().IsSelectingCharacter && Foyer::IsCurrentlyPlayingCharacterSelect) || IsBookOpen()) return;
        MenuPages::OpenBookOf(playerId);
    } else if (IsBookOpen() && !TheBook()->IsClosing()) {
        DezavazovivController::isBookClickOpen = true;  // the same key leads back to the game from the menu's book, too
        if (TheBook()->IsOpening())
            Game().StartRoutine(CloseBookOnceOpen());
        else
            CloseBook();
    }
}

// To leave a question means no; that about the restart has to be answered.
static bool LeavesQuestion() {
    GameUIRoot* hud = Hud();
    if (!IsAsking() && !(hud && hud->KeepMetasIsVisible)) return false;
    if (!hud->KeepMetasIsVisible) hud->SelectAreYouSureOption(false);
    // True even if the question stays open, so that the press is used up and doesn't close
    // anything behind it.
    return true;
}

static bool IsSubmenuOpen() { return Hud() && Hud()->HasOpenPauseSubmenu(); }

static void LeaveSubmenu(bool restoresMaterials) {
    FullOptionsMenuController* options = MenuPages::PauseMenu()->OptionsMenu;
    // An open key dialog or list deals with the press itself, and the page behind it must stay.
    if (options->ModalKeyBindingDialog->IsVisible() || options->HasOpenList()) return;
    if (options->IsVisible()) {
        // Changes may be waiting to be applied, so the options page closes itself and the base
        // menu isn't forced back here.
        options->CloseAndMaybeApplyChangesWithPrompt();
        return;
    }
    if (restoresMaterials) MenuPages::PauseMenu()->ForceMaterialVisibility();
    Hud()->ReturnToBasePause();
}

static void HandlePausePress(int playerId) {
    if (!Game().IsPaused()) {
        // Set before Pause(), so that whatever the pause starts can already tell who began it.
        Game().LastPausingPlayerID = playerId;
        Game().Pause();
    } else if (LeavesQuestion()) {
        return;
    } else if (IsSubmenuOpen()) {
        LeaveSubmenu(true);
    } else if (!IsBookOpen()) {
        Game().Unpause();
    } else if (TheBook()->IsOpening()) {
        Game().StartRoutine(CloseBookOnceOpen());
    } else if (!TheBook()->IsTurningPage() && !TheBook()->IsOpening() && !TheBook()->IsClosing()) {
        // While a page turns or the book closes, the press has no effect.
        CloseBook();
    }
}

static void HandleCancelPress() {
    if (LeavesQuestion()) return;
    if (IsBookOpen() && TheBook()->IsOpening()) {
        Game().StartRoutine(CloseBookOnceOpen());
    } else if (IsBookOpen() && !TheBook()->IsClosing() && !TheBook()->BookmarkHasFocus()) {
        // With the focus inside a page, cancel first steps back out of it instead of closing the
        // book.
        TheBook()->TakeFocusBack();
        Overlays::TakePresses();  // the next one closes it
    } else if (IsSubmenuOpen()) {
        LeaveSubmenu(false);
    } else if (!IsBookOpen() || TheBook()->IsClosing()) {
        // A book that is already closing doesn't hold cancel up, whereas HandlePausePress ignores
        // the press in that case.
        Game().Unpause();
    } else if (!TheBook()->IsTurningPage()) {
        CloseBook();
    }
}

void PauseKeys::CloseAmmoActionFunc(bool isClickCloseButton) {
    // A request at the wrong moment is dropped, not kept for later.
    if (!Game().IsPaused() || !IsBookOpen() || TheBook()->IsClosing() || TheBook()->HandlingQueuedUnlocks ||
        TheBook()->IsTurningPage())
        return;
    CloseBook(isClickCloseButton);
}

ANSWER(Book::Close, [] {
    if (GameManager::HasInstance()) PauseKeys::CloseAmmoActionFunc(false);
});

static void HandlePauseInput() {
    GameManager& game = Game();
    const bool boxesWithFingers = GameWindows::IsOpen(UIWindowId::MouseFight) && AimDevice::UsesFingers();
    if (boxesWithFingers || !Overlays::Hears(OverlayPlace::Menu)) return;
    // An empty list of players passes only while a character is being chosen. The call to front()
    // below relies on that.
    if ((game.AllPlayers().empty() && !game.IsSelectingCharacter) || !game.Dungeon() || !GamePause::MayBegin()) return;
    // At the main menu no pause can begin, but one that is already running can still be ended.
    if ((Foyer::DoMainMenu() && game.IsFoyer() && !game.IsPaused()) || !OrvikInput::HasInstanceForPlayer(0)) return;

    // Returns whether a press was used, so the second player is heard only if the first one did
    // nothing in this frame.
    auto handlePresses = [&game](int playerId) {
        const OrvikInput* input = OrvikInput::GetInstanceForPlayer(playerId);
        TombrelActions* actions = input ? input->ActiveActions() : nullptr;
        if (!actions) return false;

        bool isPausePressed =
            actions->PauseAction.WasPressed() && !(FloorMap::HasInstance() && FloorMap::Instance()->HeldOpen);
        // Only one action counts per frame. A button that means both pause and cancel is treated
        // as pause, since cancel is tested last.
        if (actions->EquipmentMenuAction.WasPressed())
            HandleEquipmentPress(playerId);
        else if (isPausePressed)
            HandlePausePress(playerId);
        else if (game.IsPaused() && actions->CancelAction.WasPressed())
            HandleCancelPress();
        else
            return false;
        return true;
    };
    if (game.IsSelectingCharacter)
        handlePresses(0);
    else if (!handlePresses(game.AllPlayers().front()->PlayerIDX) && GameManager::IsLocalCoop() &&
             game.SecondaryPlayer())
        handlePresses(game.SecondaryPlayer()->PlayerIDX);
}

LISTEN(GamePause::OnPresses, HandlePauseInput);
