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
    float rawValue = 10;
    float minValue = 0;
    float maxValue = 100;
    float stepSize = 1;
    float scrollSize = 1;
    Ref<qvControl> thumb;
    Ref<qvControl> fillIndicator;
    qvProgressFillMode fillMode = qvProgressFillMode::Fill;
    qvRectOffset fillPadding;
    Vector2 thumbOffset;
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

    virtual void OnValueChanged();
    void OnRebuildRenderData() override;
};
