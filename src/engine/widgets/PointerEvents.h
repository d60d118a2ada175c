#pragma once
#include "engine/math/Vector.h"

// What a finger or the mouse does to a widget.
struct PointerEvent {
    static constexpr int kMouse = -1;

    int pointer = kMouse;   // or the finger's number
    Vector2 position;       // on the screen, in pixels
    Vector2 pressPosition;  // where it went down
    Vector2 movement;       // in this frame
    float wheel = 0;        // steps; positive away from the hand

    // How far it must go from there to drag something, in pixels: a finger never stands quite still.
    static float DragSlack();
};

// For components on widgets or above them: the nearest object that has one for an event gets it. A press belongs to the
// widget that it began on, wherever the pointer goes.
struct IPointerHover {
    virtual ~IPointerHover() = default;
    // An object is left only when the pointer is no longer over anything below it.
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerLeave(const PointerEvent& event) = 0;
};
struct IPointerPress {
    virtual ~IPointerPress() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    // Before the click. It also comes when something above the object begins to be dragged; then there is no click.
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};
struct IPointerDrag {
    virtual ~IPointerDrag() = default;
    // When the finger goes down: true when nothing below the object shall hear of the press, as for a list that the
    // finger stops.
    virtual bool TakesPress(const PointerEvent& event) { return false; }
    virtual void OnBeginDrag(const PointerEvent& event) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    // After the release and the click.
    virtual void OnEndDrag(const PointerEvent& event) {}
};
struct IPointerWheel {
    virtual ~IPointerWheel() = default;
    virtual void OnPointerWheel(const PointerEvent& event) = 0;
};

namespace PointerEvents {
// The engine's. Before the players' actions are read: whether a press of the mouse is theirs.
void FindOwnerOfMouse();
// Hands on the input of the frame.
void EachFrame();
}  // namespace PointerEvents
