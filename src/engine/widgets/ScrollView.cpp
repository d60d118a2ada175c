/*
 * Moves content under a view by an offset that grows as the view goes right and down over it.
 * Offset reads it from the content's place and Place writes it; a subclass can replace both, and
 * the rest works through them. Dragging places the content at once, while the wheel and Reveal
 * only set m_goal. EachFrame then either measures the finger's speed or lets Glide move on, to the
 * goal or with the speed left from the drag. SetOffset ends both motions and jumps.
 */
#include "engine/widgets/ScrollView.h"

#include "engine/math/Mathf.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Slider.h"

CLASS(ScrollView, Component, content, isHorizontal, isVertical, verticalBar);

namespace {
constexpr float kKeptSpeed = 0.135f;  // after a second of rolling
constexpr float kSlowest = 15;        // in units a second
constexpr float kGlideSeconds = 0.09f;
constexpr float kWheelStep = 120;

// Beyond the ends the content follows the finger less and less.
float Stretch(float beyond, float viewLength) { return beyond * viewLength / (std::abs(beyond) + viewLength * 1.8f); }
}  // namespace

void ScrollView::WhenEnabled() {
    if (verticalBar) verticalBar->OnValueChanged.Add<&ScrollView::FollowBar>(this);
}

void ScrollView::WhenDisabled() {
    if (verticalBar) verticalBar->OnValueChanged.Remove<&ScrollView::FollowBar>(this);
    m_velocity = {};
    m_goal.reset();
    m_dragger.reset();
}

Rect ScrollView::ViewRect() const {
    const LayoutRect* view = content ? content->ParentRect() : GetComponent<LayoutRect>();
    return view ? view->LocalRect() : Rect();
}

Vector2 ScrollView::ContentSize() const { return content ? content->Size() : Vector2(); }

Vector2 ScrollView::Offset() const {
    if (!content) return {};
    Rect view = ViewRect(), area = content->LocalRect();
    Vector2 place = content->transform()->LocalPosition();
    // y points up, so a content whose top edge is 40 above that of the view has an offset of 40.
    return {view.x - (place.x + area.x), place.y + area.YMax() - view.YMax()};
}

void ScrollView::Place(Vector2 offset) {
    if (!content) return;
    Vector2 moved = offset - Offset();
    content->SetAnchoredPosition(content->AnchoredPosition() +
                                 Vector2(isHorizontal ? -moved.x : 0, isVertical ? moved.y : 0));
}

Vector2 ScrollView::Range() const {
    Vector2 range = ContentSize() - ViewRect().Size();
    return {isHorizontal ? std::max(range.x, 0.0f) : 0, isVertical ? std::max(range.y, 0.0f) : 0};
}

Vector2 ScrollView::WithinRange(Vector2 offset) const { return Vector2::Max(Vector2(), Vector2::Min(offset, Range())); }

void ScrollView::SetOffset(Vector2 offset) {
    m_velocity = {};
    m_goal.reset();
    Place(WithinRange(offset));
}

Vector2 ScrollView::PositionFactor() const {
    Vector2 offset = Offset(), range = Range();
    return {Mathf::InverseLerp(0, range.x, offset.x), Mathf::InverseLerp(0, range.y, offset.y)};
}

void ScrollView::SetPositionFactor(Vector2 factor) { SetOffset(Range() * factor); }

void ScrollView::Reveal(const LayoutRect& rect) {
    const LayoutRect* viewRect = content ? content->ParentRect() : GetComponent<LayoutRect>();
    if (!viewRect) return;
    Matrix4 toView = viewRect->transform()->WorldToLocal() * rect.transform()->LocalToWorld();
    Rect view = viewRect->LocalRect(), local = rect.LocalRect();
    Vector2 min = toView.MultiplyPoint(local.Min()), max = toView.MultiplyPoint(local.Max());
    // Where both edges can't be seen, the first one is.
    float right = std::min(std::max(max.x - view.XMax(), 0.0f), min.x - view.x);
    // Negative when the rectangle begins above the view. If it ends 30 below the view and begins
    // 170 below the view's top, the smaller, 30, is taken; if it is taller than the view, the
    // distance between the tops is the smaller.
    float down = std::min(std::max(view.y - min.y, 0.0f), view.YMax() - max.y);
    Vector2 goal = WithinRange(Offset() + Vector2(right, down));
    if (goal != Offset()) m_goal = goal;
}

