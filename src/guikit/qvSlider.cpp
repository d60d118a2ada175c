/*
 * Lets players pick a value by placing a thumb on a line, and shows it with the thumb and an
 * optional fill. Input ends in SetValue, which rounds and bounds the value and calls
 * OnValueChanged only for a real change; that moves the indicators before listeners are told.
 * getEndPoints defines the line for both directions, from value to thumb and from mouse to value,
 * so the two agree on where the minimum lies.
 */
#include "guikit/qvSlider.h"

#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvSprite.h"

CLASS(qvSlider, qvControl, atlas, backgroundSprite, orientation, rawValue, minValue, maxValue, stepSize, scrollSize,
      thumb, fillIndicator, fillMode, fillPadding, thumbOffset, rightToLeft);
PROPERTIES(qvSlider, Value);
EVENTS(qvSlider, ValueChanged);

void qvSlider::WhenEnabled() {
    // Comes first, so that the base class and the indicators find a size to work with.
    if (size == Vector2()) size = {100, 25};
    qvControl::WhenEnabled();
    updateValueIndicators();
}

void qvSlider::OnSizeChanged() {
    qvControl::OnSizeChanged();
    updateValueIndicators();
}

void qvSlider::SetValue(float value) {
    // Bounding comes after rounding, so a bound that is no whole step can still be reached: with
    // steps of 10 and a maximum of 25, 27 rounds to 30 and ends at 25.
    value = Mathf::Clamp(RoundToNearest(value, stepSize), minValue, maxValue);
    if (Mathf::Approximately(value, rawValue)) return;
    // Stored before anyone is told, so a listener that sets the same value again stops at the
    // check above instead of going round forever.
    rawValue = value;
    OnValueChanged();
}

void qvSlider::OnValueChanged() {
    Invalidate();
    updateValueIndicators();
    SignalHierarchy("OnValueChanged", {this, rawValue});
    ValueChanged(this, rawValue);
}

void qvSlider::SetMinValue(float value) {
    if (minValue == value) return;
    minValue = value;
    if (rawValue < value) SetValue(value);
    // Needed even if the value didn't change, as its share of the range did: 50 is half of 0 to
    // 100, but a fifth of the way once the minimum is 37.5.
    updateValueIndicators();
    Invalidate();
}

void qvSlider::SetMaxValue(float value) {
    if (maxValue == value) return;
    maxValue = value;
    if (rawValue > value) SetValue(value);
    updateValueIndicators();
    Invalidate();
}

void qvSlider::SetStepSize(float value) {
    value = std::max(value, 0.0f);
    if (stepSize == value) return;
    stepSize = value;
    SetValue(Quantize(rawValue, stepSize));
    Invalidate();
}

void qvSlider::SetThumb(qvControl* value) { ChangeIndicators(thumb, value); }

void qvSlider::OnRebuildRenderData() {
    if (Atlas())
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(IsEnabled() ? color : disabledColor));
}

// --- Thumb and fill ---

void qvSlider::updateValueIndicators() {
    // Equal bounds leave nothing to choose, and the share below would divide by zero.
    bool hasRange = !Mathf::Approximately(minValue, maxValue);
    for (qvControl* indicator : {thumb.Get(), fillIndicator.Get()})
        if (indicator) indicator->SetIsVisible(hasRange);
    if (!hasRange) return;
    float part = (rawValue - minValue) / (maxValue - minValue);
    // They are created after the slider.
    if (thumb && thumb->WasCreated()) PlaceThumb(part);
    if (fillIndicator && fillIndicator->WasCreated()) PlaceFill(part);
}

// Along the middle, from where the smallest value is to the largest.
std::pair<Vector3, Vector3> qvSlider::getEndPoints() const {
    // Local y runs downward, so a vertical slider starts at size.y, its bottom, and grows upward.
    // Here rightToLeft has no effect.
    if (IsVertical()) return {PointInWorld({size.x / 2, size.y}), PointInWorld({size.x / 2, 0})};
    Vector3 left = PointInWorld({0, size.y / 2}), right = PointInWorld({size.x, size.y / 2});
    return rightToLeft ? std::pair(right, left) : std::pair(left, right);
}

