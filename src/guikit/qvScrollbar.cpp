/*
 * Keeps a value within a range and a thumb in step with it. Mouse, wheel, keys, buttons and the
 * right stick all end in SetValue, which bounds and rounds the value, tells listeners if it
 * changed, then updates the thumb and the automatic hiding. Dragging goes the other way:
 * getValueFromMouseEvent reads a place on the track, and OnMouseMove undoes the arithmetic of
 * updateThumb, so those two must change together. The buttons are heard through handlers that
 * ListenToButtons adds and removes as the bar is enabled and disabled.
 */
#include "guikit/qvScrollbar.h"

#include "core/OrvikTime.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvPivotExtensions.h"

CLASS(qvScrollbar, qvControl, ControlledByRightStick, orientation, rawValue, minValue, maxValue, stepSize, scrollSize,
      increment, thumb, track, incButton, decButton, thumbPadding, autoHide);
PROPERTIES(qvScrollbar, Value);
EVENTS(qvScrollbar, ValueChanged);

// --- The value ---

float qvScrollbar::adjustValue(float value) const {
    float range = std::max(maxValue - minValue, 0.0f);
    // The last value still leaves a full page to show: from 0 to 100 with a scrollSize of 20 it is
    // 80, so 95 becomes 80. If everything fits, it equals minValue.
    float last = minValue + std::max(range - scrollSize, 0.0f);
    return Quantize(std::max(std::min(value, last), minValue), stepSize);
}

void qvScrollbar::SetValue(float value) {
    value = adjustValue(value);
    if (!Mathf::Approximately(value, rawValue)) {
        rawValue = value;
        OnValueChanged();
    }
    // Needed even if the value stays the same: ChangeRange comes here after altering a bound, and
    // the thumb's length and place depend on the bounds too.
    updateThumb();
    doAutoHide();
}

void qvScrollbar::OnValueChanged() {
    doAutoHide();
    Invalidate();
    SignalHierarchy("OnValueChanged", {this, rawValue});
    ValueChanged(this, rawValue);
}

void qvScrollbar::ChangeRange(float& field, float value) {
    if (field == value) return;
    field = value;
    SetValue(rawValue);
    Invalidate();
}

void qvScrollbar::SetAutoHide(bool value) {
    if (autoHide == value) return;
    autoHide = value;
    Invalidate();
    doAutoHide();
}

void qvScrollbar::doAutoHide() {
    // Rounding both up keeps a mere fraction from showing the bar: 99.2 seen of 99.9 becomes 100
    // of 100, so it hides.
    if (autoHide) SetIsVisible(std::ceil(scrollSize) < std::ceil(maxValue - minValue));
}

// --- The thumb ---

void qvScrollbar::SetThumbPadding(qvRectOffset value) {
    value = IsVertical() ? qvRectOffset{0, 0, value.top, value.bottom} : qvRectOffset{value.left, value.right, 0, 0};
    if (thumbPadding == value) return;
    thumbPadding = value;
    updateThumb();
}

void qvScrollbar::OnSizeChanged() {
    qvControl::OnSizeChanged();
    updateThumb();
}

void qvScrollbar::updateThumb() {
    if (Controls().empty() || !thumb || !track || !thumb->WasCreated() || !track->WasCreated() || !IsVisible()) return;
    float range = maxValue - minValue;
    // Past this check both range and range - scrollSize are above zero, which the divisions below
    // rely on.
    bool canMove = range > 0 && range > scrollSize;
    thumb->SetIsVisible(canMove);
    if (!canMove) return;

    float longest = Along(thumb->maxSize), trackLength = Along(track->size);
    // The thumb takes the share of the track that can be seen: 20 of 100 on a track of 200 gives
    // 40. The minimum size may lengthen this, and a maximum above zero has the last word.
    float length = std::max(trackLength * scrollSize / range, Along(thumb->minSize));
    if (longest > 0) length = std::min(length, longest);
    Vector2 thumbSize = thumb->size;
    Along(thumbSize) = length - PaddingAlong();
    thumb->SetSize(thumbSize);

    Vector2 place = (track->size - thumb->size) * 0.5f;
    // The value's share of its reachable range is taken of the track that the thumb leaves free.
    // For a track of 200, a thumb of 40, values from 0 to 100 and a scrollSize of 20, a value of
    // 40 gives 160 * 40 / 80 = 80.
    float way = (trackLength - ThumbLength()) * (rawValue - minValue) / (range - scrollSize);
    Along(place) = way + static_cast<float>(IsVertical() ? thumbPadding.top : thumbPadding.left);
    // The place so far is measured from the track, so a thumb that is a direct child of the bar
    // needs the track's own offset added.
    if (thumb->Parent() == this) place += Vector2(track->RelativePosition());
    thumb->SetRelativePosition(place);
}

