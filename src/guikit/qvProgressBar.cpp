/*
 * Draws a bar filled according to where rawValue lies between minValue and maxValue, and lets
 * players change it when actAsSlider is set. Mouse, wheel and arrow keys all go through SetValue,
 * which clamps and drops changes too small to matter. OnValueChanged then invalidates the control,
 * signals the hierarchy and raises ValueChanged, in that order.
 */
#include "guikit/qvProgressBar.h"

#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvSprite.h"

CLASS(qvProgressBar, qvControl, atlas, backgroundSprite, progressSprite, progressColor, rawValue, minValue, maxValue,
      fillMode, progressFillDirection, padding, actAsSlider);
PROPERTIES(qvProgressBar, Value);
EVENTS(qvProgressBar, ValueChanged);

void qvProgressBar::WhenCreated() {
    setDefaultSize();
    qvControl::WhenCreated();
}

void qvProgressBar::setDefaultSize() {
    const qvAtlasItemInfo* sprite = Atlas() ? Atlas()->Item(backgroundSprite) : nullptr;
    // Only a size of exactly zero is replaced, so a later change of sprite keeps a size that was
    // set.
    if (sprite && size == Vector2()) SetSize(sprite->sizeInPixels);
}

void qvProgressBar::SetBackgroundSprite(const std::string& value) {
    if (backgroundSprite == value) return;
    backgroundSprite = value;
    setDefaultSize();
    Invalidate();
}

void qvProgressBar::SetValue(float value) {
    value = Mathf::Clamp(value, minValue, maxValue);
    // A nearly equal value is dropped without an event and rawValue keeps its old number.
    if (Mathf::Approximately(value, rawValue)) return;
    rawValue = value;
    OnValueChanged();
}

void qvProgressBar::OnValueChanged() {
    Invalidate();
    SignalHierarchy("OnValueChanged", {this, rawValue});
    ValueChanged(this, rawValue);
}

void qvProgressBar::SetMinValue(float value) {
    if (minValue == value) return;
    // The new bound must be stored first, because SetValue clamps against it. Raising it from 0 to
    // 0.5 with rawValue 0.25 moves the value to 0.5 and raises ValueChanged.
    minValue = value;
    if (rawValue < value) SetValue(value);
    Invalidate();
}

void qvProgressBar::SetMaxValue(float value) {
    if (maxValue == value) return;
    maxValue = value;
    if (rawValue > value) SetValue(value);
    // Even when rawValue stays, its share of the range is another one, so the fill has to be drawn
    // anew.
    Invalidate();
}

// --- Drawing ---

void qvProgressBar::OnRebuildRenderData() {
    if (!Atlas()) return;
    qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                               ApplyOpacity(IsEnabled() ? color : disabledColor));
    renderProgressFill();
}

void qvProgressBar::renderProgressFill() {
    const qvAtlasItemInfo* sprite = Atlas()->Item(progressSprite);
    if (!sprite) return;
    float part = (rawValue - minValue) / (maxValue - minValue);
    Vector2 inner = size - Vector2(padding.horizontal(), padding.vertical());
    bool isStretched = fillMode == qvProgressFillMode::Stretch;
    // Stretch narrows the sprite itself: a quarter of 200 gives 50. It never gets narrower than
    // its side borders together, so a border sum of 16 leaves 16 at the minimum value.
    if (isStretched) inner.x = std::max(static_cast<float>(sprite->border.horizontal()), inner.x * part);
    qvSprite::renderPart(m_renderData, this, Atlas(), sprite,
                         {.color = ApplyOpacity(IsEnabled() ? progressColor : disabledColor),
                          .size = inner,
                          .offset = Vector3(padding.left, -padding.top),
                          .fillDirection = progressFillDirection,
                          .fillAmount = isStretched ? 1 : part,
                          .invertFill = progressFillDirection == qvFillDirection::Vertical});
}

// --- Input ---

float qvProgressBar::getValueFromMouseEvent(const qvMouseEventArgs* args) const {
    // The ends lie at half height, inside the padding, so the padding doesn't count as part of the
    // range.
    Vector3 left = PointInWorld({static_cast<float>(padding.left), size.y / 2});
    Vector3 right = PointInWorld({size.x - static_cast<float>(padding.right), size.y / 2});
    std::optional<float> part = PartAlong(args->Ray, left, right);
    // Halfway along a range of 10 to 30 gives 20. When the ray yields no part, the old value comes
    // back and SetValue does nothing.
    return part ? minValue + *part * (maxValue - minValue) : rawValue;
}

void qvProgressBar::OnMouseDown(qvMouseEventArgs* args) {
    if (actAsSlider && HasFlag(args->Buttons, qvMouseButtons::Left)) {
        Focus();
        SetValue(getValueFromMouseEvent(args));
        // The event is marked before the base class gets it, which still happens.
        args->Use();
    }
    qvControl::OnMouseDown(args);
}

void qvProgressBar::OnMouseMove(qvMouseEventArgs* args) {
    if (actAsSlider && HasFlag(args->Buttons, qvMouseButtons::Left)) {
        SetValue(getValueFromMouseEvent(args));
        args->Use();
    }
    qvControl::OnMouseMove(args);
}

void qvProgressBar::OnMouseWheel(qvMouseEventArgs* args) {
    if (actAsSlider) {
        // A notch is a tenth of the range, and a positive WheelDelta lowers the value: 1 turns 0.5
        // into 0.4 on a range of 0 to 1. Deltas that round to 0 change nothing, yet the event is
        // used up.
        SetValue(rawValue + (maxValue - minValue) * 0.1f * Mathf::Round(-args->WheelDelta));
        args->Use();
    }
    qvControl::OnMouseWheel(args);
}

void qvProgressBar::OnKeyDown(qvKeyEventArgs* args) {
    bool isMore = args->KeyCode == KeyCode::RightArrow, isLess = args->KeyCode == KeyCode::LeftArrow;
    if (actAsSlider && (isMore || isLess)) {
        // A range of 0 to 50 moves by 5 per key press, and SetValue stops it at the ends.
        SetValue(rawValue + (maxValue - minValue) * (isMore ? 0.1f : -0.1f));
        args->Use();
    }
    qvControl::OnKeyDown(args);
}
