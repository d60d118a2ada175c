/*
 * Draws a scrolling column of equally high text lines and lets mouse, touch and keys choose one.
 * Input ends in SetSelectedIndex or SetScrollPosition, which limit the value and pass it on;
 * drawing then reads the index and the scroll position. The scroll position is shared with an
 * optional scroll bar: the bar's events write it, and syncScrollbar writes it back to the bar.
 * RenderContent puts the bars and texts into the render data at full size first and afterwards
 * cuts them to the area within the padding. Positions in items count downwards in pixels, those in
 * render data upwards.
 */
#include "guikit/qvListbox.h"

#include "core/OrvikTime.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvScrollbar.h"
#include "guikit/qvSprite.h"

CLASS(qvListbox, qvFieldBase, items, selectedIndex, listPadding, itemPadding, itemHeight, itemTextColor, itemTextScale,
      textScaleMode, itemAlignment, itemHighlight, itemHover, animateHover, scrollbar);
PROPERTIES(qvListbox, SelectedIndex);
EVENTS(qvListbox, SelectedIndexChanged, ItemClicked);

// --- Life ---

void qvListbox::WhenCreated() {
    qvFieldBase::WhenCreated();
    // getTextScaleMultiplier compares against this height, so it has to be taken before anything
    // resizes the control.
    m_startSize = size;
}

void qvListbox::WhenEnabled() {
    qvFieldBase::WhenEnabled();
    ListenToScrollbar(true);
}

void qvListbox::WhenDisabled() {
    qvFieldBase::WhenDisabled();
    ListenToScrollbar(false);
}

void qvListbox::EachFrame() {
    qvFieldBase::EachFrame();
    // A list without any size gets a usable one; a list with only one side at zero is left alone.
    if (size == Vector2()) SetSize({200, 150});
    // The setters thus needn't update the bar themselves; invalidating the control is enough.
    if (IsInvalid()) syncScrollbar();
}

void qvListbox::OnLocalize() {
    qvFieldBase::OnLocalize();
    std::vector<std::string> localized;
    for (const std::string& item : items) localized.push_back(getLocalizedValue(item));
    Change(items, localized);
}

// --- The items ---

void qvListbox::SetItems(std::vector<std::string> value) {
    m_scrollPosition = 0;
    Change(items, std::move(value));
    // UpdateFontInfo asks for characters only while the font is dirty, so without this the new
    // items' characters would not be requested.
    qvFontManager::Invalidate(Font());
}

void qvListbox::AddItem(const std::string& item) {
    items.push_back(item);
    qvFontManager::Invalidate(Font());
    // The item was added without Change, so the control has to be invalidated by hand.
    Invalidate();
}

void qvListbox::SetItemHeight(int value) {
    m_scrollPosition = 0;
    // At least 1, since the hover, the selection and the page size are found by dividing by the
    // height.
    Change(itemHeight, std::max(1, value));
}

void qvListbox::SetSelectedIndex(int value) {
    // With five items, 9 becomes 4 and -7 becomes -1. With no items the upper limit is -1 too, so
    // the result is -1. Callers such as OnKeyDown rely on this and pass values past the end.
    value = std::clamp(value, -1, static_cast<int>(items.size()) - 1);
    if (value == selectedIndex) return;
    selectedIndex = value;
    EnsureVisible(value);
    // Comes after index and scroll position are set, so listeners already see the new state. The
    // early return above keeps them from being told when nothing changed.
    OnSelectedIndexChanged();
    Invalidate();
}

void qvListbox::OnSelectedIndexChanged() {
    SignalHierarchy("OnSelectedIndexChanged", {this, selectedIndex});
    SelectedIndexChanged(this, selectedIndex);
}

void qvListbox::OnItemClicked() {
    Signal("OnItemClicked", {this, selectedIndex});
    ItemClicked(this, selectedIndex);
}