float qvScrollbar::PaddingAlong() const {
    return static_cast<float>(IsVertical() ? thumbPadding.vertical() : thumbPadding.horizontal());
}
float qvScrollbar::ThumbLength() const { return Along(thumb->size) + PaddingAlong(); }

Vector2 qvScrollbar::CalculateMinimumSize() const {
    Vector2 least;
    for (const qvControl* part : {decButton.Get(), incButton.Get(), thumb.Get()}) {
        if (!part) continue;
        Vector2 needed = part->CalculateMinimumSize();
        // Lengths add up along the bar, and the largest part decides across it: 10x20, 10x20 and
        // 15x12 need 35x20 in a horizontal bar.
        least = IsVertical() ? Vector2(std::max(least.x, needed.x), least.y + needed.y)
                             : Vector2(least.x + needed.x, std::max(least.y, needed.y));
    }
    return Vector2::Max(least, qvControl::CalculateMinimumSize());
}

// --- Mouse and fingers ---

bool qvScrollbar::IsFromButton(const qvMouseEventArgs* args) const {
    return args->Source && (args->Source == incButton || args->Source == decButton);
}

float qvScrollbar::getValueFromMouseEvent(const qvMouseEventArgs* args) {
    const std::array<Vector3, 4>& corners = track->GetCorners();
    Vector3 start = corners[0], end = corners[IsVertical() ? 2 : 1];
    // For a held thumb the line is shifted back by the grip, so the ray yields the place of the
    // thumb's middle, not of the mouse. Otherwise the thumb would jump when first moved.
    Vector3 grip = args->Source == thumb ? m_thumbMouseOffset : Vector3();
    std::optional<float> part = PartAlong(args->Ray, start - grip, end - grip);
    return part ? minValue + *part * (maxValue - minValue) : rawValue;
}

// A page nearer to where the track was hit.
void qvScrollbar::updateFromTrackClick(const qvMouseEventArgs* args) {
    // With a value of 40 and a scrollSize of 20, a hit at 70 pages on to 60, while one at 50 is on
    // the page shown and does nothing. So the repeats from OnMouseHover end once the page reaches
    // the mouse.
    float target = getValueFromMouseEvent(args);
    if (target > rawValue + scrollSize)
        SetValue(rawValue + scrollSize);
    else if (target < rawValue)
        SetValue(rawValue - scrollSize);
}

void qvScrollbar::OnMouseDown(qvMouseEventArgs* args) {
    bool isLeft = HasFlag(args->Buttons, qvMouseButtons::Left);
    if (isLeft) Focus();
    if (IsFromButton(args)) return;
    bool isThumb = thumb && args->Source == thumb, isTrack = track && args->Source == track;
    if (!isLeft || !track || !(isThumb || isTrack)) {
        qvControl::OnMouseDown(args);
        return;
    }
    if (isTrack) {
        updateFromTrackClick(args);
    } else if (std::optional<Vector3> point = thumb->MeetHotZone(args->Ray)) {
        m_thumbMouseOffset = thumb->GetCenter() - *point;
    }
    args->Use();
    Signal("OnMouseDown", {this, args});
}

// The mouse rests on the track with its button held: on to the next page.
void qvScrollbar::OnMouseHover(qvMouseEventArgs* args) {
    if (IsFromButton(args) || (thumb && args->Source == thumb)) return;
    if (!track || args->Source != track || !HasFlag(args->Buttons, qvMouseButtons::Left)) {
        qvControl::OnMouseHover(args);
        return;
    }
    updateFromTrackClick(args);
    args->Use();
    Signal("OnMouseHover", {this, args});
}

