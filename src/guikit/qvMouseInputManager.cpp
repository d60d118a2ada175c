/*
 * Turns the polled mouse state into events on controls, once per call of ProcessInput. It first
 * reads buttons, movement and wheel into members that the later steps and the event arguments draw
 * on. A running drag then takes the whole call; otherwise Press, Release or Move handles it. They
 * share m_activeControl, which setActive changes with leave and enter events. BeginDrag takes
 * m_dragState to Dragging or Denied, and EndDrag or setActive brings it back to None.
 */
#include "guikit/qvMouseInputManager.h"

#include "engine/input/Input.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvInputManager.h"

using enum qvMouseButtons;

static constexpr float kDoubleClickTime = 0.25f;
static constexpr float kDragStartDelta = 2;  // pixels

Ref<qvMouseEventArgs> qvMouseInputManager::ArgsFor(qvControl* control, qvMouseButtons buttons, int clicks) const {
    return New<qvMouseEventArgs>(control, buttons, clicks, m_ray, m_position, m_wheel);
}
Ref<qvDragEventArgs> qvMouseInputManager::DragArgsFor(qvControl* control, qvDragDropState state) const {
    return New<qvDragEventArgs>(control, state, m_dragData, m_ray, m_position);
}

void qvMouseInputManager::ReadButtons() {
    m_buttonsDown = m_buttonsReleased = m_buttonsPressed = None;
    for (int i = 0; i < 3; ++i) {
        auto button = static_cast<qvMouseButtons>(1 << i);
        if (Input::IsMouseButtonHeld(i)) m_buttonsDown |= button;
        if (Input::WasMouseButtonReleased(i)) m_buttonsReleased |= button;
        if (Input::WasMouseButtonPressed(i)) m_buttonsPressed |= button;
    }
}

void qvMouseInputManager::ProcessInput(const qvInputManager& manager, const Ray& ray, qvControl* control) {
    ReadButtons();
    m_ray = ray;
    Vector2 position = Input::MousePosition();
    m_mouseMoveDelta = position - std::exchange(m_position, position);
    m_wheel = Input::MouseWheel();
    // Small wheel steps grow to a full one and keep their sign: 0.1 becomes 1, -0.3 becomes -1,
    // and 3 stays 3.
    if (m_wheel != 0) m_wheel = Mathf::Sign(m_wheel) * std::max(1.0f, std::abs(m_wheel));

    if (m_dragState == qvDragDropState::Dragging) {
        if (m_buttonsReleased != None)
            EndDrag(control);
        else
            ContinueDrag(control);
        return;
    }
    // A press and a release can come in the same call; Press goes first so that Release finds the
    // active control.
    if (m_buttonsPressed != None) Press(manager, control);
    if (m_buttonsReleased != None)
        Release(manager, control);
    else if (m_buttonsPressed == None)
        Move(manager, control);
}

// --- Dragging ---

bool qvMouseInputManager::BeginDrag() {
    auto args = New<qvDragEventArgs>(m_activeControl);
    args->Position = m_position;
    m_activeControl->OnDragStart(args);
    bool isTaken = args->State == qvDragDropState::Dragging;
    // The control takes the drag by setting State to Dragging. Denied keeps Move from asking again
    // until setActive clears it.
    m_dragState = isTaken ? qvDragDropState::Dragging : qvDragDropState::Denied;
    if (isTaken) m_dragData = args->Data;
    return isTaken;
}

void qvMouseInputManager::ContinueDrag(qvControl* control) {
    if (control == m_activeControl) return;
    if (control != m_lastDragControl) {
        if (m_lastDragControl) m_lastDragControl->OnDragLeave(DragArgsFor(m_lastDragControl, m_dragState));
        if (control) control->OnDragEnter(DragArgsFor(control, m_dragState));
        m_lastDragControl = control;
    } else if (control && m_mouseMoveDelta.Magnitude() > 1) {
        control->OnDragOver(DragArgsFor(control, m_dragState));
    }
}

void qvMouseInputManager::EndDrag(qvControl* control) {
    // The drag counts as cancelled unless the control under the mouse sets Used and also changes
    // State in OnDragDrop. Letting go over the source itself sends no OnDragDrop and ends as
    // Cancelled.
    auto end = DragArgsFor(m_activeControl, control ? qvDragDropState::Cancelled : qvDragDropState::CancelledNoTarget);
    if (control && control != m_activeControl) {
        auto drop = DragArgsFor(control, qvDragDropState::Dragging);
        control->OnDragDrop(drop);
        if (drop->Used && drop->State != qvDragDropState::Dragging) end->State = drop->State;
        end->Data = drop->Data;
        end->Target = control;
    }
    if (m_activeControl) m_activeControl->OnDragEnd(end);
    m_lastDragControl = m_activeControl = nullptr;
    m_dragState = qvDragDropState::None;
    m_lastClickTime = kNever;
    m_lastHoverTime = 0;
}