std::string qvListbox::SelectedItem() const {
    // SetItems leaves the index alone, so it can point past the end of a shorter list; hence the
    // upper check.
    bool isSelected = selectedIndex >= 0 && selectedIndex < static_cast<int>(items.size());
    return isSelected ? items[selectedIndex] : "";
}

void qvListbox::SetSelectedValue(const std::string& value) {
    auto found = std::ranges::find(items, value);
    // Of equal items the first is taken, and an unknown value clears the selection. The list
    // doesn't scroll to it, unlike with SetSelectedIndex.
    Change(selectedIndex, found != items.end() ? static_cast<int>(found - items.begin()) : -1);
}

// --- Scrolling ---

float qvListbox::ConstrainScrollPosition(float value) const {
    // Ten items of 25 pixels in a visible height of 150 allow positions from 0 to 100. The inner
    // maximum keeps the upper limit at 0 when the items all fit.
    return Mathf::Clamp(value, 0.0f, std::max(0.0f, ContentHeight() - VisibleHeight()));
}

void qvListbox::SetScrollPosition(float value) {
    // Ignoring an equal value also ends the round trip with the bar: syncScrollbar sets its value,
    // the bar reports it, and the report stops here.
    if (!Mathf::Approximately(value, m_scrollPosition)) Change(m_scrollPosition, ConstrainScrollPosition(value));
}

void qvListbox::EnsureVisible(int index) {
    // Scrolls no further than needed. With items of 25 pixels and 100 visible, index 6 spans 150
    // to 175, so from position 0 the list moves to 75. Index -1 lies above the first item and
    // leads to position 0.
    float top = static_cast<float>(index * itemHeight), bottom = top + static_cast<float>(itemHeight);
    if (m_scrollPosition > top) SetScrollPosition(top);
    if (m_scrollPosition + VisibleHeight() < bottom) SetScrollPosition(bottom - VisibleHeight());
}

void qvListbox::SetScrollbar(qvScrollbar* value) {
    m_scrollPosition = 0;
    if (scrollbar == value) return;
    // Must run before the field changes, because ListenToScrollbar acts on the bar the field
    // holds; the old one would otherwise keep calling this list.
    ListenToScrollbar(false);
    scrollbar = value;
    // A disabled list stays unconnected until WhenEnabled connects it.
    ListenToScrollbar(Component::IsEnabled());
    Invalidate();
}

void qvListbox::ListenToScrollbar(bool listen) {
    if (!scrollbar) return;
    // Removing first makes repeated calls harmless: the list is never registered twice with the
    // same bar.
    scrollbar->ValueChanged.Remove<&qvListbox::HandleScrollbarMoved>(this);
    scrollbar->GotFocus.Remove<&qvListbox::HandleScrollbarFocused>(this);
    if (!listen) return;
    scrollbar->ValueChanged.Add<&qvListbox::HandleScrollbarMoved>(this);
    scrollbar->GotFocus.Add<&qvListbox::HandleScrollbarFocused>(this);
}

void qvListbox::syncScrollbar() {
    if (!scrollbar) return;
    // A copy, because any of the calls below may make the bar report a value, and
    // HandleScrollbarMoved would then overwrite m_scrollPosition. The value goes last, when the
    // bar's range already fits it.
    float position = m_scrollPosition;
    scrollbar->SetIncrementAmount(static_cast<float>(itemHeight));
    scrollbar->SetMinValue(0);
    scrollbar->SetMaxValue(ContentHeight());
    scrollbar->SetScrollSize(VisibleHeight());
    scrollbar->SetValue(position);
}

// --- Input ---

void qvListbox::SetHoverIndex(int index) { Change(m_hoverIndex, index); }

void qvListbox::updateItemHover(const qvMouseEventArgs* args) {
    if (!MeetHotZone(args->Ray)) {
        SetHoverIndex(-1);
        m_hoverTweenLocation = 0;
        return;
    }
    // Turns the hit into a distance from the first item's top: a hit at 60 with 5 of padding and a
    // scroll position of 30 gives 85, which is item 3 at 25 pixels each. The index may lie past
    // the last item; renderHover checks that.
    float y = m_scrollPosition + GetHitPosition(args).y - static_cast<float>(listPadding.top);
    SetHoverIndex(static_cast<int>(y) / itemHeight);
}

