/*
 * Opens and closes the pause menu over the HUD, and tells whether the menu or one of its submenus
 * is on screen. Opening clears the HUD, shows the panel and makes it modal, then swaps the windows
 * through ShowWindowsOfGame and opens m_menuOverlay. Closing walks back through focus, options,
 * modal stack, held sound, windows and overlay. ApplyCamera has to follow each change of the
 * overlay.
 */
#include "core/UIWindowId.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"
#include "ui/UINotificationController.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/PauseMenuController.h"
#include "ui/menus/PreOptionsMenuController.h"

PauseMenuController* GameUIRoot::PauseMenu() const {
    return PauseMenuPanel ? PauseMenuPanel->GetComponent<PauseMenuController>() : nullptr;
}

// The game's windows and SetselectBtnPanel trade places, so the flag is inverted for the latter.
// In a solo battle Main is left as it was.
void GameUIRoot::ShowWindowsOfGame(bool isShown) {
    ShowWindow(UIWindowId::SetselectBtnPanel, !isShown);
    const bool isHub = GameManager::Instance()->IsFoyer();
    ShowWindow(isHub ? UIWindowId::Lobby : UIWindowId::Battle, isShown);
    if (isHub || GameNetPortal::IsMultiplayerMode()) ShowWindow(UIWindowId::Main, isShown);
}

void GameUIRoot::ShowPauseMenu() {
    Audio::Post("Play_UI_menu_pause_01", gameObject());
    HeldSound::Begin(this, "State_Pause_on");
    ToggleLowerPanels(false, false, "gm_pause");
    HideCoreUI("gm_pause");
    levelNameUI->BanishLevelNameText();
    notificationController->ForceHide();
    // -1 matches every slot, so the bars and reload prompts of both players go.
    ForceClearReload(-1);

    PauseMenuPanel->SetIsVisible(true);
    PauseMenuPanel->SetIsInteractive(true);
    PauseMenuPanel->Enable();
    PauseMenuController* menu = PauseMenu();
    menu->SetDefaultFocus();
    menu->ShowOpen();
    menu->SetDefaultFocus();
    // Showing the menu again while it is open must not stack its panel twice.
    if (!qvGUIManager::ModalStackContainsControl(PauseMenuPanel)) qvGUIManager::PushModal(PauseMenuPanel);
    ShowWindowsOfGame(false);
    m_menuOverlay.Open(this, OverlayPlace::Menu);
    ApplyCamera();
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::OpenSetting);
}

void GameUIRoot::HidePauseMenu() {
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::None);
    // Read before the menu is touched, since it picks the way of closing below.
    const bool wasVisible = PauseMenuPanel->IsVisible();
    PauseMenuController* menu = PauseMenu();
    if (wasVisible) {
        menu->ShwoopClosed();
    } else {
        menu->ToggleVisibility(false);
        menu->MoveMetaCurrencyPanel();
    }
    PauseMenuPanel->SetIsInteractive(false);
    // Else its buttons can still be pressed while it closes.
    if (qvGUIManager::ContainsFocus(PauseMenuPanel)) qvGUIManager::SetFocus(nullptr);
    if (FullOptionsMenuController* options = menu->OptionsMenu) {
        if (options->IsVisible()) GameOptions::Save();  // taken away by the game: what was changed holds
        // HasOpenPauseSubmenu looks at both of these, so left visible they would keep the pause
        // counted as open.
        options->SetIsVisible(false);
        options->PreOptionsMenu->SetIsVisible(false);
    }
    if (qvGUIManager::ModalStackContainsControl(PauseMenuPanel)) qvGUIManager::PopModalToControl(PauseMenuPanel, true);
    if (DezavazovivController::HasInstance() && DezavazovivController::ForceInstance()->IsOpen())
        DezavazovivController::ForceInstance()->CloseDezavazoviv(false, false);
    Audio::Post("Play_UI_menu_cancel_01", gameObject());
    Audio::Post("Play_UI_menu_unpause_01", gameObject());
    HeldSound::End(this, "State_Pause_on", "State_Pause_off");
    ShowWindowsOfGame(true);
    // A repeated call ends here: with no open overlay there is nothing to close, and the camera
    // stays as it is.
    if (!m_menuOverlay.IsOpen()) return;
    m_menuOverlay.Close();
    ApplyCamera();
}

void GameUIRoot::ReturnToBasePause() { PauseMenu()->RevertToBaseState(); }

// Without a panel the text is dropped, not kept for later.
void GameUIRoot::ShowNoticeInMenu(const std::string& text) {
    if (PauseMenuPanel) PauseMenu()->ShowNotice(text);
}

// A submenu counts even while the base panel itself is hidden.
bool GameUIRoot::IsPausePanelOpened() {
    return (PauseMenuPanel && PauseMenuPanel->IsVisible()) || HasOpenPauseSubmenu();
}

bool GameUIRoot::HasOpenPauseSubmenu() {
    const PauseMenuController* menu = PauseMenu();
    if (!menu) return false;
    if (!menu->AdditionalMenuElementsToClear.empty()) return true;
    const FullOptionsMenuController* options = menu->OptionsMenu;
    return options && (options->IsVisible() || options->PreOptionsMenu->IsVisible() ||
                       options->ModalKeyBindingDialog->IsVisible());
}
