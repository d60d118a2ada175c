/*
 * Declares a bar that shows a value within a range and can serve as a slider. Changes should go
 * through the setters, since the public fields neither clamp nor tell listeners.
 */
#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"

// Shows how far something has come.
class qvProgressBar : public qvControl {
public:
    Event<PropertyChangedEventHandler<float>> ValueChanged;

    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    std::string progressSprite;
    Color32 progressColor{255, 255, 255, 255};
    // SetValue keeps it within minValue and maxValue; a direct write can leave that range.
    float rawValue = 0.25f;
    float minValue = 0;
    float maxValue = 1;
    // Stretch resizes the sprite to the value's share; otherwise the sprite keeps its size and is
    // filled in part.
    qvProgressFillMode fillMode = qvProgressFillMode::Stretch;
    qvFillDirection progressFillDirection = qvFillDirection::Horizontal;
    // Takes room from the fill and from the slider's track, but not from the background.
    qvRectOffset padding;
    bool actAsSlider = false;  // players may change it

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value);
    const std::string& ProgressSprite() const { return progressSprite; }
    void SetProgressSprite(const std::string& value) { Change(progressSprite, value); }
    Color32 ProgressColor() const { return progressColor; }
    void SetProgressColor(Color32 value) { Change(progressColor, value); }
    float Value() const { return rawValue; }
    void SetValue(float value);
    float MinValue() const { return minValue; }
    // Raises ValueChanged only if the new bound pushes the value along.
    void SetMinValue(float value);
    float MaxValue() const { return maxValue; }
    void SetMaxValue(float value);

    qvProgressFillMode FillMode() const { return fillMode; }
    void SetFillMode(qvProgressFillMode value) { Change(fillMode, value); }
    qvFillDirection ProgressFillDirection() const { return progressFillDirection; }
    void SetProgressFillDirection(qvFillDirection value) { Change(progressFillDirection, value); }
    qvRectOffset Padding() const { return padding; }
    void SetPadding(qvRectOffset value) { Change(padding, value); }
    bool ActAsSlider() const { return actAsSlider; }
    // Drawing doesn't depend on this, so nothing is invalidated.
    void SetActAsSlider(bool value) { actAsSlider = value; }

    // An override must call this one, or the redraw, the hierarchy's signal and ValueChanged are
    // all left out.
    virtual void OnValueChanged();
    void OnRebuildRenderData() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void WhenCreated() override;

private:
    // Does nothing without a background sprite or when a size is already set.
    void setDefaultSize();
    void renderProgressFill();
    float getValueFromMouseEvent(const qvMouseEventArgs* args) const;
};
