/*
 * Turns the place of a control into margins to its parent's edges, and the margins back into a
 * place and size. Reset and TakeDesign go the first way and end in SetMargins; PerformLayout goes
 * the second and ends in MoveTo. MoveTo keeps the place it asked for beside the one the control
 * then reports, so that rounding doesn't creep into the margins. Absolute margins are stored
 * without the notches, which are looked up afresh for each layout.
 */
#include "guikit/qvControlAnchorLayout.h"

#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvVectorExtensions.h"

RECORD(qvAnchorMargins, left, top, right, bottom);
CLASS(qvControlAnchorLayout, Object, margins);

using enum qvAnchorStyle;

Vector2 qvControlAnchorLayout::ParentSize() const {
    if (m_owner->Parent()) return m_owner->Parent()->size;
    return m_owner->GetManager() ? m_owner->GetManager()->GetScreenSize() : Vector2();
}

// What stands at an edge of the screen leaves notches and round corners free; what fills it doesn't.
static qvAnchorMargins FindNotches(const qvControl& control) {
    qvGUIManager* manager = control.Parent() ? nullptr : control.GetManager();
    // A child gets no notches, as only its parent's edges count for it, and neither does a control
    // whose camera has a target.
    if (!manager || !manager->renderCamera || manager->renderCamera->target) return {};
    const Rect picture = manager->renderCamera->PixelRect(), safe = Display::SafeArea();
    // From screen pixels to GUI pixels: a GUI 1280 wide on a picture of 2560 gives 0.5, so a notch
    // of 100 takes up 50.
    const float scale = manager->GetScreenSize().x / picture.width;
    const qvAnchorStyle style = control.anchorStyle;
    auto notch = [&](qvAnchorStyle edge, qvAnchorStyle opposite, float pixels) {
        return HasFlag(style, edge) && !HasFlag(style, opposite) ? std::max(pixels * scale, 0.0f) : 0;
    };
    return {notch(Left, Right, safe.x - picture.x), notch(Top, Bottom, picture.YMax() - safe.YMax()),
            notch(Right, Left, picture.XMax() - safe.XMax()), notch(Bottom, Top, safe.y - picture.y)};
}

// --- The place ---

void qvControlAnchorLayout::MoveTo(Vector3 place) {
    m_owner->SetRelativePosition(place);
    m_meantPlace = place;
    m_shownPlace = m_owner->RelativePosition();
}

// Whoever has moved it since then means the place where it is, in that direction.
Vector2 qvControlAnchorLayout::MeantPlace() {
    constexpr float kUnmoved = 0.01f;
    const Vector2 place = m_owner->RelativePosition();
    // Each direction is judged by itself: meant at 10.4 and shown at 10, a control moved only in y
    // keeps 10.4 for x.
    if (std::abs(place.x - m_shownPlace.x) > kUnmoved) m_meantPlace.x = place.x;
    if (std::abs(place.y - m_shownPlace.y) > kUnmoved) m_meantPlace.y = place.y;
    m_shownPlace = place;
    return m_meantPlace;
}

void qvControlAnchorLayout::RoundPlace(float step) {
    // Has to come first: once the rounded place counts as shown, a move made by others can't be
    // told any more.
    MeantPlace();
    m_owner->SetRelativePosition(qvVectorExtensions::Quantize(m_owner->RelativePosition(), step));
    m_shownPlace = m_owner->RelativePosition();
}

// --- The margins ---

void qvControlAnchorLayout::SetMargins(Vector2 position, Vector2 parentSize, const qvAnchorMargins& notches) {
    // In a parent 800 wide, a control of 80 at 700 gets 700 and 20 as left and right, or 0.875 and
    // 0.975 when proportional.
    Vector2 end = position + m_owner->size;
    if (HasFlag(m_owner->anchorStyle, Proportional))
        margins = {position.x / parentSize.x, position.y / parentSize.y, end.x / parentSize.x, end.y / parentSize.y};
    else
        margins = {position.x - notches.left, position.y - notches.top, parentSize.x - end.x - notches.right,
                   parentSize.y - end.y - notches.bottom};
    m_hasMargins = true;
    m_followsDesign = false;
}

void qvControlAnchorLayout::Reset(bool force) {
    // Force passes over these two checks, but not over those below. A layout sets the size before
    // the place, so margins taken in between would mix new and old.
    bool canReset = force || (!m_performingLayout && !IsLayoutSuspended());
    if (!canReset || !m_owner || !m_owner->transform()->Parent() || !m_owner->gameObject()->IsActive()) return;
    if (m_owner->anchorStyle != None) SetMargins(MeantPlace(), ParentSize(), FindNotches(*m_owner));
}

void qvControlAnchorLayout::ResetToDesign() { m_followsDesign = m_hasPendingLayoutRequest = true; }

void qvControlAnchorLayout::TakeDesign() {
    qvGUIManager* manager = m_owner->GetManager();
    if (!std::exchange(m_followsDesign, false) || !manager) return;
    Vector2 screen(manager->fixedWidth, manager->fixedHeight);
    // Counts from the middle with y upwards: on 1280 by 720, (-600, 300) becomes (40, 60) from the
    // top left. No notches are taken off here.
    Vector3 fromMiddle = m_owner->Position();
    SetMargins({screen.x / 2 + fromMiddle.x, screen.y / 2 - fromMiddle.y}, screen, {});
}

