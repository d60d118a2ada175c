/*
 * Recolours the label and shows an extra object while the button is selected, if there is a pad.
 * Without one, each change of state clears the focus; with one, states other than normal and
 * selected leave it as it was.
 */
#include "app/FocusButton.h"

#include "app/UIFocusManager.h"
#include "engine/widgets/Label.h"

CLASS(FocusButton, Button, text, _textFocusColor, focusShow);

void FocusButton::WhenCreated() {
    if (text) m_textNormalColor = text->color;
    m_haveInit = true;
}

void FocusButton::WhenStateChanged() {
    Button::WhenStateChanged();
    bool hasPad = UIFocusManager::HaveJoystickInput();
    if (!hasPad || State() == ControlState::Normal)
        ShowFocus(false);
    else if (State() == ControlState::Selected)
        ShowFocus(true);
}

void FocusButton::WhenDisabled() {
    Button::WhenDisabled();
    ShowFocus(false);
}

void FocusButton::ShowFocus(bool isFocused) {
    // Before WhenCreated the label's normal colour isn't known yet and would be overwritten.
    if (!m_haveInit) return;
    if (text) text->SetColor(isFocused ? _textFocusColor : m_textNormalColor);
    if (focusShow) focusShow->SetActive(isFocused);
}
