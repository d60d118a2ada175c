#include "guikit/qvProgressBar.h"

CLASS(qvProgressBar, qvControl, atlas, backgroundSprite, progressSprite, progressColor, rawValue, minValue, maxValue,
      fillMode, progressFillDirection, padding, actAsSlider);

void qvProgressBar::OnValueChanged() {
    Invalidate();
    SignalHierarchy("OnValueChanged", {this, rawValue});
    ValueChanged(this, rawValue);
}

void qvProgressBar::SetBackgroundSprite(const std::string& value) { NotBuiltYet(); }
void qvProgressBar::SetValue(float value) { NotBuiltYet(); }
void qvProgressBar::SetMinValue(float value) { NotBuiltYet(); }
void qvProgressBar::SetMaxValue(float value) { NotBuiltYet(); }
void qvProgressBar::OnRebuildRenderData() { NotBuiltYet(); }
