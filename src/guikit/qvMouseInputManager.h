#pragma once
#include "guikit/qvEventArgs.h"

class qvInputManager;

// Tells controls what the mouse does to them. The one that it is over hears of it; while a button is held, that is the
// one on which it was pressed.
class qvMouseInputManager {
public:
    void ProcessInput(const qvInputManager& manager, const Ray& ray, qvControl* control);

private:
    void ReadButtons();
    void ContinueDrag(qvControl* control);
    void EndDrag(qvControl* control);
    bool BeginDrag();
    void Press(const qvInputManager& manager, qvControl* control);
    void Move(const qvInputManager& manager, qvControl* control);
    void Release(const qvInputManager& manager, qvControl* control);
    void setActive(const qvInputManager& manager, qvControl* control);
    Ref<qvMouseEventArgs> ArgsFor(qvControl* control, qvMouseButtons buttons, int clicks = 0) const;
    Ref<qvDragEventArgs> DragArgsFor(qvControl* control, qvDragDropState state) const;

    static constexpr float kNever = -1;

    Ref<qvControl> m_activeControl;
    Vector3 m_activeControlPosition;  // when it became active
    Ray m_ray;
    Vector2 m_position;
    Vector2 m_mouseMoveDelta;
    float m_wheel = 0;
    float m_lastClickTime = kNever;
    float m_lastHoverTime = 0;

    qvDragDropState m_dragState = qvDragDropState::None;
    Ref<Object> m_dragData;
    Ref<qvControl> m_lastDragControl;

    qvMouseButtons m_buttonsDown = qvMouseButtons::None;
    qvMouseButtons m_buttonsReleased = qvMouseButtons::None;
    qvMouseButtons m_buttonsPressed = qvMouseButtons::None;
};
