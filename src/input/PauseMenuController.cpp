/*
 * Runs the menu of a paused game: it grows and shrinks its panel, moves the focus between buttons
 * and asks before the player leaves. ShowOpen and ShwoopClosed each start HandleShwoop and keep it
 * in m_shwoop, so the newer one replaces the older. ShowOpen doesn't make the panel visible
 * itself; RevertToBaseState does, and it also clears away the option pages. Leaving goes through a
 * question of GameUIRoot, during which the panel is hidden, and a no brings it back.
 */
#include "input/PauseMenuController.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/platform/Program.h"
#include "engine/scene/Routines.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "input/FullOptionsMenuController.h"
#include "input/OrvikInput.h"
#include "input/PreOptionsMenuController.h"
#include "render/Pixelator.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

CLASS(PauseMenuController, Component, allBtn, ReturnToGameButton, WikiButton, BestiaryButton, QuitGameButton,
      SettingButton, OptionsButton, QuickRestartButton, VideoButton, AudioButton, LanguageButton, ExitToMainMenuButton,
      GameShowButton, ExitToModeSelectButton, PauseBGSprite, metaCurrencyPanel, OptionsMenu, ShwoopInCurve,
      ShwoopOutCurve, DelayQVAnimatorsTime);

static bool IsHub() { return GameManager::Instance()->IsFoyer(); }

void PauseMenuController::WhenStarted() {
    m_panel = GetComponent<qvScrollPanel>();
    ReturnToGameButton->Click.Add<&PauseMenuController::DoReturnToGame>(this);
    BestiaryButton->Click.Add<&PauseMenuController::DoShowBestiary>(this);
    ExitToMainMenuButton->Click.Add<&PauseMenuController::DoExitToMainMenu>(this);
    QuitGameButton->Click.Add<&PauseMenuController::DoQuitGameEntirely>(this);
    QuickRestartButton->Disable();
    QuickRestartButton->SetIsVisible(false);
    // HasInstance comes first because IsHub dereferences the instance.
    if (GameManager::HasInstance() && !IsHub())
        GameUIRoot::Instance()->AddControlToMotionGroups(metaCurrencyPanel, DungeonDataDirection::EAST, true);
    MoveMetaCurrencyPanel();
}

void PauseMenuController::EachFrame() {
    // The key that opened the menu may still count as pressed, so the first visible frame is
    // skipped; otherwise the same press could close it at once. The flag is cleared only while the
    // panel is visible, so it waits for that frame.
    if (!m_panel->IsVisible() || std::exchange(m_justOpened, false)) return;
    if (Input::WasKeyPressed(KeyCode::Escape) || OrvikInput::WasCancelPressed()) DoReturnToGame();
}

// --- Opening and closing ---

void PauseMenuController::ShowOpen() {
    m_justOpened = true;
    if (!IsHub()) {
        metaCurrencyPanel->SetIsVisible(true);
        GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(metaCurrencyPanel);
    }
    // An animation still under way must end first, or two routines would set scale and opacity in
    // the same frames.
    StopRoutine(m_shwoop);
    m_shwoop = StartRoutine(HandleShwoop(true));
}

void PauseMenuController::ShwoopClosed() {
    StopRoutine(m_shwoop);
    m_shwoop = StartRoutine(HandleShwoop(false));
    MoveMetaCurrencyPanel();
}

Routine PauseMenuController::HandleShwoop(bool isOpening) {
    constexpr float kSmallest = 0.01f;
    const float duration = isOpening ? 0.1f : 0.075f;
    const AnimationCurve& curve = isOpening ? ShwoopInCurve : ShwoopOutCurve;
    for (float elapsed = 0; elapsed < duration;) {
        // Time is added before drawing, so the last step has t = 1 whatever the length of a frame.
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        const float t = Mathf::Clamp01(elapsed / duration), size = Mathf::Clamp01(curve.Evaluate(t));
        // Opacity runs twice as fast as t: at t = 0.25 it is 0.5 either way, and by t = 0.5 the
        // panel is opaque when opening or gone when closing.
        m_panel->SetOpacity(Mathf::Clamp01(isOpening ? 2 * t : 1 - 2 * t));
        // The extra 0.01 keeps width and height above zero. At full size it leaves 1.01, which is
        // why the scale is set to exactly one after opening.
        m_panel->transform()->SetLocalScale({kSmallest + size, kSmallest + size, 1 + size});
        co_await NextFrame();
    }
    if (isOpening) {
        m_panel->transform()->SetLocalScale(Vector3::One());
        m_panel->MakePixelPerfect();
    } else {
        // Only now, since the panel must stay visible while it shrinks.
        m_panel->SetIsVisible(false);
        m_panel->SetIsInteractive(false);
        m_panel->Disable();
    }
}

void PauseMenuController::ToggleVisibility(bool value) { m_panel->SetIsVisible(value); }

void PauseMenuController::RevertToBaseState() {
    ToggleVisibility(true);
    if (!IsHub()) metaCurrencyPanel->SetIsVisible(true);
    m_panel->SetIsInteractive(true);
    m_panel->Enable();
    OptionsMenu->SetIsVisible(false);
    OptionsMenu->PreOptionsMenu->SetIsVisible(false);
    for (GameObject* element : AdditionalMenuElementsToClear)
        if (element) element->Destroy();
    AdditionalMenuElementsToClear.clear();
    qvGUIManager::PopModalToControl(m_panel);
    SetDefaultFocus();
    Audio::Post("Play_UI_menu_back_01", gameObject());
}

