#pragma once
#include "engine/input/TouchSprite.h"
#include "engine/math/AnimationCurve.h"

// The directions that a stick or a swipe can take; None for any.
ENUM(TouchControlSnapAngles, None = 0, Four = 4, Eight = 8, Sixteen = 16);
ENUM(TouchControlLockAxis, None, Horizontal, Vertical);

// A stick on the touch screen: a ring with a knob in it that follows the finger.
class TouchStickControl : public TouchControl {
public:
    TouchUnitType areaUnitType = TouchUnitType::Percent;
    Rect activeArea = {0, 0, 50, 100};  // from the lower left corner of the screen, without the other controls in it

    AnalogTarget target = AnalogTarget::LeftStick;
    TouchControlSnapAngles snapAngles = TouchControlSnapAngles::None;
    TouchControlLockAxis lockToAxis = TouchControlLockAxis::None;
    float lowerDeadZone = 0.1f;
    float upperDeadZone = 0.9f;
    AnimationCurve inputCurve;       // from the finger's way to the force, both 0 to 1; empty for an even one
    bool allowDragging = false;      // the ring follows a finger that goes too far
    bool snapToInitialTouch = true;  // and comes to where it begins
    bool resetWhenDone = true;
    float resetDuration = 0.1f;

    TouchSprite ring;
    TouchSprite knob;
    float knobRange = 7.5f;  // in the unit of the ring's size

    // Where the last touch began and ended, in pixels.
    Vector3 touchStartPos;
    Vector3 touchEndPos;

    // Without its dead zone.
    Vector2 GetCurrentValue() const;
    Vector2 RingPosition() const { return ring.Object() ? ring.Position() : Vector2(transform()->Position()); }

    // From where the finger's way is measured.
    Vector2 Middle() const { return m_beganPosition; }
    // Moves it there, if it is one that follows its finger.
    void FloatTo(Vector2 middle) {
        if (allowDragging) m_beganPosition = middle;
    }

    // Whether an element of the interface that is pressed alone lies there, and no control below it. Tagged
    // "IgnoreTouch".
    static bool IsClickOnIgnoreUI(const Touch& touch);
    static bool CheckSinglePointClickOnIgnoreUI(float x, float y);

    void TouchBegan(const Touch& touch) override;
    void TouchMoved(const Touch& touch) override;
    void TouchEnded(const Touch& touch) override;
    Rect WorldRect() const override { return ring.WorldRect(); }

protected:
    void Configure() override;
    void Submit(InputDevice& device) override;

private:
    bool IsInActiveArea(Vector2 position) const;
    void ReturnToRest();
    float WorldKnobRange() const;

    Vector2 m_restPosition, m_beganPosition;
    Vector2 m_value;
    float m_ringResetSpeed = 0, m_knobResetSpeed = 0;
};

// The nearest of the directions.
Vector2 SnapTo(Vector2 value, TouchControlSnapAngles angles);
