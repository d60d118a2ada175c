/*
 * Defines what is handed to a control's handlers when something happens to it. All kinds share a
 * source and a Used mark, and each adds its own details. Touches derive from mouse events, so a
 * handler written for the mouse can take them as well.
 */
#pragma once
#include "engine/Core.h"
#include "engine/math/Ray.h"
#include "guikit/qvTouchInfo.h"

class qvControl;
// Declared with its underlying type, so it can be stored by value here without its header.
enum class KeyCode : int;

// Powers of two, so several buttons fit into one value: left and right together are 3.
FLAGS(qvMouseButtons, None = 0, Left = 1, Right = 2, Middle = 4);
ENUM(qvDragDropState, None = 0, Dragging = 1, Dropped = 2, Denied = 3, Cancelled = 4, CancelledNoTarget = 5);

// What happened to a control. Used, it is handled: ancestors still pass it on, but raise nothing.
class qvControlEventArgs : public Object {
public:
    explicit qvControlEventArgs(qvControl* source);
    // Nothing in this class takes the mark back, so one object serves for one event.
    void Use() { Used = true; }

    Ref<qvControl> Source;
    bool Used = false;
};

class qvFocusEventArgs : public qvControlEventArgs {
public:
    qvFocusEventArgs(qvControl* gotFocus, qvControl* lostFocus, bool allowScrolling);
    // The control that got the focus is the source itself and isn't stored twice.
    qvControl* GotFocus() const { return Source; }

    Ref<qvControl> LostFocus;
    bool AllowScrolling;
};

class qvDragEventArgs : public qvControlEventArgs {
public:
    explicit qvDragEventArgs(qvControl* source) : qvControlEventArgs(source) {}
    qvDragEventArgs(qvControl* source, qvDragDropState state, Object* data, const ::Ray& ray, Vector2 position)
        : qvControlEventArgs(source), State(state), Data(data), Position(position), Ray(ray) {}

    qvDragDropState State = qvDragDropState::None;
    Ref<Object> Data;
    Vector2 Position;
    // Set by neither constructor, so it stays null until someone fills it in.
    Ref<qvControl> Target;
    ::Ray Ray;
};

class qvKeyEventArgs : public qvControlEventArgs {
public:
    qvKeyEventArgs(qvControl* source, ::KeyCode keyCode, bool control, bool shift, bool alt)
        : qvControlEventArgs(source), KeyCode(keyCode), Control(control), Shift(shift), Alt(alt) {}
    std::string ToString() const;

    ::KeyCode KeyCode;
    // The constructor doesn't take it: it is 0 unless the sender sets it afterwards, and ToString
    // leaves it out.
    char16_t Character = 0;
    bool Control;
    bool Shift;
    bool Alt;
};

class qvMouseEventArgs : public qvControlEventArgs {
public:
    explicit qvMouseEventArgs(qvControl* source) : qvControlEventArgs(source) {}
    qvMouseEventArgs(qvControl* source, qvMouseButtons buttons, int clicks, const ::Ray& ray, Vector2 position,
                     float wheelDelta)
        : qvControlEventArgs(source),
          Buttons(buttons),
          Clicks(clicks),
          WheelDelta(wheelDelta),
          Position(position),
          Ray(ray) {}

    // These defaults are what the constructor with only a source leaves: no button, no clicks, no
    // movement.
    qvMouseButtons Buttons = qvMouseButtons::None;
    int Clicks = 0;
    float WheelDelta = 0;
    // Not among the constructor's arguments, so the sender sets it afterwards, as the touch event
    // does in its own constructor.
    Vector2 MoveDelta;
    Vector2 Position;
    ::Ray Ray;
};

// As far as the finger went in the time of the game's frame.
Vector2 MovementInFrame(const qvTouchInfo& touch);

class qvTouchEventArgs : public qvMouseEventArgs {
public:
    explicit qvTouchEventArgs(qvControl* source) : qvMouseEventArgs(source) {}
    qvTouchEventArgs(qvControl* source, const qvTouchInfo& touch, const ::Ray& ray);
    qvTouchEventArgs(qvControl* source, std::vector<qvTouchInfo> touches, const ::Ray& ray);
    // False for an event made from a source alone, whose list is empty.
    bool IsMultiTouch() const { return Touches.size() > 1; }

    // The first of Touches when the event was built from touches; a handler for one finger needs
    // only this.
    qvTouchInfo Touch;
    std::vector<qvTouchInfo> Touches;
};
