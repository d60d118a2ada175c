#pragma once
#include <deque>

#include "guikit/qvEventArgs.h"

class qvInputManager;

// A finger in this frame, and what is below it.
struct qvTouchRaycast {
    Ref<qvControl> control;
    qvTouchInfo touch;
    ::Ray ray;
};

// Tells a control what fingers do to it. Those that began on it stay its own wherever they go.
class qvControlTouchTracker {
public:
    explicit qvControlTouchTracker(qvControl* control);

    const Ref<qvControl>& Control() const { return m_control; }
    bool IsTrackingFinger(int finger) const { return Find(finger) != m_touches.end(); }
    // False when it isn't the control's concern.
    bool Process(qvTouchRaycast info, std::span<const qvTouchInfo> touches);

private:
    std::vector<qvTouchRaycast>::const_iterator Find(int finger) const;
    bool IsCaptured(int finger) const { return std::ranges::find(m_capture, finger) != m_capture.end(); }
    bool Begin(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches);
    // True when nothing is left to be told.
    bool End(qvTouchRaycast& info);
    bool Move(qvTouchRaycast& info);
    void Drag(const qvTouchRaycast& info);
    void TellOfAll(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches);
    bool canFireClickEvent() const;

    Ref<qvControl> m_control;
    std::vector<qvTouchRaycast> m_touches;
    std::vector<int> m_capture;  // fingers that began on it
    Vector3 m_controlStartPosition;
    qvDragDropState m_dragState = qvDragDropState::None;
    Ref<Object> m_dragData;
};

// Shares the fingers out among the controls of a manager.
class qvTouchInputManager {
public:
    void Process(const qvInputManager& manager, std::span<const qvTouchInfo> touches);

private:
    void Offer(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches);

    std::deque<qvControlTouchTracker> m_tracked;  // which may grow while one of them is at work
    std::vector<int> m_untracked;                 // fingers that began on no control
};
