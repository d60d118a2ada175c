/*
 * Scrolls a panel by shifting its child controls, and can also line them up. SetScrollPosition
 * clamps the position, moves the controls by the difference, then updates the scrollbars and any
 * virtual list. The content is measured from where the controls stand now, so scrollPosition and
 * their places must change together. Scrolling does nothing before initialize has run, and a Reset
 * asked for earlier waits in m_resetNeeded.
 */
#include "guikit/qvScrollPanel.h"

#include "engine/scene/Members.h"
#include "guikit/qvControlAnchorLayout.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollbar.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvScrollPanel, qvContainer, backgroundColor, autoReset, autoLayout, scrollPadding, autoScrollPadding, flowPadding,
      flowDirection, wrapLayout, scrollPosition, scrollWheelAmount, horzScroll, vertScroll, wheelDirection,
      scrollWithArrowKeys, useScrollMomentum, useVirtualScrolling, autoFitVirtualTiles, virtualScrollingTile,
      LockScrollPanelToZero);
EVENTS(qvScrollPanel, ScrollPositionChanged);

// --- Life ---

void qvScrollPanel::WhenEnabled() {
    qvContainer::WhenEnabled();
    TakeHalfOfScreen();
    Arrange();
}

// Once the controls have come to their places.
void qvScrollPanel::initialize() {
    // Runs once, from the first EachFrameLate or from BeginVirtualScrolling if that is sooner.
    if (m_initialized) return;
    std::vector<Ref<qvControl>> children = Controls();
    for (qvControl* child : children)
        if (child->layout && child->layout->HasPendingLayoutRequest()) child->PerformLayout();
    // Must be set before the calls below: Reset would only note itself and SetScrollPosition would
    // return at once.
    m_initialized = true;
    ListenToScrollbar(horzScroll, true);
    ListenToScrollbar(vertScroll, true);
    if (m_resetNeeded || autoLayout || autoReset) Reset();
    m_resetNeeded = false;
    Invalidate();
    SetScrollPosition({});
    updateScrollbars();
}

void qvScrollPanel::EachFrame() {
    qvContainer::EachFrame();
    FollowMomentum();
    if (IsInvalid() && autoLayout && IsVisible()) Arrange();
}

void qvScrollPanel::EachFrameLate() {
    qvContainer::EachFrameLate();
    if (LockScrollPanelToZero) SetScrollPosition({});
    initialize();
    // A noted reset is kept while the panel is hidden, since controls that aren't visible don't
    // count in the content size.
    if (!m_resetNeeded || !IsVisible()) return;
    m_resetNeeded = false;
    if (autoReset || autoLayout) Reset();
}

void qvScrollPanel::WhenDestroyed() {
    qvContainer::WhenDestroyed();
    // Unhooked while the fields still point to the bars, which may stand outside the panel and
    // outlive it.
    ListenToScrollbar(horzScroll, false);
    ListenToScrollbar(vertScroll, false);
    horzScroll = vertScroll = nullptr;
}

void qvScrollPanel::OnIsVisibleChanged() {
    qvContainer::OnIsVisibleChanged();
    if (IsVisible() && (autoReset || autoLayout)) Reset();
}

void qvScrollPanel::OnResolutionChanged(Vector2 previousResolution, Vector2 currentResolution) {
    qvContainer::OnResolutionChanged(previousResolution, currentResolution);
    m_resetNeeded = autoLayout || autoReset;
}

void qvScrollPanel::OnSizeChanged() {
    qvContainer::OnSizeChanged();
    if (autoReset || autoLayout) {
        Reset();
        return;
    }
    if (!m_initialized) return;
    Vector2 corner(scrollPadding.left, scrollPadding.top);
    // Closes a gap before the first control but leaves scrolled ones alone. With a padding of 10,
    // a first control at 25 moves by -15; one at -40 gives 0. Without controls the distance is 0
    // too.
    MoveControls(-Vector2::Max(calculateMinChildPosition().value_or(corner) - corner, {}));
    updateScrollbars();
}

// --- Settings ---

void qvScrollPanel::SetAutoReset(bool value) {
    if (autoReset == value) return;
    autoReset = value;
    Reset();
}
void qvScrollPanel::SetAutoLayout(bool value) {
    if (autoLayout == value) return;
    autoLayout = value;
    if (autoReset || value) Reset();
}
void qvScrollPanel::ChangePadding(qvRectOffset& field, qvRectOffset value) {
    value = value.Constrained();
    if (field == value) return;
    field = value;
    if (autoReset || autoLayout) Reset();
}

// --- The controls ---

// Scrollbars may stand in the panel too.
bool qvScrollPanel::IsContent(const qvControl* child) const {
    return child && child != horzScroll.Get() && child != vertScroll.Get();
}

