/*
 * Declares a slider whose state is a bounded, stepped value and the controls that show it. The
 * setters keep the two in step: those that affect where the thumb or the fill lies go through
 * ChangeIndicators or place them anew themselves, while the rest use plain Change. The thumb and
 * the fill are separate controls that the slider only moves, resizes, hides or fills.
 */
#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"

// A value that players set by moving a thumb.
class qvSlider : public qvControl {
public:
    Event<PropertyChangedEventHandler<float>> ValueChanged;

    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    qvControlOrientation orientation = qvControlOrientation::Horizontal;
    // Writing this directly skips the rounding, the bounds and the events of SetValue.
    float rawValue = 10;
    float minValue = 0;
    float maxValue = 100;
    float stepSize = 1;
    // How far an arrow key or a WheelDelta of 1 goes. The sum is then rounded to stepSize, so with
    // steps of 5 a scrollSize of 1 takes 10 to 11 and back to 10.
    float scrollSize = 1;
    Ref<qvControl> thumb;
    Ref<qvControl> fillIndicator;
    qvProgressFillMode fillMode = qvProgressFillMode::Fill;
    qvRectOffset fillPadding;
    // Scaled by PixelsToUnits before it is added to the thumb's position in the world.
    Vector2 thumbOffset;
    // Swaps the ends of a horizontal slider, for the thumb, the mouse and the arrow keys alike.
    bool rightToLeft = false;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, value); }
    float Value() const { return rawValue; }
    // The nearest step within the bounds.
    void SetValue(float value);
    float MinValue() const { return minValue; }
    void SetMinValue(float value);
    float MaxValue() const { return maxValue; }
    void SetMaxValue(float value);
    float StepSize() const { return stepSize; }
    void SetStepSize(float value);
    qvControl* Thumb() const { return thumb; }
    void SetThumb(qvControl* value);

    float ScrollSize() const { return scrollSize; }
    void SetScrollSize(float value) { Change(scrollSize, std::max(value, 0.0f)); }
    qvControlOrientation Orientation() const { return orientation; }
    void SetOrientation(qvControlOrientation value) { ChangeIndicators(orientation, value); }
    // Shows how far the value is from the minimum.
    qvControl* Progress() const { return fillIndicator; }
    void SetProgress(qvControl* value) { ChangeIndicators(fillIndicator, value); }
    qvProgressFillMode FillMode() const { return fillMode; }
    void SetFillMode(qvProgressFillMode value) { Change(fillMode, value); }
    qvRectOffset FillPadding() const { return fillPadding; }
    void SetFillPadding(qvRectOffset value) { ChangeIndicators(fillPadding, value); }
    Vector2 ThumbOffset() const { return thumbOffset; }
    void SetThumbOffset(Vector2 value) { ChangeIndicators(thumbOffset, value); }
    bool RightToLeft() const { return rightToLeft; }
    void SetRightToLeft(bool value) { ChangeIndicators(rightToLeft, value); }

    virtual void OnValueChanged();
    // Being enabled and visible is enough; the base class is asked only if that fails.
    bool CanFocus() const override { return (IsEnabled() && IsVisible()) || qvControl::CanFocus(); }
    void OnRebuildRenderData() override;
    void OnSizeChanged() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    // Places the indicators again, since updateValueIndicators passes over those not yet created.
    void WhenStarted() override { updateValueIndicators(); }
    void WhenEnabled() override;

private:
    // The type is taken from the field alone, so a plain qvControl pointer converts to the Ref of
    // thumb or fillIndicator. The field must be set before the indicators are placed, as they read
    // it.
    template <class T>
    void ChangeIndicators(T& field, std::type_identity_t<T> value) {
        if (field == value) return;
        field = std::move(value);
        Invalidate();
        updateValueIndicators();
    }
    bool IsVertical() const { return orientation == qvControlOrientation::Vertical; }
    void updateValueIndicators();
    void PlaceThumb(float part);
    void PlaceFill(float part);
    std::pair<Vector3, Vector3> getEndPoints() const;
    float getValueFromMouseEvent(const qvMouseEventArgs* args) const;
};
