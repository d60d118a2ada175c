#include "input/PauseMenuController.h"

CLASS(PauseMenuController, Component, allBtn, ReturnToGameButton, WikiButton, BestiaryButton, QuitGameButton,
      SettingButton, OptionsButton, QuickRestartButton, VideoButton, AudioButton, LanguageButton, ExitToMainMenuButton,
      GameShowButton, ExitToModeSelectButton, PauseBGSprite, metaCurrencyPanel, OptionsMenu, ShwoopInCurve,
      ShwoopOutCurve, DelayQVAnimatorsTime);

void PauseMenuController::ShowOpen() { NotBuiltYet(); }
void PauseMenuController::ShwoopClosed() { NotBuiltYet(); }
void PauseMenuController::RevertToBaseState() { NotBuiltYet(); }
void PauseMenuController::ToggleVisibility(bool value) { NotBuiltYet(); }
void PauseMenuController::ForceMaterialVisibility() { NotBuiltYet(); }
void PauseMenuController::ForceMaterialInvisibility() { NotBuiltYet(); }
void PauseMenuController::SetDefaultFocus() { NotBuiltYet(); }
qvButton* PauseMenuController::GetCurrentFocus() { return NotBuiltYet(); }
void PauseMenuController::FocusUp() { NotBuiltYet(); }
void PauseMenuController::FocusDown() { NotBuiltYet(); }
void PauseMenuController::DoShowBestiary(qvControl* control, qvMouseEventArgs* mouseEvent) { NotBuiltYet(); }
void PauseMenuController::DoShowBestiaryToTarget(EncounterTrackable* target) { NotBuiltYet(); }
void PauseMenuController::ControlBtn_OnClick() { NotBuiltYet(); }
void PauseMenuController::MoveMetaCurrencyPanel() { NotBuiltYet(); }
void PauseMenuController::ForceRevealMetaCurrencyPanel() { NotBuiltYet(); }
void PauseMenuController::ForceHideMetaCurrencyPanel() { NotBuiltYet(); }
void PauseMenuController::ToggleExitCoopButtonOnCoopChange() { NotBuiltYet(); }
void PauseMenuController::WhenStarted() { NotBuiltYet(); }
void PauseMenuController::EachFrame() { NotBuiltYet(); }
