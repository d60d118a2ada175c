/*
 * Listens to the keys of a control and calls the target's method when one matches. A new control
 * or target ends the listening until Bind is called again.
 */
#include "guikit/qvControlKeyBinding.h"

#include "engine/input/KeyCode.h"
#include "engine/scene/Messages.h"
#include "guikit/qvControl.h"

CLASS(qvControlKeyBinding, Component, control, keyCode, shiftPressed, altPressed, controlPressed, target);

void qvControlKeyBinding::WhenStarted() {
    target.FindOwner();
    if (control && target.IsValid()) Bind();
}

void qvControlKeyBinding::SetControl(qvControl* value) {
    // Before the change, as the handler has to be taken from the old control.
    Unbind();
    control = value;
}
void qvControlKeyBinding::SetTarget(const qvComponentMemberInfo& value) {
    Unbind();
    target = value;
}

void qvControlKeyBinding::Bind() {
    if (m_isBound) Unbind();
    if (control) control->KeyDown.Add<&qvControlKeyBinding::eventSource_KeyDown>(this);
    m_isBound = true;
}
void qvControlKeyBinding::Unbind() {
    if (control) control->KeyDown.Remove<&qvControlKeyBinding::eventSource_KeyDown>(this);
    m_isBound = false;
}

void qvControlKeyBinding::eventSource_KeyDown(qvControl* sourceControl, qvKeyEventArgs* args) {
    // Modifiers must match exactly: a binding for Control and S ignores Control, Shift and S.
    bool isMeant = args->KeyCode == keyCode && args->Shift == shiftPressed && args->Control == controlPressed &&
                   args->Alt == altPressed;
    if (isMeant && target.Component) Messages::Call(target.Component, target.MemberName);
}
