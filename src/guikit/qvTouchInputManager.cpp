/*
 * Turns the fingers of a frame into mouse, click, drag and multi-touch events of controls. The
 * manager hit-tests each finger and sets aside those that began on nothing; the others go through
 * Offer to the tracker that holds them, to one that will take them in, or to a new one. A tracker
 * keeps its fingers in m_touches and those that pressed its control in m_capture, and its drag
 * state decides whether Process goes on to Drag or to Begin, End and Move.
 */
#include "guikit/qvTouchInputManager.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvInputManager.h"

using enum TouchPhase;

// --- All fingers ---

void qvTouchInputManager::Process(const qvInputManager& manager, std::span<const qvTouchInfo> touches) {
    // Shared by all managers and set anew here: with several fingers on controls the last one in
    // the list wins, and with none it stays null.
    Ref<qvControl>& underTouch = qvInputManager::ControlUnderMouse;
    underTouch = nullptr;
    for (const qvTouchInfo& touch : touches) {
        qvControl* hit = manager.HitTest(touch.position);
        if (hit) underTouch = hit;
        if (touch.phase == Began && !hit) {
            // Focus goes with the first finger put down beside the controls; further ones that
            // join it there leave focus alone.
            if (m_untracked.empty()) manager.TakeFocusAway();
            m_untracked.push_back(touch.fingerId);
        } else if (std::ranges::find(m_untracked, touch.fingerId) == m_untracked.end()) {
            // Reached by fingers that aren't set aside, also when they are over nothing now, since
            // a tracker may still hold them.
            Offer({hit, touch, manager.renderCamera->ScreenToRay(manager.ToPage(touch.position))}, touches);
        } else if (touch.phase == Ended || touch.phase == Canceled) {
            // The id has to be forgotten here, or a later touch with the same id would be held
            // back even when it begins on a control.
            std::erase(m_untracked, touch.fingerId);
            // On the pages of the book, fingers may slide onto these.
            auto* button = As<qvButton>(hit);
            bool isOfBook = button && (button->Name() == "WikiButton" || button->Name() == "DiscardButton");
            if (isOfBook && touch.phase == Ended) button->SimulateClick();
        }
    }
}

// The tracker that holds the finger comes first and settles the matter, even if its Process
// returns false. Otherwise the finger would be offered to the control it is merely passing over.
void qvTouchInputManager::Offer(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches) {
    std::erase_if(m_tracked, [](const auto& tracker) { return !tracker.Control(); });
    for (qvControlTouchTracker& tracker : m_tracked) {
        if (!tracker.IsTrackingFinger(info.touch.fingerId)) continue;
        tracker.Process(info, touches);
        return;
    }
    // No tracker holds the finger, so one whose control is below it may take it in, even in the
    // middle of a slide.
    for (qvControlTouchTracker& tracker : m_tracked)
        if (tracker.Process(info, touches)) return;
    // A tracker of this control may have refused the finger because it is dragging; a second one
    // for the same control would tell it everything twice.
    auto isOfControl = [&](const auto& tracker) { return tracker.Control() == info.control; };
    if (!info.control || std::ranges::any_of(m_tracked, isOfControl)) return;
    m_tracked.emplace_back(info.control);
    m_tracked.back().Process(info, touches);
}

// --- Those of one control ---

static Ref<qvTouchEventArgs> ArgsOf(const qvTouchRaycast& info) {
    return New<qvTouchEventArgs>(info.control, info.touch, info.ray);
}

qvControlTouchTracker::qvControlTouchTracker(qvControl* control) : m_control(control) {}

std::vector<qvTouchRaycast>::const_iterator qvControlTouchTracker::Find(int finger) const {
    return std::ranges::find_if(m_touches, [&](const auto& known) { return known.touch.fingerId == finger; });
}

// Takes its own copy of the info, because End and Move put m_control into it before they tell of
// events.
bool qvControlTouchTracker::Process(qvTouchRaycast info, std::span<const qvTouchInfo> touches) {
    if (!m_control) return false;
    int finger = info.touch.fingerId;
    // During a drag the captured finger alone is heard; others are refused until the drag is over.
    if (m_dragState == qvDragDropState::Dragging) {
        if (!IsCaptured(finger)) return false;
        Drag(info);
        return true;
    }
    if (!IsTrackingFinger(finger)) return info.control == m_control && Begin(info, touches);
    // End returns false when there is more to tell. With three fingers and one lifted, two are
    // left and TellOfAll reports them; when the last one is canceled, none is left and Move sends
    // OnMouseLeave.
    if ((info.touch.phase == Ended || info.touch.phase == Canceled) && End(info)) return true;
    if (m_touches.size() < 2) return Move(info);
    TellOfAll(info, touches);
    return true;
}

// A finger that slid onto the control is not captured, so it can neither click nor drag. Capture
// is for a finger that begins here while no other is on the control.
bool qvControlTouchTracker::Begin(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches) {
    m_touches.push_back(info);
    bool isOnly = m_touches.size() == 1;
    if (isOnly) m_control->OnMouseEnter(ArgsOf(info));
    if (info.touch.phase != Began) return true;
    if (isOnly) {
        m_capture.push_back(info.touch.fingerId);
        // Noted before OnMouseDown, so that a move made by its handler counts in
        // canFireClickEvent.
        m_controlStartPosition = m_control->transform()->Position();
        m_control->OnMouseDown(ArgsOf(info));
    } else {
        TellOfAll(info, touches);
    }
    return true;
}

