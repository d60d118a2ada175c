/*
 * Asks before the save slot is changed or emptied, and goes to the title on a yes. Each question
 * hides the options menu and waits in a routine, and a no brings the menu and the row's focus
 * back. The decision is kept in SaveManager's statics until the run is torn down.
 */
#include "guikit/qvPanel.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/SaveManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

static void ShowMenu(bool isShown) { MenuPages::OptionsMenu()->MainPanel()->SetIsVisible(isShown); }

// Whoever plays with somebody leaves their room first.
static void GoToTitle() {
    if (GameNetPortal::IsMultiplayerMode())
        GameManager::LeaveToModeSelect(false, true, false);
    else
        GameManager::Instance()->LoadMainMenu(true, false);
    GameOptions::Save();
}

void OrvikOptionsMenuItem::ReturnFromQuestion() {
    ShowMenu(true);
    m_self->Focus();
}

// --- Another slot ---

void OrvikOptionsMenuItem::AskToChangeSaveSlot() {
    if (std::exchange(m_isAskingAboutSlot, true)) return;  // the row asks when it loses the focus, too
    ShowMenu(false);
    GameUIRoot::Instance()->DoAreYouSure("#AYS_CHANGESAVESLOT");
    StartRoutine(MenuPages::WaitForAreYouSure(
        GoToTitle,  // the slot changes when the run is torn down
        [this] { KeepSaveSlot(); },
        [this] {
            m_isAskingAboutSlot = false;
            SaveManager::TargetSaveSlot.reset();  // or it would change unasked with the next run
        }));
}

void OrvikOptionsMenuItem::KeepSaveSlot() {
    m_isAskingAboutSlot = false;
    m_selectedIndex = static_cast<int>(SaveManager::CurrentSaveSlot);
    HandleValueChanged();
    // Cleared only after HandleValueChanged, so that no target set during that call survives.
    SaveManager::TargetSaveSlot.reset();
    ShowMenu(true);
    auto leave = [](qvControl* control) {
        auto* row = control ? control->GetComponent<OrvikOptionsMenuItem>() : nullptr;
        if (row) row->LostFocus(control, nullptr);
        return row != nullptr;
    };
    leave(up);
    // A neighbour below that isn't an options row can't be told directly that it lost the focus,
    // so it gets the focus and gives it up again. This row takes the focus last.
    if (!leave(down) && down) {
        down->Focus();
        down->Unfocus();
    }
    m_self->Focus();
}

// --- An empty one ---

void OrvikOptionsMenuItem::AskToResetSaveSlot() {
    ShowMenu(false);
    GameUIRoot::Instance()->DoAreYouSure("#AYS_RESETSAVESLOT", false, "#AYS_RESETSAVESLOT2");
    StartRoutine(MenuPages::WaitForAreYouSure([this] { AskAgainToResetSaveSlot(); }, [this] { ReturnFromQuestion(); }));
}

void OrvikOptionsMenuItem::AskAgainToResetSaveSlot() {
    GameUIRoot::Instance()->DoAreYouSure("#AREYOUSURE");
    GameOptions::Save();
    StartRoutine(MenuPages::WaitForAreYouSure(
        [] {
            // Set before the way to the title begins, so that the request is already there when
            // the run ends.
            SaveManager::ResetSaveSlot = true;
            GoToTitle();
        },
        [this] { ReturnFromQuestion(); }));
}