void qvListbox::selectItemUnderMouse(const qvMouseEventArgs* args) {
    float y = GetHitPosition(args).y - static_cast<float>(listPadding.top);
    if (y < 0 || y > size.y - static_cast<float>(listPadding.bottom)) return;
    // A click below the last item selects the last one, as SetSelectedIndex limits the index.
    SetSelectedIndex(static_cast<int>((y + m_scrollPosition) / static_cast<float>(itemHeight)));
    OnItemClicked();
}

void qvListbox::OnMouseEnter(qvMouseEventArgs* args) {
    qvFieldBase::OnMouseEnter(args);
    m_touchStartPosition = args->Position;
}

void qvListbox::OnMouseLeave(qvMouseEventArgs* args) {
    qvFieldBase::OnMouseLeave(args);
    SetHoverIndex(-1);
}

void qvListbox::OnMouseMove(qvMouseEventArgs* args) {
    qvFieldBase::OnMouseMove(args);
    // A mouse moves the hover, a finger drags the list. Dragging starts only after half an item's
    // height, 12 pixels for 25, so that a slightly unsteady tap doesn't scroll.
    if (!As<qvTouchEventArgs>(args)) {
        updateItemHover(args);
    } else if (std::abs(args->Position.y - m_touchStartPosition.y) >= static_cast<float>(itemHeight / 2)) {
        SetScrollPosition(std::max(0.0f, m_scrollPosition + args->MoveDelta.y));
        syncScrollbar();
        SetHoverIndex(-1);
    }
}

void qvListbox::OnMouseWheel(qvMouseEventArgs* args) {
    qvFieldBase::OnMouseWheel(args);
    // Cut to whole pixels: 25 times 0.1 moves by 2 and not 2.5. A positive delta goes towards the
    // first item.
    float distance = std::trunc(static_cast<float>(itemHeight) * args->WheelDelta);
    SetScrollPosition(std::max(0.0f, m_scrollPosition - distance));
    syncScrollbar();
    // The items have moved beneath a resting pointer, so another one may be under it now.
    updateItemHover(args);
}

void qvListbox::OnMouseDown(qvMouseEventArgs* args) {
    qvFieldBase::OnMouseDown(args);
    if (As<qvTouchEventArgs>(args))
        m_touchStartPosition = args->Position;  // it may be going to scroll
    else
        selectItemUnderMouse(args);
}

void qvListbox::OnMouseUp(qvMouseEventArgs* args) {
    SetHoverIndex(-1);
    qvFieldBase::OnMouseUp(args);
    float moved = std::abs(args->Position.y - m_touchStartPosition.y);
    // Completes what OnMouseDown put off for touches: only a finger that stayed within one item's
    // height chooses an item.
    if (As<qvTouchEventArgs>(args) && moved < static_cast<float>(itemHeight)) selectItemUnderMouse(args);
}

void qvListbox::OnKeyDown(qvKeyEventArgs* args) {
    int page = Mathf::FloorToInt(VisibleHeight() / static_cast<float>(itemHeight));
    switch (args->KeyCode) {
        // The maximum keeps Up and Page Up from reaching -1, which would clear the selection. The
        // downward keys need no limit here, as SetSelectedIndex has one.
        case KeyCode::UpArrow: SetSelectedIndex(std::max(0, selectedIndex - 1)); break;
        case KeyCode::DownArrow: SetSelectedIndex(selectedIndex + 1); break;
        case KeyCode::Home: SetSelectedIndex(0); break;
        case KeyCode::End: SetSelectedIndex(static_cast<int>(items.size())); break;
        case KeyCode::PageUp: SetSelectedIndex(std::max(0, selectedIndex - page)); break;
        case KeyCode::PageDown: SetSelectedIndex(selectedIndex + page); break;
        default: break;
    }
    qvFieldBase::OnKeyDown(args);
}

