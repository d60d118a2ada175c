#pragma once
#include "engine/input/InputControlType.h"
#include "engine/input/Touch.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

class InputDevice;
class TouchManager;

ENUM(TouchControlAnchor, TopLeft, CenterLeft, BottomLeft, TopCenter, Center, BottomCenter, TopRight, CenterRight,
     BottomRight);
// Percent are those of the screen's width and height, or of its shorter side where the aspect is locked.
ENUM(TouchUnitType, Percent, Pixels);
// The stick of the virtual device that a control moves.
ENUM(TouchControlAnalogTarget, None = 0, LeftStick = 1, RightStick = 2, RightStick2 = 3, RightStick3 = 4, Both = 5,
     RightStick4 = 6);

// A button, stick or area on the touch screen. Its place is an offset from a corner, a side or the middle of the
// screen.
class TouchControl : public Component {
public:
    using ButtonTarget = InputControlType;
    using AnalogTarget = TouchControlAnalogTarget;

    TouchControlAnchor anchor = TouchControlAnchor::BottomRight;
    Vector2 offset;
    TouchUnitType offsetUnitType = TouchUnitType::Percent;
    bool lockAspectRatio = true;

    Vector2 Offset() const { return offset; }
    void SetOffset(Vector2 value);
    // Is placed and measured anew before the next touches.
    void SetDirty() { m_isDirty = true; }
    // As if the finger had been lifted; it has to be before it counts again.
    void ForceTouchEnded();
    bool HasTouch() const { return m_touch.has_value(); }

    // Every touch comes to every control, which takes it or leaves it.
    virtual void TouchBegan(const Touch& touch) = 0;
    virtual void TouchMoved(const Touch& touch) = 0;
    virtual void TouchEnded(const Touch& touch) = 0;
    // What it covers.
    virtual Rect WorldRect() const = 0;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

protected:
    friend class TouchManager;

    // Places the control; the object itself is there already.
    virtual void Configure() {}
    // Once a frame, after the touches: sets what is pushed.
    virtual void Submit(InputDevice& device) = 0;

    bool IsOwn(const Touch& touch) const { return m_touch && m_touch->fingerId == touch.fingerId; }
    static void SubmitStick(InputDevice& device, AnalogTarget target, Vector2 value);

    std::optional<Touch> m_touch;  // that it has taken

private:
    void Hear(const Touch& touch);

    int m_refusedFinger = -1;
    bool m_isDirty = true;
    bool m_isHidden = false;
};