// Without the small errors that come of places being kept in units of the world.
static Vector2 PlaceOf(qvControl* child) { return Quantize(Vector2(child->RelativePosition()), 1 / 64.0f); }

std::optional<Vector2> qvScrollPanel::calculateMinChildPosition() {
    std::optional<Vector2> min;
    for (qvControl* child : Controls()) {
        // Unlike calculateContentSize, this doesn't ask whether a control is visible, only whether
        // it is switched on.
        if (!IsContent(child) || !child->Component::IsEnabled() || !child->gameObject()->IsActiveSelf()) continue;
        Vector2 place = FloorToInt(PlaceOf(child));
        min = min ? Vector2::Min(*min, place) : place;
    }
    return min;
}

// Measures from the first control's start to the last one's end, but at least the view. In a view
// of 100 without padding, controls from -50 to 150 give 200, the same as before scrolling. A gap
// before the first one counts as well: from 20 to 150 the result is 170. Without visible controls
// it is the view itself.
Vector2 qvScrollPanel::calculateContentSize() {
    Vector2 inner = RoundToInt(ViewSize()), corner(scrollPadding.left, scrollPadding.top);
    std::optional<Rect> area;
    if (IsVisible())
        for (qvControl* child : Controls()) {
            if (!IsContent(child) || !child->IsVisible()) continue;
            Vector2 place = PlaceOf(child), start = CeilToInt(place), end = CeilToInt(place + child->size);
            area = area ? Rect::FromMinMax(Vector2::Min(area->Min(), start), Vector2::Max(area->Max(), end))
                        : Rect::FromMinMax(start, end);
        }
    if (!area) return inner;
    Vector2 offset = Vector2::Max(area->Min() - corner, {});
    return offset + Vector2::Max(area->Max() + offset, inner) - area->Min();
}

// Leaves scrollbars within the panel where they are, and rounds so that the others stay on whole
// pixels.
void qvScrollPanel::MoveControls(Vector2 distance) {
    WithoutArranging([&] {
        std::vector<Ref<qvControl>> children = Controls();
        for (qvControl* child : children)
            if (IsContent(child)) child->SetRelativePosition(RoundToInt(Vector2(child->RelativePosition()) + distance));
    });
}

void qvScrollPanel::ArrangeControls() {
    if (autoLayout && m_initialized) AutoArrange();
    updateScrollbars();
}

void qvScrollPanel::AutoArrange() {
    const qvRectOffset &edge = scrollPadding, &flow = flowPadding;
    bool isVertical = flowDirection == LayoutDirection::Vertical;
    // The scroll position is taken off, so controls are laid out where they show: padding 5, flow
    // 2 and a scroll of 100 start at -93.
    Vector2 start = Vector2(edge.left + flow.left, edge.top + flow.top) - scrollPosition, place = start;
    Vector2 largest;  // of this row or column
    std::vector<Ref<qvControl>> children = Controls();
    for (qvControl* child : children) {
        if (!IsContent(child) || !child->GetIsVisibleRaw() || !child->Component::IsEnabled() ||
            !child->gameObject()->IsActiveSelf())
            continue;
        // The place already holds the leading margin, so adding both margins leaves their sum
        // between neighbours: a width of 50 with margins 2 and 3 puts the next control 55 further
        // on.
        Vector2 needed = child->size + Vector2(flow.horizontal(), flow.vertical());
        // Reaching the edge is enough to wrap: at 250, a control that needs 50 in a panel of 300
        // without padding opens a new column. That column starts beyond the widest control of the
        // last one, whose width is then forgotten.
        if (wrapLayout && isVertical && place.y + needed.y >= size.y - static_cast<float>(edge.bottom)) {
            place = {place.x + largest.x, start.y};
            largest.x = 0;
        } else if (wrapLayout && !isVertical && place.x + child->size.x >= size.x - static_cast<float>(edge.right)) {
            place = {start.x, place.y + largest.y};
            largest.y = 0;
        }
        child->SetRelativePosition(place);
        largest = Vector2::Max(largest, needed);
        (isVertical ? place.y : place.x) += isVertical ? needed.y : needed.x;
    }
}

void qvScrollPanel::Reset() {
    if (!m_initialized) {
        m_resetNeeded = true;
        return;
    }
    if (autoLayout) {
        Vector2 before = scrollPosition;
        // Laid out at zero, because wrapping compares places, which include the scroll, with the
        // panel's edge. Setting the old position afterwards clamps it to the new content.
        SetScrollPosition({});
        Arrange();
        SetScrollPosition(before);
    } else {
        Vector2 corner(scrollPadding.left, scrollPadding.top);
        // Brings the first control back to the corner: scrolled by 120 with a top padding of 10,
        // it stands at -110 and moves by 120.
        MoveControls(corner - calculateMinChildPosition().value_or(corner));
        // Set directly, as the controls have been moved already; SetScrollPosition would shift
        // them again.
        scrollPosition = {};
    }
    Invalidate();
    updateScrollbars();
}

