#include "app/UIFocusManager.h"

CLASS(UIFocusManager, Component);

bool UIFocusManager::HaveJoystickInput() { return NotBuiltYet(); }
void UIFocusManager::FocusUI(IUIFocus* focusUI) { NotBuiltYet(); }
void UIFocusManager::UnfocusUI(IUIFocus* unFocusUI) { NotBuiltYet(); }
void UIFocusManager::UnfocusStackTopUI() { NotBuiltYet(); }
