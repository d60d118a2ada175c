#include "guikit/qvSlider.h"

CLASS(qvSlider, qvControl, atlas, backgroundSprite, orientation, rawValue, minValue, maxValue, stepSize, scrollSize,
      thumb, fillIndicator, fillMode, fillPadding, thumbOffset, rightToLeft);

void qvSlider::SetValue(float value) { NotBuiltYet(); }
void qvSlider::SetMinValue(float value) { NotBuiltYet(); }
void qvSlider::SetMaxValue(float value) { NotBuiltYet(); }
void qvSlider::SetStepSize(float value) { NotBuiltYet(); }
void qvSlider::SetThumb(qvControl* value) { NotBuiltYet(); }
void qvSlider::OnValueChanged() { NotBuiltYet(); }
void qvSlider::OnRebuildRenderData() { NotBuiltYet(); }