void PauseMenuController::MoveMetaCurrencyPanel() {
    if (GameManager::HasInstance() && !IsHub())
        GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(metaCurrencyPanel, true);
}

// --- The focus ---

void PauseMenuController::SetDefaultFocus() { ReturnToGameButton->Focus(); }

qvButton* PauseMenuController::GetCurrentFocus() {
    auto found = std::ranges::find_if(
        allBtn, [](const auto& button) { return button->gameObject()->IsActive() && button->HasFocus(); });
    if (found != allBtn.end()) return *found;
    SetDefaultFocus();
    return ReturnToGameButton;
}

void PauseMenuController::FocusUp() { FocusNext(-1); }
void PauseMenuController::FocusDown() { FocusNext(1); }

// Walks from the focused button in the direction of step and around the ends, past buttons that
// can't take the focus. If no other can, it stays where it is, since i stops before coming back to
// the start.
void PauseMenuController::FocusNext(int step) {
    const qvButton* focused = GetCurrentFocus();
    const int count = static_cast<int>(allBtn.size());
    const int current = static_cast<int>(std::ranges::find(allBtn, focused) - allBtn.begin());
    for (int i = 1; i < count; ++i) {
        // Adding i * count keeps the number from going below zero, where % would give a negative
        // index. With 5 buttons, from 0 and with step -1, the first try is (0 - 1 + 5) % 5 = 4.
        qvButton* next = allBtn[(current + i * step + i * count) % count];
        if (!next->CanFocus()) continue;
        next->Focus();
        return;
    }
}

// --- Buttons ---

void PauseMenuController::DoReturnToGame(qvControl* control, qvMouseEventArgs* mouseEvent) {
    GameManager& manager = *GameManager::Instance();
    // Closing keeps the panel visible for some frames, in which EachFrame can still call this;
    // unless the game is paused it does nothing.
    if (!manager.IsLoadingLevel() && manager.IsPaused()) manager.Unpause();
}

void PauseMenuController::DoExitToMainMenu(qvControl* control, qvMouseEventArgs* mouseEvent) {
    Log::Message("点击回到裂隙");
    if (!GameManager::Instance()->IsLoadingLevel()) StartRoutine(AskToExit());
}

void PauseMenuController::DoQuitGameEntirely(qvControl* control, qvMouseEventArgs* mouseEvent) {
    StartRoutine(AskToQuit());
}

Routine PauseMenuController::AskToExit() {
    constexpr float kFadeTime = 0.15f;
    GameUIRoot& root = *GameUIRoot::Instance();
    root.DoAreYouSure("#AREYOUSURE");
    // While the panel is hidden EachFrame returns early, so Escape can't unpause the game behind
    // the question.
    ToggleVisibility(false);
    while (!root.HasSelectedAreYouSureOption()) co_await NextFrame();
    if (!root.GetAreYouSureOption()) {
        ShowAgain(ExitToMainMenuButton);
        co_return;
    }
    root.ToggleUICamera(false);
    if (GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(UIWindowId::SetselectBtnPanel))
        GameEntry::UI()->CloseWindow(UIWindowId::SetselectBtnPanel);
    GameManager& manager = *GameManager::Instance();
    // Outside the hub a run is given up, so its mid-game data goes, and only after a yes.
    if (IsHub())
        Foyer::Instance()->OnDepartedFoyer();
    else
        manager.DeleteMidGameData();
    // Fade and load get the same 0.15, so the load is due when the screen has gone black.
    Pixelator::Instance()->FadeToBlack(kFadeTime);
    manager.DelayedLoadCharacterSelect(kFadeTime, true, false);
}

Routine PauseMenuController::AskToQuit() {
    GameUIRoot& root = *GameUIRoot::Instance();
    root.DoAreYouSure("#AYS_QUITTODESKTOP");
    ToggleVisibility(false);
    while (!root.HasSelectedAreYouSureOption()) co_await NextFrame();
    root.GetAreYouSureOption() ? Program::Quit() : ShowAgain(QuitGameButton);
}

// The focus goes back to the button that asked, and not to the default one as in
// RevertToBaseState.
void PauseMenuController::ShowAgain(qvButton* focus) {
    ToggleVisibility(true);
    focus->Focus();
}

void PauseMenuController::ForceMaterialVisibility() { NotBuiltYet(); }
void PauseMenuController::ForceMaterialInvisibility() { NotBuiltYet(); }
void PauseMenuController::DoShowBestiary(qvControl* control, qvMouseEventArgs* mouseEvent) { NotBuiltYet(); }
void PauseMenuController::DoShowBestiaryToTarget(EncounterTrackable* target) { NotBuiltYet(); }
void PauseMenuController::ControlBtn_OnClick() { NotBuiltYet(); }
void PauseMenuController::ForceRevealMetaCurrencyPanel() { NotBuiltYet(); }
void PauseMenuController::ForceHideMetaCurrencyPanel() { NotBuiltYet(); }
void PauseMenuController::ToggleExitCoopButtonOnCoopChange() { NotBuiltYet(); }