void qvControlAnchorLayout::PerformLayout() {
    if (IsLayoutSuspended()) {
        m_hasPendingLayoutRequest = true;
        return;
    }
    if (!m_owner || m_owner->anchorStyle == None) return;
    if (!m_owner->transform()->Parent()) {
        m_hasPendingLayoutRequest = true;
        return;
    }
    // Changing the size or place below could lead back here, so a layout within a layout is turned
    // away.
    if (!m_hasMargins || m_performingLayout || !m_owner->gameObject()->IsActive()) return;
    TakeDesign();
    m_performingLayout = true;
    m_hasPendingLayoutRequest = false;
    try {
        if (HasFlag(m_owner->anchorStyle, Proportional))
            PerformProportional(ParentSize());
        else
            PerformAbsolute(ParentSize());
    } catch (...) {
        // Left set, it would turn away later layouts, and resets without force.
        m_performingLayout = false;
        throw;
    }
    m_performingLayout = false;
}

void qvControlAnchorLayout::ResumeLayout() {
    // One resume too many does nothing; two suspends need two resumes.
    if (m_suspendLayoutCounter == 0) return;
    if (--m_suspendLayoutCounter == 0 && m_hasPendingLayoutRequest) PerformLayout();
}

namespace {
struct Extent {
    float start, end;
};

// Along one axis, in pixels.
Extent PlaceAbsolute(bool isCentred, bool toStart, bool toEnd, float startMargin, float endMargin, float size,
                     float parentSize) {
    // Centring wins over both edges and leaves the margins out. Both ends are rounded, so the size
    // may change too: 100.4 in 800 goes from 350 to 450.
    if (isCentred) {
        float start = Mathf::Round((parentSize - size) * 0.5f);
        return {start, Mathf::Round(start + size)};
    }
    if (!toEnd) return {startMargin, startMargin + size};
    // With margins 20 and 30 in 1000, a control of 80 goes from 20 to 970 when held at both ends,
    // and from 890 to 970 when held at the end alone.
    float end = parentSize - endMargin;
    return {toStart ? startMargin : end - size, end};
}

// The margins are parts of the parent's size.
Extent PlaceProportional(bool isCentred, bool toStart, bool toEnd, float startMargin, float endMargin, float position,
                         float size, float parentSize) {
    // Here the edges win over centring, and without either the control stays where it is. Margins
    // 0.25 and 0.75 in 400 give 100 to 300 when both edges hold.
    float start = position;
    if (toStart) {
        start = parentSize * startMargin;
        if (toEnd) size = parentSize * (endMargin - startMargin);
    } else if (toEnd) {
        start = parentSize * endMargin - size;
    } else if (isCentred) {
        start = (parentSize - size) * 0.5f;
    }
    return {start, start + size};
}
}  // namespace

void qvControlAnchorLayout::PerformAbsolute(Vector2 parentSize) {
    qvAnchorStyle style = m_owner->anchorStyle;
    Vector2 size = m_owner->size;
    const qvAnchorMargins notches = FindNotches(*m_owner);
    Extent x = PlaceAbsolute(HasFlag(style, CenterHorizontal), HasFlag(style, Left), HasFlag(style, Right),
                             margins.left + notches.left, margins.right + notches.right, size.x, parentSize.x);
    Extent y = PlaceAbsolute(HasFlag(style, CenterVertical), HasFlag(style, Top), HasFlag(style, Bottom),
                             margins.top + notches.top, margins.bottom + notches.bottom, size.y, parentSize.y);
    // Margins 20 and 30 in a parent of 40 would give -10, which counts as 0.
    m_owner->SetSize({std::max(0.0f, x.end - x.start), std::max(0.0f, y.end - y.start)});
    MoveTo({x.start, y.start, 0});
}

void qvControlAnchorLayout::PerformProportional(Vector2 parentSize) {
    qvAnchorStyle style = m_owner->anchorStyle;
    Vector2 size = m_owner->size;
    Vector3 position = m_owner->RelativePosition();
    Extent x = PlaceProportional(HasFlag(style, CenterHorizontal), HasFlag(style, Left), HasFlag(style, Right),
                                 margins.left, margins.right, position.x, size.x, parentSize.x);
    Extent y = PlaceProportional(HasFlag(style, CenterVertical), HasFlag(style, Top), HasFlag(style, Bottom),
                                 margins.top, margins.bottom, position.y, size.y, parentSize.y);
    m_owner->SetSize({x.end - x.start, y.end - y.start});
    MoveTo({x.start, y.start, position.z});
}

std::string qvControlAnchorLayout::ToString() const {
    if (!m_owner) return "NO OWNER FOR ANCHOR";
    return Format("{0}.{1} - {2}", m_owner->Parent() ? m_owner->Parent()->Name() : "SCREEN", m_owner->Name(),
                  margins.ToString());
}