void qvScrollbar::OnMouseMove(qvMouseEventArgs* args) {
    if (IsFromButton(args)) return;
    bool isOwn = track && args->Source && (args->Source == track || args->Source == thumb);
    if (!isOwn || !HasFlag(args->Buttons, qvMouseButtons::Left)) {
        qvControl::OnMouseMove(args);
        return;
    }
    // The thumb's middle is there where it is held.
    float part = Mathf::InverseLerp(minValue, maxValue, getValueFromMouseEvent(args));
    float length = thumb ? ThumbLength() : 0, way = Along(track->size) - length;
    // With the thumb's middle at 100 on a track of 200 and a length of 40, this gives (100 - 20) /
    // 160, half of the values from 0 to 80, so 40. Without a free way there is nothing to divide
    // by.
    if (way > 0) SetValue(Mathf::Lerp(minValue, maxValue - scrollSize, (part * Along(track->size) - length / 2) / way));
    args->Use();
    Signal("OnMouseMove", {this, args});
}

void qvScrollbar::OnMouseWheel(qvMouseEventArgs* args) {
    if (args->Used) return;
    SetValue(rawValue - increment * args->WheelDelta);
    args->Use();
    Signal("OnMouseWheel", {this, args});
}

// --- Buttons, which go on while they are held ---

void qvScrollbar::incrementPressed(qvControl* button, qvMouseEventArgs* args) {
    if (!HasFlag(args->Buttons, qvMouseButtons::Left)) return;
    SetValue(rawValue + increment);
    args->Use();
}
void qvScrollbar::decrementPressed(qvControl* button, qvMouseEventArgs* args) {
    if (!HasFlag(args->Buttons, qvMouseButtons::Left)) return;
    SetValue(rawValue - increment);
    args->Use();
}

void qvScrollbar::ListenToButtons(bool listen) {
    // Handlers are removed first in either case, so that listening again can't make one press
    // count twice.
    if (incButton) {
        incButton->MouseDown.Remove<&qvScrollbar::incrementPressed>(this);
        incButton->MouseHover.Remove<&qvScrollbar::incrementPressed>(this);
    }
    if (decButton) {
        decButton->MouseDown.Remove<&qvScrollbar::decrementPressed>(this);
        decButton->MouseHover.Remove<&qvScrollbar::decrementPressed>(this);
    }
    if (!listen) return;
    if (incButton) {
        incButton->MouseDown.Add<&qvScrollbar::incrementPressed>(this);
        incButton->MouseHover.Add<&qvScrollbar::incrementPressed>(this);
    }
    if (decButton) {
        decButton->MouseDown.Add<&qvScrollbar::decrementPressed>(this);
        decButton->MouseHover.Add<&qvScrollbar::decrementPressed>(this);
    }
}

void qvScrollbar::ChangeButton(Ref<qvControl>& button, qvControl* value) {
    if (button == value) return;
    // The old button must be let go while the field still holds it, or it would go on moving the
    // bar.
    ListenToButtons(false);
    button = value;
    ListenToButtons(Component::IsEnabled());
    Invalidate();
}

void qvScrollbar::WhenEnabled() {
    qvControl::WhenEnabled();
    ListenToButtons(true);
}
void qvScrollbar::WhenDisabled() {
    qvControl::WhenDisabled();
    ListenToButtons(false);
}

// --- Keys and pads ---

void qvScrollbar::OnKeyDown(qvKeyEventArgs* args) {
    KeyCode more = IsVertical() ? KeyCode::DownArrow : KeyCode::RightArrow;
    KeyCode less = IsVertical() ? KeyCode::UpArrow : KeyCode::LeftArrow;
    if (args->KeyCode != more && args->KeyCode != less) {
        qvControl::OnKeyDown(args);
        return;
    }
    SetValue(rawValue + (args->KeyCode == more ? increment : -increment));
    args->Use();
}

void qvScrollbar::EachFrame() {
    qvControl::EachFrame();
    InputDevice* device = ControlledByRightStick && IsVisible() ? InputManager::ActiveDevice() : nullptr;
    float push = device ? device->Stick(InputStick::Right).y : 0;
    // Small pushes are ignored, so that a stick which doesn't rest quite in the middle leaves the
    // value alone.
    if (std::abs(push) <= 0.1f) return;
    IsBeingMovedByRightStick = true;
    // A push of 0.5 with an increment of 10 lowers the value by 30 times INVARIANT_DELTA_TIME in a
    // frame.
    SetValue(rawValue - push * increment * 6 * OrvikTime::INVARIANT_DELTA_TIME);
    IsBeingMovedByRightStick = false;
}