// --- Scrolling ---

Vector2 qvScrollPanel::GetMaxScrollPositionDimensions() { return calculateContentSize() - ViewSize(); }

void qvScrollPanel::SetScrollPosition(Vector2 value) {
    if (!m_initialized) return;
    // Zero is applied last because the furthest position is negative when the content is shorter
    // than the view.
    value = RoundToInt(Vector2::Max(Vector2::Min(value, GetMaxScrollPositionDimensions()), {}));
    Vector2 distance = value - scrollPosition;
    if (distance != Vector2()) {
        // Stored before the bars are updated, so that HandleScrollbarMoved finds its own position
        // in their answer and returns.
        scrollPosition = value;
        MoveControls(-distance);
        updateScrollbars();
        if (m_virtualScrollData) m_virtualScrollData->Follow();
    }
    Invalidate();
    SignalHierarchy("OnScrollPositionChanged", {this, scrollPosition});
    ScrollPositionChanged(this, scrollPosition);
}

// Far beyond usual content; SetScrollPosition clamps it to the real end.
static constexpr float kEnd = 2147483648.0f;

void qvScrollPanel::ScrollToTop() {
    // Otherwise motion left from an earlier drag or wheel turn could carry the panel away again;
    // the other jumps clear it for the same reason.
    m_scrollMomentum = {};
    SetScrollPosition({scrollPosition.x, 0});
}
void qvScrollPanel::ScrollToBottom() {
    m_scrollMomentum = {};
    SetScrollPosition({scrollPosition.x, kEnd});
}
void qvScrollPanel::ScrollToLeft() {
    m_scrollMomentum = {};
    SetScrollPosition({0, scrollPosition.y});
}
void qvScrollPanel::ScrollToRight() {
    m_scrollMomentum = {};
    SetScrollPosition({kEnd, scrollPosition.y});
}

static Rect RoundToInt(const Rect& area) { return {RoundToInt(area.Min()), RoundToInt(area.Size())}; }

// From the content's corner.
Rect qvScrollPanel::PlaceInContent(qvControl* control) const {
    // Adds up the places of the control and its parents below this panel; the scroll position then
    // undoes the shift. A button at 30 in a row at -80, scrolled by 100, lies at 50 in the
    // content.
    Vector2 place;
    for (qvControl* above = control; above && above != this; above = above->Parent())
        place += Vector2(above->RelativePosition());
    return RoundToInt(Rect(place + scrollPosition, control->size));
}

void qvScrollPanel::ScrollIntoView(qvControl* control) {
    // Vertically the whole height of the panel counts as view, with autoScrollPadding as the
    // margin; horizontally the scroll padding applies.
    Vector2 corner(scrollPadding.left, 0), view(ViewSize().x, size.y);
    Reveal(PlaceInContent(control), {scrollPosition + corner, view},
           {scrollPadding.left, scrollPadding.right, autoScrollPadding.top, autoScrollPadding.bottom});
}

void qvScrollPanel::ScrollIntoView(Vector2 positionRelativeToScrollPanelPx, Vector2 sizePx) {
    Vector2 corner(scrollPadding.left, scrollPadding.top);
    Reveal(RoundToInt(Rect(positionRelativeToScrollPanelPx + scrollPosition, sizePx)),
           {scrollPosition + corner, ViewSize()}, scrollPadding);
}

// As little as it takes; along each axis.
void qvScrollPanel::Reveal(const Rect& target, const Rect& exactView, qvRectOffset edge) {
    m_scrollMomentum = {};
    Rect view = RoundToInt(exactView);
    // A hidden start is checked first and wins when both ends are out of view. With a margin of 10
    // before, a start at 50 above a view that begins at 100 gives 40. With a panel of 200 and
    // margins adding up to 20, a target from 300 to 340 gives 340 - 200 + 20 = 160. A target in
    // view keeps the position.
    auto reveal = [](float now, float start, float end, float viewStart, float viewEnd, float length, int before,
                     int both) {
        if (start < viewStart) return start - static_cast<float>(before);
        if (end > viewEnd) return end - std::max(length, end - start) + static_cast<float>(both);
        return now;
    };
    Vector2 position(
        reveal(scrollPosition.x, target.x, target.XMax(), view.x, view.XMax(), size.x, edge.left, edge.horizontal()),
        reveal(scrollPosition.y, target.y, target.YMax(), view.y, view.YMax(), size.y, edge.top, edge.vertical()));
    // Checked here since SetScrollPosition tells its listeners even when nothing has moved.
    if (position != scrollPosition) SetScrollPosition(position);
}