// --- Drawing ---

float qvListbox::getTextScaleMultiplier() const {
    return qvFontRendererBase::ScaleOf(this, textScaleMode, m_startSize.y);
}

void qvListbox::UpdateFontInfo() {
    if (!qvFontManager::IsDirty(Font())) return;
    // Uses the same scale as renderItems, so the characters are requested in the size in which
    // they are drawn.
    for (const std::string& item : items) Font()->RequestCharacters(item, itemTextScale * getTextScaleMultiplier());
}

// A bar with borders is a grid of four rows of vertices. Those beyond the edge fall onto it.
static void ClipGrid(Vector3* vertices, Vector2* uvs, float top, float bottom) {
    // Copied before any row is changed, since later rows still need the old places and texture
    // coordinates of the earlier ones.
    std::array<float, 4> places, shown;
    for (int row = 0; row < 4; ++row) {
        places[row] = vertices[row * 4].y;
        shown[row] = uvs[row * 4].y;
    }
    for (int row = 0; row < 4; ++row) {
        const float place = Mathf::Clamp(places[row], bottom, top);
        // Finds the strip that the clamped place lies in; rows run from top to bottom. With rows
        // at 100, 90, 10 and 0 and a lower edge at 50, the last row goes to 50, in strip 1 between
        // 90 and 10. The share is -40 / -80 = 0.5, so it shows what was halfway down that strip.
        int part = 0;
        while (part < 2 && place < places[part + 1]) ++part;
        const float length = places[part + 1] - places[part];
        // A strip without height would divide by zero.
        const float share = length == 0 ? 0 : Mathf::Clamp01((place - places[part]) / length);
        for (int i = row * 4; i < row * 4 + 4; ++i) {
            vertices[i].y = place;
            uvs[i].y = Mathf::Lerp(shown[part], shown[part + 1], share);
        }
    }
}

// Cuts quads off above and below, with what they show.
static void ClipQuads(qvRenderData* data, size_t first, float top, float bottom) {
    for (; first + 4 <= data->Vertices.size(); first += 4) {
        Vector3* corner = &data->Vertices[first];
        Vector2* uv = &data->UV[first];
        // In a plain quad corners 0 and 3 are the ends of one side and differ in height. Equal
        // heights at different x mean that four vertices form a row, and thus a grid of 16.
        const bool isRow = corner[0].y == corner[3].y && corner[0].x != corner[3].x;
        if (isRow && first + 16 <= data->Vertices.size()) {
            ClipGrid(corner, uv, top, bottom);
            // Together with the loop's own step of 4 this skips the whole grid.
            first += 12;
            continue;
        }
        // Both sides; from the upper corner to the lower one.
        for (auto [upper, lower] : {std::pair(0, 3), std::pair(1, 2)}) {
            float start = corner[upper].y, end = corner[lower].y;
            if (start == end) continue;
            float newStart = Mathf::Clamp(start, bottom, top), newEnd = Mathf::Clamp(end, bottom, top);
            // Taken before the coordinates are overwritten, as both ends are computed from the old
            // ones.
            Vector2 from = uv[upper], way = uv[lower] - from;
            corner[upper].y = newStart;
            corner[lower].y = newEnd;
            // A side from 100 to 80 with the upper edge at 90 starts at -10 / -20 = 0.5 of its
            // way, so the upper half of the picture goes. A quad wholly outside collapses to no
            // height at the edge.
            uv[upper] = from + way * ((newStart - start) / (end - start));
            uv[lower] = from + way * ((newEnd - start) / (end - start));
        }
    }
}

