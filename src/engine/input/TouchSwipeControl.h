#pragma once
#include "engine/input/TouchStickControl.h"

// An area of the touch screen in which a finger's movement counts, wherever it begins.
class TouchSwipeControl : public TouchControl {
public:
    TouchUnitType areaUnitType = TouchUnitType::Percent;
    Rect activeArea = {25, 25, 50, 50};  // from the lower left corner of the screen
    float distance = 10;                 // of a swipe, in percent of the screen's shorter side
    bool oneSwipePerTouch = false;
    TouchControlSnapAngles snapAngles = TouchControlSnapAngles::None;

    AnalogTarget target = AnalogTarget::None;  // shows the direction for as long as the finger stays
    ButtonTarget upTarget = ButtonTarget::None;
    ButtonTarget downTarget = ButtonTarget::None;
    ButtonTarget leftTarget = ButtonTarget::None;
    ButtonTarget rightTarget = ButtonTarget::None;
    ButtonTarget tapTarget = ButtonTarget::None;  // a touch that ends without a swipe

    void TouchBegan(const Touch& touch) override;
    void TouchMoved(const Touch& touch) override;
    void TouchEnded(const Touch& touch) override;
    Rect WorldRect() const override;

protected:
    void Submit(InputDevice& device) override;

private:
    ButtonTarget TargetOf(Vector2 direction) const;

    Vector2 m_lastPosition;  // in pixels
    Vector2 m_direction;
    ButtonTarget m_pressed = ButtonTarget::None;  // for one frame
    bool m_hasSwiped = false;
};
