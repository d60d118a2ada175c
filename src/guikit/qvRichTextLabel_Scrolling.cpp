/*
 * Keeps the scroll position of a rich text label and moves it in answer to code, keys, wheel,
 * drags, leftover momentum and scrollbars. Each new position is clamped, rounded and stored in
 * SetScrollPosition, which then updates the scrollbars and tells listeners. The mouse methods
 * share the press state: where it began, which tag lay under it and how far the text had scrolled,
 * so that OnMouseUp can tell a click on a link from a drag. EachFrame carries the momentum on once
 * the button is up.
 */
#include "core/OrvikTime.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvMarkupBox.h"
#include "guikit/qvMarkupElement.h"
#include "guikit/qvRichTextLabel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvScrollbar.h"
#include "guikit/qvVectorExtensions.h"

// A coordinate past the end of the text; SetScrollPosition brings it back to the last position
// that shows something.
static constexpr float kEnd = qvFontRendererBase::kEndless.x;

// --- The position ---

void qvRichTextLabel::SetScrollPosition(Vector2 value) {
    // Stale markup is laid out before clamping, because the limit below comes from the size of the
    // laid-out box.
    if (!CanScroll())
        value = {};
    else if (m_isMarkupInvalidated && font)
        LayOutText();
    // The upper limit comes first and zero last, since text shorter than the label gives a
    // negative limit. Content 1000 in a label of 400 turns 700 into 600; content 300 gives -100,
    // which ends as 0.
    value = RoundToInt(Vector2::Max(Vector2::Min(value, ContentSize() - size), {}));
    if (value == m_scrollPosition) return;
    m_scrollPosition = value;
    UpdateScrollbars();
    qvControl::Invalidate();  // the text is as it was
    SignalHierarchy("OnScrollPositionChanged", {this, value});
    ScrollPositionChanged(this, value);
}

// Without a laid-out box the content counts as just as large as the label, so the only position
// left is zero.
Vector2 qvRichTextLabel::ContentSize() const { return m_viewportBox ? m_viewportBox->Size : size; }

void qvRichTextLabel::ScrollToTop() { SetScrollPosition({m_scrollPosition.x, 0}); }
void qvRichTextLabel::ScrollToBottom() { SetScrollPosition({m_scrollPosition.x, kEnd}); }
void qvRichTextLabel::ScrollToLeft() { SetScrollPosition({0, m_scrollPosition.y}); }
void qvRichTextLabel::ScrollToRight() { SetScrollPosition({kEnd, m_scrollPosition.y}); }

void qvRichTextLabel::SetAllowScrolling(bool value) {
    allowScrolling = value;
    if (!value) SetScrollPosition({});
}

void qvRichTextLabel::SetUseScrollMomentum(bool value) {
    useScrollMomentum = value;
    m_scrollMomentum = {};
}

// Scrolls by the momentum, then shrinks it. At 50 frames a second the factor is 0.95 - 0.02 =
// 0.93, so 10 pixels become 9.3, then about 8.6, until half a pixel or less is left. A held button
// pauses this.
void qvRichTextLabel::EachFrame() {
    qvControl::EachFrame();
    constexpr float kLeastMomentum = 0.5f;
    if (!useScrollMomentum || m_isMouseDown || m_scrollMomentum.Magnitude() <= kLeastMomentum) return;
    ScrollBy(m_scrollMomentum);
    m_scrollMomentum *= 0.95f - OrvikTime::DeltaTime();
}

// --- Scrollbars ---

void qvRichTextLabel::SetHorizontalScrollbar(qvScrollbar* value) {
    horzScrollbar = value;
    UpdateScrollbars();
}
void qvRichTextLabel::SetVerticalScrollbar(qvScrollbar* value) {
    vertScrollbar = value;
    UpdateScrollbars();
}

void qvRichTextLabel::UpdateScrollbars() {
    // Setting up a bar can change its value. While the flag is up, HandleScrollbar ignores such
    // calls, so half-updated bars can't move the text.
    if (std::exchange(m_isUpdatingScrollbars, true)) return;
    auto update = [](qvScrollbar* bar, float content, float seen, float position) {
        if (!bar) return;
        bar->SetMinValue(0);
        // The whole content, not the furthest position; the part in view is given apart as the
        // scroll size.
        bar->SetMaxValue(content);
        bar->SetScrollSize(seen);
        bar->SetValue(position);
    };
    update(horzScrollbar, ContentSize().x, size.x, m_scrollPosition.x);
    update(vertScrollbar, ContentSize().y, size.y, m_scrollPosition.y);
    m_isUpdatingScrollbars = false;
}

void qvRichTextLabel::HandleScrollbar(qvControl* bar, float value) {
    if (m_isUpdatingScrollbars) return;
    SetScrollPosition(bar == vertScrollbar ? Vector2(m_scrollPosition.x, value) : Vector2(value, m_scrollPosition.y));
}

