#pragma once
#include "engine/widgets/Control.h"

class LayoutRect;

// Where a value grows to.
ENUM(SliderDirection, Right, Left, Up, Down);

// A value that is set by pushing a handle. The handle's parent is its track, which it doesn't leave:
//     components: [Image, Slider: {handle: ./Track/Handle, fill: ./Track/Fill, maxValue: 10, isWhole: true}]
class Slider : public Control, public IPointerDrag {
public:
    float minValue = 0;
    float maxValue = 1;
    float value = 0;
    bool isWhole = false;  // takes no fractions
    SliderDirection direction = SliderDirection::Right;
    Ref<LayoutRect> handle;
    Ref<LayoutRect> fill;  // from the beginning of its parent up to the value
    Event<void(float value)> OnValueChanged;

    // The nearest one that is allowed.
    void SetValue(float newValue);

    bool Push(Vector2 towards) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void WhenCreated() override;

protected:
    // How much of the track the handle takes up; 0 when it has a size of its own.
    virtual float HandleLength() const { return 0; }
    void Show();
    // Where the value lies between the least and the greatest, 0 to 1.
    float Part() const;

private:
    bool IsUpright() const { return direction >= SliderDirection::Up; }
    bool IsReversed() const { return direction == SliderDirection::Left || direction == SliderDirection::Down; }
    void SetSpan(LayoutRect& rect, float from, float to) const;
    std::optional<float> PlaceOnTrack(const PointerEvent& event) const;
    void Follow(const PointerEvent& event);

    int m_pointer = 0;  // that moves it; the last one to be put down
    float m_grip = 0;   // where the handle was taken, from its middle, as a part of the track
};

// Shows which part of something long is to be seen, and moves it. Its value goes from 0 to 1.
class Scrollbar : public Slider {
public:
    float length = 0.2f;  // of the visible part

    // Without an event.
    void ShowPart(float position, float visibleLength);

protected:
    float HandleLength() const override { return length; }
};
