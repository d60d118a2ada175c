/*
 * Names the options menu as a component with the references its object carries: three main
 * buttons, seven tabs, the title, the dialog for key bindings and the menu before it. Every
 * method, the component's own callbacks included, goes straight to NotBuiltYet and reads or writes
 * no field.
 */
#include "input/FullOptionsMenuController.h"

// CurrentBindingPlayerTargetIndex isn't listed: it is static and belongs to no single object.
CLASS(FullOptionsMenuController, Component, PrimaryCancelButton, PrimaryResetDefaultsButton, PrimaryConfirmButton,
      TabAudio, TabVideo, TabGameplay, TabControls, TabKeyboardBindings, TabCredits, TabHowToPlay, title,
      ModalKeyBindingDialog, ModalKeyBindingDialogCloseButton, PreOptionsMenu);

// This and IsVisible return the result of NotBuiltYet, so it must convert to a pointer as well as
// to a bool.
qvPanel* FullOptionsMenuController::MainPanel() const { return NotBuiltYet(); }
bool FullOptionsMenuController::IsVisible() const { return NotBuiltYet(); }
void FullOptionsMenuController::SetIsVisible(bool value) { NotBuiltYet(); }
void FullOptionsMenuController::CloneOptions() { NotBuiltYet(); }
void FullOptionsMenuController::ToggleToPanel(qvScrollPanel* targetPanel, bool doFocus) { NotBuiltYet(); }
void FullOptionsMenuController::ToggleToCredits() { NotBuiltYet(); }
void FullOptionsMenuController::ToggleToHowToPlay() { NotBuiltYet(); }
void FullOptionsMenuController::ToggleToKeyboardBindingsPanel(bool isController) { NotBuiltYet(); }
void FullOptionsMenuController::RegisterItem(OrvikOptionsMenuItem* item) { NotBuiltYet(); }
void FullOptionsMenuController::ReinitializeFromOptions() { NotBuiltYet(); }
void FullOptionsMenuController::ReinitializeKeyboardBindings() { NotBuiltYet(); }
void FullOptionsMenuController::UpAllLevels() { NotBuiltYet(); }
void FullOptionsMenuController::ResetToDefaultsWithPrompt() { NotBuiltYet(); }
void FullOptionsMenuController::CloseAndMaybeApplyChangesWithPrompt() { NotBuiltYet(); }
void FullOptionsMenuController::CloseAndRevertChangesWithPrompt() { NotBuiltYet(); }
void FullOptionsMenuController::CloseAndApplyChangesWithPrompt() { NotBuiltYet(); }
void FullOptionsMenuController::CloseAndApplyChanges() { NotBuiltYet(); }
void FullOptionsMenuController::CloseAndRevertChanges() { NotBuiltYet(); }
void FullOptionsMenuController::WhenCreated() { NotBuiltYet(); }
void FullOptionsMenuController::WhenStarted() { NotBuiltYet(); }
void FullOptionsMenuController::EachFrame() { NotBuiltYet(); }