bool ScrollView::TakesPress(const PointerEvent&) {
    constexpr float kFast = 200;
    // Read before the speed is cleared: a press that stops a fast roll shall not also reach what
    // lies below.
    bool wasRolling = m_velocity.Magnitude() > kFast;
    m_velocity = {};
    m_goal.reset();
    return wasRolling;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    // A quick finger has come a good way already, which counts.
    Vector2 start = Vector2::MoveTowards(event.pressPosition, event.position, PointerEvent::DragSlack());
    std::optional<Vector2> point = GetComponent<LayoutRect>()->ScreenToLocal(start);
    if (!point) return;
    m_dragger = event.pointer;
    m_dragPoint = *point;
    m_dragOffset = m_lastOffset = Offset();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    std::optional<Vector2> point = GetComponent<LayoutRect>()->ScreenToLocal(event.position);
    if (!point || m_dragger != event.pointer) return;
    // Counted from the beginning of the drag, not from the last frame, so that stretching doesn't
    // add up and the content returns with the finger.
    Vector2 wanted = m_dragOffset + Vector2(m_dragPoint.x - point->x, point->y - m_dragPoint.y);
    Vector2 allowed = WithinRange(wanted), beyond = wanted - allowed, view = ViewRect().Size();
    // In a view of 300, pulling 300 beyond the end shows 300 * 300 / (300 + 540), about 107.
    Place(allowed + Vector2(Stretch(beyond.x, view.x), Stretch(beyond.y, view.y)));
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (m_dragger == event.pointer) m_dragger.reset();
}

void ScrollView::OnPointerWheel(const PointerEvent& event) {
    float step = -event.wheel * kWheelStep;
    // Counted from a goal that is still ahead, so that quick steps add up: two towards the hand go
    // 240 units.
    m_goal = WithinRange(m_goal.value_or(Offset()) + (isVertical ? Vector2(0, step) : Vector2(step, 0)));
}

void ScrollView::EachFrame() {
    float seconds = Time::UnscaledDeltaTime();
    if (seconds <= 0) return;
    Vector2 offset = Offset();
    if (m_dragger) {
        // At 60 frames a second, a third of the new speed is blended in, which evens out jerks;
        // the limit of 1 is for frames over 0.05 seconds.
        m_velocity = Vector2::Lerp(m_velocity, (offset - m_lastOffset) / seconds, std::min(seconds * 20, 1.0f));
        m_lastOffset = offset;
    } else {
        if (!m_goal && WithinRange(offset) != offset) m_goal = WithinRange(offset);
        Glide(seconds);
    }
    ShowBar();
}

// To the goal when there is one, else by its own weight.
void ScrollView::Glide(float seconds) {
    Vector2 offset = Offset();
    if (m_goal) {
        Place(Mathf::SmoothDamp(offset, *m_goal, m_velocity, kGlideSeconds, INFINITY, seconds));
        if (Vector2::Distance(Offset(), *m_goal) < 0.5f) SetOffset(*m_goal);
    } else if (m_velocity != Vector2()) {
        Place(offset + m_velocity * seconds);
        // The power makes the slowing independent of the frame rate: two frames of half a second
        // keep as much speed as one of a second.
        m_velocity *= Mathf::Pow(kKeptSpeed, seconds);
        if (m_velocity.Magnitude() < kSlowest) m_velocity = {};
    }
}

void ScrollView::ShowBar() const {
    if (!verticalBar) return;
    float hidden = Range().y, visible = ViewRect().height;
    verticalBar->gameObject()->SetActive(hidden > 0);
    // With 900 units of content in a view of 300, 600 are hidden and the part is a third.
    if (hidden > 0) verticalBar->ShowPart(PositionFactor().y, visible / (visible + hidden));
}