// --- Keys, mouse and fingers ---

// At its end, a key leads on.
void qvRichTextLabel::OnKeyDown(qvKeyEventArgs* args) {
    if (!args->Used) {
        const auto step = static_cast<float>(fontSize);
        const Vector2 before = m_scrollPosition;
        switch (args->KeyCode) {
            case KeyCode::UpArrow: ScrollBy({0, -step}); break;
            case KeyCode::DownArrow: ScrollBy({0, step}); break;
            case KeyCode::LeftArrow: ScrollBy({-step, 0}); break;
            case KeyCode::RightArrow: ScrollBy({step, 0}); break;
            case KeyCode::Home: ScrollToTop(); break;
            case KeyCode::End: ScrollToBottom(); break;
            default: break;
        }
        // Positions are compared, not keys: DownArrow at the bottom is clamped to the same place
        // and stays unused.
        args->Used = m_scrollPosition != before;
    }
    qvControl::OnKeyDown(args);
}

void qvRichTextLabel::OnMouseWheel(qvMouseEventArgs* args) {
    if (!args->Used && CanScroll()) {
        // With momentum a notch starts smaller because EachFrame goes on with it. For font size
        // 16, no vertical bar and a WheelDelta of 1, the text moves by -16 with momentum and by
        // -48 without.
        const float usual = static_cast<float>(fontSize) * (useScrollMomentum ? 1 : 3);
        m_scrollMomentum = {0, -(vertScrollbar ? vertScrollbar->IncrementAmount() : usual) * args->WheelDelta};
        ScrollBy(m_scrollMomentum);
        args->Use();
        Signal("OnMouseWheel", {this, args});
    }
    qvControl::OnMouseWheel(args);
}

void qvRichTextLabel::OnMouseEnter(qvMouseEventArgs* args) {
    qvControl::OnMouseEnter(args);
    // A touch can scroll without a press on this label, so its start is noted on entry too.
    m_touchStartPosition = args->Position;
}

void qvRichTextLabel::OnMouseDown(qvMouseEventArgs* args) {
    qvControl::OnMouseDown(args);
    m_mouseDownTag = TagAt(args);
    m_mouseDownScrollPosition = m_scrollPosition;
    m_scrollMomentum = {};
    m_touchStartPosition = args->Position;
    m_isMouseDown = true;
}

void qvRichTextLabel::OnMouseMove(qvMouseEventArgs* args) {
    qvControl::OnMouseMove(args);
    const bool isHeld = m_isMouseDown || As<qvTouchEventArgs>(args);
    // IsDragged comes last because it may use up the start position, which must not happen while
    // nothing is held or can scroll.
    if (!isHeld || !CanScroll() || !qvScrollPanel::IsDragged(m_touchStartPosition, args)) return;
    const Vector2 distance = qvScrollPanel::DragDistance(this, args);
    ScrollBy(distance);
    // Half old, half new, which smooths uneven moves: two steps of 10 from rest give 5, then 7.5.
    m_scrollMomentum = (m_scrollMomentum + distance) * 0.5f;
}

void qvRichTextLabel::OnDragEnd(qvDragEventArgs* args) {
    qvControl::OnDragEnd(args);
    m_isMouseDown = false;
}

// --- Links ---

qvMarkupTag* qvRichTextLabel::TagAt(const qvMouseEventArgs* args) {
    // The boxes are placed in the whole text, so the scroll position is added to the place in the
    // label.
    const qvMarkupBox* box = m_viewportBox ? m_viewportBox->HitTest(GetHitPosition(args) + m_scrollPosition) : nullptr;
    qvMarkupElement* element = box ? box->Element : nullptr;
    while (element && !As<qvMarkupTag>(element)) element = element->Parent();
    return As<qvMarkupTag>(element);
}

void qvRichTextLabel::OnMouseUp(qvMouseEventArgs* args) {
    qvControl::OnMouseUp(args);
    m_isMouseDown = false;
    constexpr float kLeastMovement = 2;
    // Small slips still count as a click: a scroll of (1, 1) is about 1.4 long and passes, (0, 3)
    // doesn't.
    const bool hasScrolled = (m_scrollPosition - m_mouseDownScrollPosition).Magnitude() > kLeastMovement;
    m_mouseDownScrollPosition = m_scrollPosition;
    // Emptied before the early returns, so that one press gives one click at most.
    const Ref<qvMarkupTag> pressed = std::exchange(m_mouseDownTag, nullptr);
    if (!pressed || hasScrolled || TagAt(args) != pressed) return;
    qvMarkupElement* element = pressed;
    while (element && !As<qvMarkupTagAnchor>(element)) element = element->Parent();
    // The pressed tag may be nested within a link, so the nearest anchor among it and its parents
    // is taken.
    auto* anchor = As<qvMarkupTagAnchor>(element);
    if (!anchor) return;
    Signal("OnLinkClicked", {this, anchor});
    LinkClicked(this, anchor);
}