void qvSlider::PlaceThumb(float part) {
    auto [start, end] = getEndPoints();
    thumb->transform()->SetPosition(start + (end - start) * part + Vector3(thumbOffset) * PixelsToUnits());
    if (IsVertical()) return;
    Vector3 local = thumb->transform()->LocalPosition();
    thumb->transform()->SetLocalPosition({local.x, 0, local.z});
}

void qvSlider::PlaceFill(float part) {
    const qvRectOffset& edge = fillPadding;
    Vector2 filled = size;
    auto y = static_cast<float>(edge.top);
    auto* sprite = As<qvSprite>(fillIndicator.Get());
    if (sprite && fillMode == qvProgressFillMode::Fill) {
        sprite->SetFillDirection(IsVertical() ? qvFillDirection::Vertical : qvFillDirection::Horizontal);
        // An inverted fill keeps the far end of the axis. In qvSlicedSprite that is the right or,
        // as its lines run down from the top, the bottom, so a vertical fill rises.
        sprite->SetInvertFill(rightToLeft || IsVertical());
        sprite->SetFillAmount(part);
    } else if (IsVertical()) {
        // Without a partial fill the control itself is resized: with no padding, a height of 100
        // and a part of 0.25 give a height of 25, placed at 75.
        filled.y *= part;
        y = size.y - (filled.y - static_cast<float>(edge.vertical()));
    } else {
        filled.x *= part;
    }
    fillIndicator->SetSize(filled - Vector2(edge.horizontal(), edge.vertical()));
    fillIndicator->SetRelativePosition({static_cast<float>(edge.left), y, 0});
}

// --- Input ---

float qvSlider::getValueFromMouseEvent(const qvMouseEventArgs* args) const {
    auto [start, end] = getEndPoints();
    std::optional<float> part = PartAlong(args->Ray, start, end);
    // A part of 0.25 between 0 and 100 is 25. If the ray yields no part, the present value is
    // kept.
    return part ? minValue + *part * (maxValue - minValue) : rawValue;
}

void qvSlider::OnMouseDown(qvMouseEventArgs* args) {
    if (!HasFlag(args->Buttons, qvMouseButtons::Left)) {
        qvControl::OnMouseDown(args);
        return;
    }
    Focus();
    SetValue(getValueFromMouseEvent(args));
    args->Use();
    Signal("OnMouseDown", {this, args});
    raiseMouseDownEvent(args);
}

void qvSlider::OnMouseMove(qvMouseEventArgs* args) {
    if (!HasFlag(args->Buttons, qvMouseButtons::Left)) {
        qvControl::OnMouseMove(args);
        return;
    }
    SetValue(getValueFromMouseEvent(args));
    args->Use();
    Signal("OnMouseMove", {this, args});
    raiseMouseMoveEvent(args);
}

void qvSlider::OnMouseWheel(qvMouseEventArgs* args) {
    // The same turn works in opposite directions: with a scrollSize of 5, a WheelDelta of 1 adds 5
    // to a vertical slider and takes 5 from a horizontal one.
    SetValue(rawValue + scrollSize * args->WheelDelta * (IsVertical() ? 1 : -1));
    args->Use();
    Signal("OnMouseWheel", {args});
    raiseMouseWheelEvent(args);
}

void qvSlider::OnKeyDown(qvKeyEventArgs* args) {
    if (args->Used) return;
    // The arrows follow the screen, not the value: when rightToLeft is set, the left arrow raises
    // it.
    KeyCode more = IsVertical() ? KeyCode::UpArrow : rightToLeft ? KeyCode::LeftArrow : KeyCode::RightArrow;
    KeyCode less = IsVertical() ? KeyCode::DownArrow : rightToLeft ? KeyCode::RightArrow : KeyCode::LeftArrow;
    if (args->KeyCode != more && args->KeyCode != less) {
        qvControl::OnKeyDown(args);
        return;
    }
    SetValue(rawValue + (args->KeyCode == more ? scrollSize : -scrollSize));
    args->Use();
}
