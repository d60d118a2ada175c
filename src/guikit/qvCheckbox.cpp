/*
 * Keeps a checked value, shows it through a separate icon control and clears the other boxes of
 * its group. Clicks and the space key both end in SetIsChecked, which stores the value before it
 * tells anyone. SetIsChecked and CheckGroup call each other, and the test for an unchanged value
 * ends that round.
 */
#include "guikit/qvCheckbox.h"

#include "engine/input/KeyCode.h"
#include "engine/scene/Members.h"
#include "guikit/qvLabel.h"

CLASS(qvCheckbox, qvControl, isChecked, checkIcon, label, group, clickWhenSpacePressed);
PROPERTIES(qvCheckbox, IsChecked, Text);
EVENTS(qvCheckbox, CheckChanged);

void qvCheckbox::SetIsChecked(bool value) {
    if (value == isChecked) return;
    isChecked = value;
    SignalHierarchy("OnCheckChanged", {this, value});
    CheckChanged(this, value);
    if (checkIcon) ShowCheckIcon();
    if (value && group) CheckGroup();
}

void qvCheckbox::CheckGroup() {
    // Clears the others first, so for a moment none is checked. With A checked and B clicked, A
    // reports false before B reports true.
    for (qvCheckbox* other : group->gameObject()->GetComponentsInChildren<qvCheckbox>())
        if (other != this && other->group == group && other->isChecked) other->SetIsChecked(false);
    // This calls CheckGroup once more, which finds nothing left to clear and returns here to an
    // unchanged value.
    SetIsChecked(true);
}

void qvCheckbox::ShowCheckIcon() {
    if (isChecked) checkIcon->BringToFront();
    checkIcon->SetIsVisible(isChecked);
}

void qvCheckbox::SetCheckIcon(qvControl* value) { Change(checkIcon, value); }
void qvCheckbox::SetLabel(qvLabel* value) { Change(label, value); }
void qvCheckbox::SetGroupContainer(qvControl* value) { Change(group, value); }

std::string qvCheckbox::Text() const { return label ? label->Text() : "[LABEL NOT SET]"; }

void qvCheckbox::SetText(const std::string& text) {
    if (label) label->SetText(text);
}

void qvCheckbox::OnClick(qvMouseEventArgs* args) {
    qvControl::OnClick(args);  // its handlers still see the old value
    if (IsInteractive()) {
        // In a group a click can only check: clicking the checked box leaves it checked.
        if (group)
            CheckGroup();
        else
            SetIsChecked(!isChecked);
    }
    args->Use();
}

void qvCheckbox::OnKeyPress(qvKeyEventArgs* args) {
    if (clickWhenSpacePressed && IsInteractive() && args->KeyCode == KeyCode::Space)
        OnClick(New<qvMouseEventArgs>(this, qvMouseButtons::Left, 1, Ray(), Vector2(), 0.0f));
    else
        qvControl::OnKeyPress(args);
}

// Brings the icon in line with the starting value without raising an event.
void qvCheckbox::WhenStarted() {
    if (!checkIcon) return;
    checkIcon->BringToFront();
    checkIcon->SetIsVisible(isChecked);
}
