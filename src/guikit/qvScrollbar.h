#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"

// Shows which part of something long can be seen, and lets players choose it. It draws nothing itself: its track, its
// thumb and the buttons at its ends are controls of their own.
class qvScrollbar : public qvControl {
public:
    Event<PropertyChangedEventHandler<float>> ValueChanged;

    bool ControlledByRightStick = false;
    qvControlOrientation orientation = qvControlOrientation::Horizontal;
    float rawValue = 1;
    float minValue = 0;
    float maxValue = 100;
    float stepSize = 1;
    float scrollSize = 1;  // how much can be seen at a time
    float increment = 1;
    Ref<qvControl> thumb;
    Ref<qvControl> track;
    Ref<qvControl> incButton;
    Ref<qvControl> decButton;
    qvRectOffset thumbPadding;  // only along the bar
    bool autoHide = false;      // while all can be seen

    // While those who hear of the new value are told.
    bool IsBeingMovedByRightStick = false;

    float Value() const { return rawValue; }
    // At most to where the end can be seen.
    void SetValue(float value);
    float MinValue() const { return minValue; }
    void SetMinValue(float value) { ChangeRange(minValue, value); }
    float MaxValue() const { return maxValue; }
    void SetMaxValue(float value) { ChangeRange(maxValue, value); }
    float ScrollSize() const { return scrollSize; }
    void SetScrollSize(float value) { ChangeRange(scrollSize, std::max(value, 0.0f)); }
    float StepSize() const { return stepSize; }
    void SetStepSize(float value) { ChangeRange(stepSize, std::max(value, 0.0f)); }
    // Of the buttons, the arrow keys, the wheel and the stick.
    float IncrementAmount() const { return increment; }
    void SetIncrementAmount(float value) { increment = std::max(value, 0.0f); }
    qvControlOrientation Orientation() const { return orientation; }
    void SetOrientation(qvControlOrientation value) { Change(orientation, value); }
    qvControl* Thumb() const { return thumb; }
    void SetThumb(qvControl* value) { Change(thumb, value); }
    qvControl* Track() const { return track; }
    void SetTrack(qvControl* value) { Change(track, value); }
    qvControl* IncButton() const { return incButton; }
    void SetIncButton(qvControl* value) { ChangeButton(incButton, value); }
    qvControl* DecButton() const { return decButton; }
    void SetDecButton(qvControl* value) { ChangeButton(decButton, value); }
    qvRectOffset ThumbPadding() const { return thumbPadding; }
    void SetThumbPadding(qvRectOffset value);
    bool AutoHide() const { return autoHide; }
    void SetAutoHide(bool value);

    virtual void OnValueChanged();
    bool CanFocus() const override { return (IsEnabled() && IsVisible()) || qvControl::CanFocus(); }
    Vector2 CalculateMinimumSize() const override;
    void OnRebuildRenderData() override { updateThumb(); }
    void OnSizeChanged() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseHover(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    bool IsVertical() const { return orientation == qvControlOrientation::Vertical; }
    // Of a size or place, the part along the bar.
    float& Along(Vector2& size) const { return IsVertical() ? size.y : size.x; }
    float Along(const Vector2& size) const { return IsVertical() ? size.y : size.x; }
    void ChangeRange(float& field, float value);
    void ChangeButton(Ref<qvControl>& button, qvControl* value);
    void ListenToButtons(bool listen);
    void incrementPressed(qvControl* button, qvMouseEventArgs* args);
    void decrementPressed(qvControl* button, qvMouseEventArgs* args);
    float adjustValue(float value) const;
    void doAutoHide();
    void updateThumb();
    float PaddingAlong() const;
    float ThumbLength() const;  // with its padding
    void updateFromTrackClick(const qvMouseEventArgs* args);
    float getValueFromMouseEvent(const qvMouseEventArgs* args);
    bool IsFromButton(const qvMouseEventArgs* args) const;

    Vector3 m_thumbMouseOffset;  // in the world, from where the thumb is held to its middle
};
