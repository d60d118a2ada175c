/*
 * Hands CLASS the four neighbours and the two switches, and METHODS the handlers for keys and
 * focus; a member renamed in the header has to be renamed here too.
 */
#include "input/UIKeyControls.h"

#include "engine/core/Members.h"
#include "guikit/qvControl.h"

CLASS(UIKeyControls, Component, up, down, left, right, selectOnAction, clearRepeatingOnSelect);
METHODS(UIKeyControls, OnKeyDown, GotFocus);

void UIKeyControls::OnKeyDown(qvControl* sender, qvKeyEventArgs* args) { NotBuiltYet(); }
void UIKeyControls::GotFocus(qvControl* control, qvFocusEventArgs* args) { NotBuiltYet(); }
void UIKeyControls::WhenCreated() { NotBuiltYet(); }
void UIKeyControls::EachFrame() { NotBuiltYet(); }
void UIKeyControls::EachFrameLate() { NotBuiltYet(); }
