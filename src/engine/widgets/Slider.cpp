/*
 * Turns pushes, presses and drags into a value and shows it by the anchors of the handle and the
 * fill. Pointers pass through PlaceOnTrack and Follow, pads through Push, and both end in
 * SetValue, which limits, stores, shows and then announces. The handle's length is taken off the
 * track on the way out and back, so that both directions agree.
 */
#include "engine/widgets/Slider.h"

#include "engine/math/Mathf.h"
#include "engine/widgets/LayoutRect.h"

CLASS(Slider, Control, minValue, maxValue, value, isWhole, direction, handle, fill);
CLASS(Scrollbar, Slider, length);

void Slider::WhenCreated() { Show(); }

void Slider::SetValue(float newValue) {
    // The upper limit is raised to the lower one where they are crossed, since std::clamp is
    // undefined otherwise.
    newValue = std::clamp(newValue, minValue, std::max(minValue, maxValue));
    if (isWhole) newValue = Mathf::Round(newValue);
    // Listeners hear of real changes only, and may set the same value again without going round in
    // circles.
    if (value == newValue) return;
    value = newValue;
    Show();
    OnValueChanged(value);
}

float Slider::Part() const { return Mathf::InverseLerp(minValue, maxValue, value); }

void Slider::Show() {
    // A handle of length 0.2 at half the range spans 0.4 to 0.6: its start moves over the 0.8 that
    // it leaves free.
    float length = HandleLength(), start = Part() * (1 - length);
    if (handle) SetSpan(*handle, start, start + length);
    if (fill) SetSpan(*fill, 0, start);
}

// Along the direction, as parts of the parent.
void Slider::SetSpan(LayoutRect& rect, float from, float to) const {
    // Mirrors the span and swaps its ends, so that from stays the smaller: 0.2 to 0.5 becomes 0.5
    // to 0.8.
    if (IsReversed()) from = 1 - std::exchange(to, 1 - from);
    Vector2 min = rect.anchorMin, max = rect.anchorMax;
    (IsUpright() ? min.y : min.x) = from;
    (IsUpright() ? max.y : max.x) = to;
    rect.SetAnchors(min, max);
}

bool Slider::Push(Vector2 towards) {
    float steps = IsUpright() ? towards.y : towards.x;
    if (steps == 0) return false;
    constexpr float kSteps = 20;
    float step = isWhole ? 1 : (maxValue - minValue) / kSteps;
    SetValue(value + (IsReversed() ? -steps : steps) * step);
    return true;
}

std::optional<float> Slider::PlaceOnTrack(const PointerEvent& event) const {
    // Without a handle the slider's own rectangle is the track.
    const LayoutRect* track = handle ? handle->ParentRect() : GetComponent<LayoutRect>();
    std::optional<Vector2> point = track ? track->ScreenToLocal(event.position) : std::nullopt;
    if (!point) return std::nullopt;
    Rect area = track->LocalRect();
    // A track of no size counts as one unit, against division by zero.
    float place = IsUpright() ? (point->y - area.y) / std::max(area.height, 1.0f)
                              : (point->x - area.x) / std::max(area.width, 1.0f);
    return IsReversed() ? 1 - place : place;
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    // Beside the handle, the track brings it under the finger.
    m_pointer = event.pointer;
    m_grip = 0;
    std::optional<float> place = PlaceOnTrack(event);
    // Taken off again in Follow, so that the handle doesn't jump when it is taken beside its
    // middle. With length 0.2 at half the range the middle is at 0.5; a finger at 0.55 gives 0.05,
    // and the value stays.
    if (place && handle && handle->Contains(event.position))
        m_grip = *place - Part() * (1 - HandleLength()) - HandleLength() / 2;
    Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
    if (event.pointer == m_pointer) Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    std::optional<float> place = PlaceOnTrack(event);
    float room = 1 - HandleLength();
    // A handle as long as its track leaves no room to divide by.
    if (!place || room <= 0 || !IsInteractable()) return;
    SetValue(Mathf::Lerp(minValue, maxValue, (*place - m_grip - HandleLength() / 2) / room));
}

void Scrollbar::ShowPart(float position, float visibleLength) {
    position = Mathf::Lerp(minValue, maxValue, position);
    visibleLength = Mathf::Clamp(visibleLength, 0.05f, 1.0f);
    // Set directly rather than by SetValue, so that showing a position raises no event.
    if (value == position && length == visibleLength) return;
    value = position;
    length = visibleLength;
    Show();
}
