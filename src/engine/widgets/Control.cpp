/*
 * Turns what the pointer does, the selection and the permission to react into one state, whose
 * colour tints the widgets of the branch. The pointer methods set two flags and call
 * WhenStateChanged; the state itself isn't stored, but worked out by State when Apply asks for it.
 */
#include "engine/widgets/Control.h"

#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Selection.h"

RECORD(ControlTints, normal, highlighted, pressed, selected, disabled);
CLASS(Control, WidgetBranch, interactable, tints);

void Control::SetInteractable(bool value) {
    if (std::exchange(interactable, value) != value) WhenStateChanged();
}

bool Control::IsInteractable() const {
    if (!interactable || !IsActive()) return false;
    for (const Transform* at = transform(); at; at = at->Parent()) {
        // The walk begins at the control's own object; a group that is itself disabled forbids
        // nothing.
        auto* group = at->gameObject()->GetComponent<CanvasGroup>();
        if (group && group->IsEnabled() && !group->interactable) return false;
    }
    return true;
}

ControlState Control::State() const {
    if (!IsInteractable()) return ControlState::Disabled;
    // A press counts while the pointer is on the control: sliding off ends this state, sliding
    // back restores it.
    if (m_isPressed && m_isHovered) return ControlState::Pressed;
    if (Selection::Current() == this) return ControlState::Selected;
    return m_isHovered ? ControlState::Highlighted : ControlState::Normal;
}

void Control::Apply(WidgetSurroundings& surroundings) const {
    if (!IsEnabled()) return;
    const Color* tint = &tints.normal;
    switch (State()) {
        case ControlState::Highlighted: tint = &tints.highlighted; break;
        case ControlState::Pressed: tint = &tints.pressed; break;
        case ControlState::Selected: tint = &tints.selected; break;
        case ControlState::Disabled: tint = &tints.disabled; break;
        default: break;
    }
    // Multiplied, so the tint handed down from above stays in effect.
    surroundings.tint = surroundings.tint * *tint;
}

void Control::OnPointerEnter(const PointerEvent&) {
    m_isHovered = true;
    WhenStateChanged();
}
void Control::OnPointerLeave(const PointerEvent&) {
    m_isHovered = false;
    WhenStateChanged();
}
void Control::OnPointerDown(const PointerEvent&) {
    m_isPressed = true;
    // Where pad and finger are used by turns, the pad goes on from what the finger touched.
    if (Selection::Current() && IsInteractable()) Selection::Select(this);
    WhenStateChanged();
}
void Control::OnPointerUp(const PointerEvent&) {
    m_isPressed = false;
    WhenStateChanged();
}

void Control::WhenDisabled() {
    WidgetBranch::WhenDisabled();
    // Otherwise the control would still look hovered or pressed when it is enabled again.
    m_isHovered = m_isPressed = false;
    WhenStateChanged();
}