// --- Buttons ---

// Menus open and close under a mouse that rests, of which nobody hears until now.
void qvMouseInputManager::Press(const qvInputManager& manager, qvControl* control) {
    m_lastHoverTime = Time::UnscaledTime() + manager.hoverStartDelay;
    // With button 0 held and button 1 pressed, down is 0b11 and pressed 0b10, which leaves 0b01:
    // the control of the first press stays active.
    const bool isHeld = m_activeControl && (m_buttonsDown & ~m_buttonsPressed) != None;  // by another button
    if (!isHeld) {
        const bool isNew = m_activeControl != control;
        setActive(manager, control);
        if (!control) return manager.TakeFocusAway();
        if (isNew) qvGUIManager::SetFocus(control);
    }
    if (manager.Owns(m_activeControl)) m_activeControl->OnMouseDown(ArgsFor(m_activeControl, m_buttonsPressed));
}

void qvMouseInputManager::Move(const qvInputManager& manager, qvControl* control) {
    float now = Time::UnscaledTime();
    bool rests = m_mouseMoveDelta.SqrMagnitude() == 0;
    // Press, Release and setActive put m_lastHoverTime in the future. With a delay of 0.5 s and a
    // frequency of 0.1 s, the first hover comes over 0.6 s after them, the next ones over 0.1 s
    // apart.
    if (m_activeControl && m_activeControl == control && rests &&
        now - m_lastHoverTime > manager.hoverNotificationFrequency) {
        m_activeControl->OnMouseHover(ArgsFor(m_activeControl, m_buttonsDown));
        m_lastHoverTime = now;
    }
    if (m_buttonsDown != None) {
        bool canDrag = (m_buttonsDown & (Left | Right)) != None && m_dragState != qvDragDropState::Denied;
        if (m_activeControl && canDrag && m_mouseMoveDelta.Magnitude() >= kDragStartDelta && BeginDrag()) return;
    } else {
        setActive(manager, control);
        if (control && m_wheel != 0) {
            control->OnMouseWheel(ArgsFor(control, m_buttonsDown));
            return;
        }
    }
    if (!m_activeControl || m_mouseMoveDelta.Magnitude() < 1) return;
    auto args = ArgsFor(m_activeControl, m_buttonsDown);
    args->MoveDelta = m_mouseMoveDelta;
    m_activeControl->OnMouseMove(args);
}

void qvMouseInputManager::Release(const qvInputManager& manager, qvControl* control) {
    float now = Time::UnscaledTime();
    m_lastHoverTime = now + manager.hoverStartDelay;
    if (!m_activeControl) {
        setActive(manager, control);
        return;
    }
    Ref<qvControl> pressed = m_activeControl;
    bool isLast = m_buttonsDown == None;
    // In pixels, so that a control that has shifted by more than one since the press isn't
    // clicked.
    float moved =
        Vector3::Distance(m_activeControlPosition, pressed->transform()->Position()) / pressed->PixelsToUnits();
    if (pressed == control && isLast && moved <= 1) {
        auto args = ArgsFor(pressed, m_buttonsReleased, 1);
        // kNever is -1, so the difference is at least 1 and fails the test. Clicks at 5.0, 5.2 and
        // 5.4 s give OnClick, OnDoubleClick and OnClick, as the double click resets the time.
        if (now - m_lastClickTime < kDoubleClickTime) {
            m_lastClickTime = kNever;
            pressed->OnDoubleClick(args);
        } else {
            m_lastClickTime = now;
            pressed->OnClick(args);
        }
    }
    if (pressed) pressed->OnMouseUp(ArgsFor(pressed, m_buttonsReleased));
    // The mouse was let go elsewhere: the pressed control gets its leave now, and the next Move
    // with no button held enters the one under the mouse.
    if (isLast && m_activeControl != control) setActive(manager, nullptr);
}

void qvMouseInputManager::setActive(const qvInputManager& manager, qvControl* control) {
    auto argsFor = [&](qvControl* source) {
        auto args = New<qvMouseEventArgs>(source);
        args->Position = m_position;
        args->Ray = m_ray;
        return args;
    };
    if (m_activeControl && m_activeControl != control) m_activeControl->OnMouseLeave(argsFor(m_activeControl));
    if (control && m_activeControl != control) {
        m_lastClickTime = kNever;
        m_lastHoverTime = Time::UnscaledTime() + manager.hoverStartDelay;
        control->OnMouseEnter(argsFor(control));
    }
    m_activeControl = control;
    // Taken anew at each call, even for the same control, so that Release measures from the press
    // and not from the first enter.
    if (control) m_activeControlPosition = control->transform()->Position();
    m_dragState = qvDragDropState::None;
}