bool qvControlTouchTracker::End(qvTouchRaycast& info) {
    int finger = info.touch.fingerId;
    // The finger must be known, which Process has checked: erasing at end() is undefined.
    m_touches.erase(Find(finger));
    bool wasCaptured = std::erase(m_capture, finger) > 0;
    if (info.touch.phase == Ended && m_touches.empty()) {
        // A click needs the finger that pressed, still over the control when it is lifted, and a
        // control that has stayed in place. Two taps or more give a double click instead of a
        // click, not both.
        if (wasCaptured && canFireClickEvent() && info.control == m_control) {
            if (info.touch.tapCount >= 2)
                m_control->OnDoubleClick(ArgsOf(info));
            else
                m_control->OnClick(ArgsOf(info));
        }
        // Also when the finger that had pressed it has gone before.
        info.control = m_control;
        // Asked again because a click handler may have done away with the control.
        if (m_control) m_control->OnMouseUp(ArgsOf(info));
        return true;
    }
    if (m_touches.size() != 1) return false;
    m_control->OnMultiTouchEnd();
    return true;
}

bool qvControlTouchTracker::Move(qvTouchRaycast& info) {
    bool isOnControl = info.control == m_control, isCaptured = IsCaptured(info.touch.fingerId);
    if (info.touch.phase == Stationary) {
        if (isOnControl) m_control->OnMouseHover(ArgsOf(info));
        return isOnControl;
    }
    // The first move of a captured finger asks the control whether it wants a drag. It must both
    // set Dragging and mark the event used; otherwise Denied is noted and the move goes on as an
    // ordinary one.
    if (isCaptured && m_dragState == qvDragDropState::None && info.touch.phase == Moved) {
        auto args = New<qvDragEventArgs>(info.control, qvDragDropState::None, nullptr, info.ray, info.touch.position);
        m_control->OnDragStart(args);
        bool isTaken = args->State == qvDragDropState::Dragging && args->Used;
        m_dragState = isTaken ? qvDragDropState::Dragging : qvDragDropState::Denied;
        if (isTaken) {
            m_dragData = args->Data;
            return true;
        }
    }
    info.control = m_control;
    // A captured finger goes on sending moves from outside the control, while one that isn't
    // captured leaves and is forgotten.
    if ((isOnControl || isCaptured) && info.touch.phase != Canceled) {
        m_control->OnMouseMove(ArgsOf(info));
    } else {
        m_control->OnMouseLeave(ArgsOf(info));
        // A canceled finger has already been taken out by End, so it may not be found.
        if (auto known = Find(info.touch.fingerId); known != m_touches.end()) m_touches.erase(known);
    }
    return true;
}

void qvControlTouchTracker::Drag(const qvTouchRaycast& info) {
    if (info.touch.phase != Ended && info.touch.phase != Canceled) return;
    auto argsFor = [&](qvControl* source, qvDragDropState state) {
        return New<qvDragEventArgs>(source, state, m_dragData, info.ray, info.touch.position);
    };
    // Cancelled holds unless something better happens: a target has to set Dropped and mark the
    // event used. Letting go over nothing, or over the dragged control itself, gives
    // CancelledNoTarget.
    auto end = argsFor(m_control, qvDragDropState::Cancelled);
    bool hasTarget = info.control && info.control != m_control;
    if (info.touch.phase == Ended && hasTarget) {
        auto drop = argsFor(info.control, qvDragDropState::Dragging);
        info.control->OnDragDrop(drop);
        if (drop->Used && drop->State == qvDragDropState::Dropped) end->State = qvDragDropState::Dropped;
        end->Target = info.control;
    } else if (info.touch.phase == Ended) {
        end->State = qvDragDropState::CancelledNoTarget;
    }
    if (m_control) m_control->OnDragEnd(end);
    m_dragState = qvDragDropState::None;
    // Other fingers on the control are forgotten too; if still there, they come in again through
    // Begin.
    m_touches.clear();
    m_capture.clear();
}

// m_touches keeps each finger as it was when it came on, so the present state is looked up in the
// frame's list by id.
void qvControlTouchTracker::TellOfAll(const qvTouchRaycast& info, std::span<const qvTouchInfo> touches) {
    std::vector<qvTouchInfo> own;
    for (const qvTouchRaycast& known : m_touches)
        for (const qvTouchInfo& touch : touches)
            if (touch.fingerId == known.touch.fingerId) own.push_back(touch);
    if (!own.empty()) m_control->OnMultiTouch(New<qvTouchEventArgs>(m_control, own, info.ray));
}

// Not when the control has moved away below the finger.
bool qvControlTouchTracker::canFireClickEvent() const {
    if (!m_control) return false;
    // Measured in pixels: with 0.01 units to a pixel, a shift of 0.005 is half a pixel and still
    // clicks, while 0.02 is two and doesn't.
    float moved = Vector3::Distance(m_controlStartPosition, m_control->transform()->Position());
    return moved / m_control->PixelsToUnits() <= 1;
}