void qvListbox::RenderContent() {
    // Vertices up to here were there before the bars and must not be cut to the padding.
    size_t background = m_renderData->Vertices.size();
    renderHover();
    if (selectedIndex >= 0) renderItemBar(itemHighlight, static_cast<float>(selectedIndex * itemHeight));
    renderItems();
    float upperEdge = TransformToUpperLeft(pivot, size).y;
    float top = (upperEdge - static_cast<float>(listPadding.top)) * PixelsToUnits();
    // With the upper edge at 75, a height of 150 and paddings of 5, the kept band runs from 70
    // down to -70 before it is converted to units.
    float bottom = (upperEdge - size.y + static_cast<float>(listPadding.bottom)) * PixelsToUnits();
    ClipQuads(m_renderData, background, top, bottom);
    ClipQuads(m_textRenderData, 0, top, bottom);
}

// Behind an item, whose place is counted from the first one's.
void qvListbox::renderItemBar(const std::string& sprite, float top) {
    const qvAtlasItemInfo* picture = FindSprite(sprite);
    if (!picture) return;
    // Upwards is positive here: an item at 50 with a scroll position of 30 and a padding of 5 gets
    // -25, so it lies 25 pixels below the upper edge, the same place that renderItems computes.
    Vector3 place(listPadding.left, m_scrollPosition - top - static_cast<float>(listPadding.top));
    Vector2 area(size.x - static_cast<float>(listPadding.horizontal()), itemHeight);
    qvSprite::renderPart(m_renderData, this, Atlas(), picture,
                         {.color = ApplyOpacity(color), .size = area, .offset = place});
}

void qvListbox::renderHover() {
    // The hovered index can lie past the last item, when the pointer is below the items or the
    // list has become shorter.
    if (!IsEnabled() || m_hoverIndex < 0 || m_hoverIndex >= static_cast<int>(items.size()) || !FindSprite(itemHover))
        return;
    auto target = static_cast<float>(m_hoverIndex * itemHeight);
    if (animateHover) {
        float farthest = VisibleHeight() / 2, way = OrvikTime::DeltaTime() / PixelsToUnits() * 2;
        // The glide starts at most half the visible height away: for a target of 500 with 150
        // visible, a bar left at 0 starts at 425 and doesn't cross the whole list.
        m_hoverTweenLocation = Mathf::Clamp(m_hoverTweenLocation, target - farthest, target + farthest);
        m_hoverTweenLocation = Mathf::MoveTowards(m_hoverTweenLocation, target, way);
    } else {
        m_hoverTweenLocation = target;
    }
    // Only the drawn place is rounded. The field keeps the exact one, so that small steps add up.
    renderItemBar(itemHover, Quantize(m_hoverTweenLocation, PixelsToUnits()));
    // Asks for another drawing until the bar has arrived; without it the glide would stop midway.
    if (m_hoverTweenLocation != target) Invalidate();
}

void qvListbox::renderItems() {
    Vector2 area(size.x - static_cast<float>(itemPadding.horizontal() + listPadding.horizontal()),
                 itemHeight - itemPadding.vertical());
    auto left = static_cast<float>(itemPadding.left + listPadding.left);
    // Negative once the list is scrolled far enough: 5 of padding and a scroll position of 30 put
    // the first item at -25.
    float top = static_cast<float>(listPadding.top) - m_scrollPosition;
    for (const std::string& item : items) {
        float bottom = top + static_cast<float>(itemHeight);
        // Items wholly above the control are skipped; those partly visible are drawn in full and
        // cut by RenderContent.
        if (bottom >= 0) {
            Ref<qvFontRendererBase> renderer =
                ObtainRenderer({left, top + static_cast<float>(itemPadding.top)}, area,
                               itemTextScale * getTextScaleMultiplier(), IsEnabled() ? itemTextColor : disabledColor);
            renderer->TextAlign = itemAlignment;
            renderer->Render(item, m_textRenderData);
        }
        // Everything further down is out of sight, so long lists cost no drawing below the edge.
        if (bottom > size.y) return;
        top = bottom;
    }
}