void qvScrollPanel::ScrollToPrimeViewingPosition(qvControl* control) {
    float middle = PlaceInContent(control).Center().y, viewHeight = std::round(ViewSize().y);
    if (middle < viewHeight / 2)
        ScrollToTop();
    else
        SetScrollPosition({scrollPosition.x, middle - viewHeight});
    m_scrollMomentum = {};
}

// --- Scrollbars ---

void qvScrollPanel::ChangeScrollbar(Ref<qvScrollbar>& field, qvScrollbar* value) {
    // The old bar is let go before the field is overwritten. Before initialize, the new one isn't
    // listened to yet; initialize sees to that.
    ListenToScrollbar(field, false);
    field = value;
    ListenToScrollbar(field, m_initialized);
    updateScrollbars();
}

void qvScrollPanel::ListenToScrollbar(qvScrollbar* bar, bool listen) {
    if (!bar) return;
    // Removed in either case, so that a bar listened to twice still calls only once.
    bar->ValueChanged.Remove<&qvScrollPanel::HandleScrollbarMoved>(this);
    if (listen) bar->ValueChanged.Add<&qvScrollPanel::HandleScrollbarMoved>(this);
}

void qvScrollPanel::HandleScrollbarMoved(qvControl* bar, float value) {
    Vector2 position = bar == horzScroll ? Vector2(value, scrollPosition.y) : Vector2(scrollPosition.x, value);
    if (position == scrollPosition) return;  // it follows the panel
    m_scrollMomentum = {};
    SetScrollPosition(position);
}

void qvScrollPanel::updateScrollbars() {
    if (!horzScroll && !vertScroll) return;
    Vector2 content = calculateContentSize(), view = ViewSize();
    auto update = [](qvScrollbar* bar, float contentLength, float viewLength, float position) {
        if (!bar) return;
        bar->SetMinValue(0);
        bar->SetMaxValue(contentLength);
        // Padding wider than the panel makes the view negative: 20 with a padding of 30 gives -10,
        // passed on as 10.
        bar->SetScrollSize(std::abs(viewLength));
        bar->SetValue(std::max(0.0f, position));
    };
    // A copy, so both bars get the same position even if the first one's event changes
    // scrollPosition.
    Vector2 position = scrollPosition;
    update(horzScroll, content.x, view.x, position.x);
    update(vertScroll, content.y, view.y, position.y);
}

// --- Long lists ---

void qvScrollPanel::SetUseVirtualScrolling(bool value) {
    useVirtualScrolling = value;
    // Switching it on again needs a new tile.
    if (!value) virtualScrollingTile = nullptr;
}

bool qvScrollPanel::CanVirtualize() const {
    if (!useVirtualScrolling)
        Log::Error("Virtual scrolling not enabled for this qvScrollPanel: {0}", Name());
    else if (!virtualScrollingTile)
        Log::Error("Virtual scrolling cannot be started without assigning VirtualScrollingTile: {0}", Name());
    return useVirtualScrolling && virtualScrollingTile;
}

bool qvScrollPanel::UseTile(qvControl* tile) {
    if (!tile || !tile->gameObject()->GetComponent<IQVVirtualScrollingTile>()) {
        Log::Error("The tile you've chosen does not implement IQVVirtualScrollingTile!");
        return false;
    }
    useVirtualScrolling = true;
    virtualScrollingTile = tile;
    return true;
}

void qvScrollPanel::BeginVirtualScrolling(int startIndex) {
    // Comes first because the panel can't scroll before it, and because it may still Reset under
    // the old settings.
    initialize();
    // Written directly, as the setters could Reset. From here on a change of size no longer resets
    // the panel and moves the rows back to the corner.
    autoLayout = autoReset = false;
    m_virtualScrollData->Begin(this, startIndex);
}

void qvScrollPanel::DestroyControl(qvControl* child) {
    RemoveControl(child);
    child->gameObject()->SetActive(false);
    child->gameObject()->Destroy();
}

void qvScrollPanel::ResetVirtualScrollingData() {
    // Dropped first, so that the SetScrollPosition below no longer calls Follow for rows that are
    // gone.
    m_virtualScrollData = nullptr;
    // A copy, because DestroyControl takes controls out of the panel during the loop.
    std::vector<Ref<qvControl>> children = Controls();
    for (qvControl* child : children) DestroyControl(child);
    SetScrollPosition({});
}
