/*
 * Closes the options menu, keeping or undoing what was changed, and resets settings to their
 * defaults. Changes are made to the live options, while m_cloneOptions holds the state to go back
 * to. Closing compares the two, asks if they differ, and then either drops the clone and saves or
 * copies it back first. Both ways end in UpAllLevels. A question hides the window, so its answers
 * either leave the menu or bring the window back.
 */
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/OrvikInput.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/SaveManager.h"
#include "run/WindowOptions.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PreOptionsMenuController.h"

// While the key dialog is open this closes just the dialog, and the menu stays.
void FullOptionsMenuController::UpAllLevels() {
    CtrlwiseInputAdapter::CurrentlyUsingAllDevices = false;
    if (ModalKeyBindingDialog->IsVisible())
        ClearModalKeyBindingDialog();
    else
        PreOptionsMenu->ReturnToPreOptionsMenu();
}

// --- Questions ---

void FullOptionsMenuController::Ask(const char* questionKey, bool focusYes, std::function<void()> yes,
                                    std::function<void()> no) {
    // The key dialog keeps its focus in the same field. Saved before the window is hidden, for
    // ReturnFromQuestion.
    m_cachedFocusedControl = qvGUIManager::ActiveControl();
    m_panel->SetIsVisible(false);
    GameUIRoot::Instance()->DoAreYouSure(questionKey, focusYes);
    // Not on this window, which a game that goes on by itself switches off.
    GameManager::Instance()->StartRoutine(MenuPages::WaitForAreYouSure(std::move(yes), std::move(no)));
}

void FullOptionsMenuController::ReturnFromQuestion() {
    m_panel->SetIsVisible(true);
    if (m_cachedFocusedControl) m_cachedFocusedControl->Focus();
}

// Bindings count as changes too.
static bool HasChanged(const GameOptions* clone) {
    // Writes the live bindings into the options first, so that the comparison takes them in.
    OrvikInput::SaveBindingInfoToOptions();
    return !GameOptions::CompareSettings(clone, GameManager::Options());
}

void FullOptionsMenuController::CloseAndMaybeApplyChangesWithPrompt() {
    // The clone is dropped once changes are kept or undone, so a second call does nothing.
    if (!m_cloneOptions) return;
    SaveManager::TargetSaveSlot.reset();
    if (!HasChanged(m_cloneOptions))
        CloseAndRevertChanges();
    else
        Ask("#AYS_SAVEOPTIONS", false, [this] { CloseAndApplyChanges(); }, [this] { CloseAndRevertChanges(); });
}

// Asks the other way round: here yes throws the changes away and no keeps them.
void FullOptionsMenuController::CloseAndRevertChangesWithPrompt() {
    if (!HasChanged(m_cloneOptions))
        CloseAndRevertChanges();
    else
        Ask("#AYS_MADECHANGES", true, [this] { CloseAndRevertChanges(); }, [this] { CloseAndApplyChanges(); });
}

// Asks without comparing first; no goes back to the menu with the changes still in place.
void FullOptionsMenuController::CloseAndApplyChangesWithPrompt() {
    Ask("#AYS_SAVEOPTIONS", false, [this] { CloseAndApplyChanges(); }, [this] { ReturnFromQuestion(); });
}

// --- Answers ---

void FullOptionsMenuController::CloseAndApplyChanges() {
    m_cloneOptions = nullptr;
    OrvikInput::SaveBindingInfoToOptions();
    GameOptions::Save();
    UpAllLevels();
}

// A copy of the fields alone would tell neither the renderer nor the sound.
static void Restore(GameOptions& options, const GameOptions& clone) {
    options.SetLightingQuality(clone.m_lightingQuality);
    options.SetShaderQuality(clone.m_shaderQuality);
    options.SetDebrisQuantity(clone.m_debrisQuantity);
    options.ApplySettings(&clone);
    options.ApplySound();
    WindowOptions::GoBack();
}

// The options are restored before the page, the save, the frame rate and the camera scale are
// taken from them. Without a clone the current values stay and the menu closes all the same.
void FullOptionsMenuController::CloseAndRevertChanges() {
    GameOptions& options = *GameManager::Options();
    if (m_cloneOptions)
        Restore(options, *m_cloneOptions);
    else
        Log::Error("Clone Options is NULL: this should never happen.");
    m_cloneOptions = nullptr;
    ReinitializeFromOptions();
    GameOptions::Save();
    GameManager::SetFPS(options.gameFps);
    GameManager::SetCameraScale(options.CameraScale());
    UpAllLevels();
}

void FullOptionsMenuController::ResetToDefaultsWithPrompt() {
    constexpr float kPatience = 0.25f;
    // A call while this is above zero asks nothing, so the question doesn't open twice in a row.
    if (m_justResetToDefaultsWithPrompt > 0) return;
    m_justResetToDefaultsWithPrompt = kPatience;
    Ask(
        "#AYS_RESETDEFAULTS", false,
        [this] {
            ReturnFromQuestion();
            ResetToDefaults();
        },
        [this] { ReturnFromQuestion(); });
}

// Leaves m_cloneOptions as it was, so closing still compares with it and can ask.
void FullOptionsMenuController::ResetToDefaults() {
    GameManager::Options()->RevertToDefaults();
    OrvikInput::ResetBindingsToDefaults();
    ReinitializeKeyboardBindings();
    ReinitializeFromOptions();
}
