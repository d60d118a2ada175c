/*
 * Holds the page's place in the program: every method hands over to NotBuiltYet, and those with a
 * result return what it gives.
 */
#include "input/PreOptionsMenuController.h"

CLASS(PreOptionsMenuController, Component, TabAudioSelector, TabVideoSelector, TabGameplaySelector, TabControlsSelector,
      returnBtn, HeaderLabel, FullOptionsMenu, allBtn);

// What NotBuiltYet returns has to convert to bool here and to a pointer in GetCurrentFocus.
bool PreOptionsMenuController::IsVisible() const { return NotBuiltYet(); }
void PreOptionsMenuController::SetIsVisible(bool value) { NotBuiltYet(); }
void PreOptionsMenuController::MakeVisibleWithoutAnim() { NotBuiltYet(); }
void PreOptionsMenuController::ToggleToPanel(qvScrollPanel* targetPanel, bool val, bool force) { NotBuiltYet(); }
void PreOptionsMenuController::ReturnToPreOptionsMenu() { NotBuiltYet(); }
void PreOptionsMenuController::SetDefaultFocus() { NotBuiltYet(); }
qvButton* PreOptionsMenuController::GetCurrentFocus() { return NotBuiltYet(); }
void PreOptionsMenuController::FocusUp() { NotBuiltYet(); }
void PreOptionsMenuController::FocusDown() { NotBuiltYet(); }
void PreOptionsMenuController::WhenCreated() { NotBuiltYet(); }
void PreOptionsMenuController::EachFrame() { NotBuiltYet(); }
