#pragma once
#include "engine/input/TouchSprite.h"

// A button on the touch screen.
class TouchButtonControl : public TouchControl {
public:
    ButtonTarget target = ButtonTarget::Action1;
    bool allowSlideToggle = true;  // a finger that slides onto it presses it, unless it holds another control
    bool toggleOnLeave = false;    // one that leaves it lets go
    bool pressureSensitive = false;
    float reach = 1;  // how many times as large as its picture it is for fingers
    TouchSprite button;

    bool IsPressed() const { return m_value > 0; }

    void TouchBegan(const Touch& touch) override;
    void TouchMoved(const Touch& touch) override;
    void TouchEnded(const Touch& touch) override;
    Rect WorldRect() const override { return button.WorldRect(reach); }

protected:
    void Configure() override;
    void Submit(InputDevice& device) override;

private:
    bool IsMeantBy(Vector2 finger) const;
    void Take(const Touch& touch);
    void Release();

    float m_value = 0;
};
