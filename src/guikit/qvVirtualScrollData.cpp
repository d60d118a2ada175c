/*
 * Shows a long list in a scroll panel with just enough rows to cover the view. Begin makes the
 * unseen rows at the ends, finds the first item to show and lays out the rows; Follow then
 * compares the scroll position with the last one and moves rows that have left the view to the
 * other end. Places are relative to the panel and shift as it scrolls, so the top dummy marks
 * where the list begins. Tiles keeps no order by item; the index in each tile tells which item it
 * shows.
 */
#include "guikit/qvVirtualScrollData.h"

#include "engine/math/Mathf.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvScrollbar.h"

CLASS(qvVirtualScrollDataBase, Object);

bool qvVirtualScrollDataBase::IsVertical() const {
    return m_panel->flowDirection == qvScrollPanelLayoutDirection::Vertical;
}
qvScrollbar* qvVirtualScrollDataBase::Scrollbar() const {
    return IsVertical() ? m_panel->vertScroll : m_panel->horzScroll;
}
float qvVirtualScrollDataBase::Start(qvPanel* row) const { return Along(Vector2(row->RelativePosition())); }
// From one to the next.
float qvVirtualScrollDataBase::RowLength() const {
    return Along(DummyTop->size) + static_cast<float>(IsVertical() ? ItemPadding.vertical() : ItemPadding.horizontal());
}

IQVVirtualScrollingTile* qvVirtualScrollDataBase::initTile() {
    qvControl* copy = m_panel->AddPrefab(m_panel->VirtualScrollingTile()->gameObject());
    auto* tile = copy->gameObject()->GetComponent<IQVVirtualScrollingTile>();
    qvPanel* row = tile->GetQvPanel();
    if (m_panel->autoFitVirtualTiles) {
        if (IsVertical())
            row->SetWidth(m_panel->size.x - static_cast<float>(ItemPadding.horizontal()));
        else
            row->SetHeight(m_panel->size.y - static_cast<float>(ItemPadding.vertical()));
    }
    row->SetRelativePosition(Vector2(ItemPadding.left, ItemPadding.top));
    return tile;
}

// A real copy of the tile, so that it has the size of a row, but disabled and fully transparent.
qvPanel* qvVirtualScrollDataBase::MakeDummy() {
    qvPanel* row = initTile()->GetQvPanel();
    row->gameObject()->SetName("End of the list");
    row->Disable();
    row->SetOpacity(0);
    return row;
}

void qvVirtualScrollDataBase::Begin(qvScrollPanel* panel, int startIndex) {
    // Comes first, since the direction and everything measured along it are read from the panel.
    m_panel = panel;
    // Keeps Follow from moving rows while the list is being set up.
    IsInitialized = false;
    ItemPadding = panel->flowPadding;
    auto start = static_cast<float>(IsVertical() ? ItemPadding.top : ItemPadding.left);
    if (!DummyTop) DummyTop = MakeDummy();
    float step = RowLength();
    if (qvScrollbar* bar = Scrollbar()) {
        // A former list may have been longer.
        for (IQVVirtualScrollingTile* tile : Tiles)
            tile->GetQvPanel()->SetRelativePosition(DummyTop->RelativePosition());
        Vector2 farthest = panel->scrollPosition;
        // What doesn't fit into the view: 100 rows of 50 with a start of 10 in a view of 400 leave
        // 4610.
        float overhang = step * static_cast<float>(Count()) + start - Along(panel->size);
        Along(farthest) = std::min(Along(farthest), overhang);
        panel->SetScrollPosition(farthest);
        if (!DummyBottom) DummyBottom = MakeDummy();
        int last = std::max(0, Count() - 1);
        Vector2 end = DummyTop->RelativePosition();
        Along(end) += step * static_cast<float>(last) + start;
        DummyBottom->SetRelativePosition(end);
        // An index of 0 leaves the choice to the scroll bar: at 50 of 200 with 99 as the last
        // index, 24.75 is rounded to 25.
        if (startIndex == 0 && bar->MaxValue() != 0)
            startIndex = Mathf::RoundToInt(bar->Value() / bar->MaxValue() * static_cast<float>(last));
        bar->SetValue(step * static_cast<float>(startIndex));
        // Read after the bar has been set, because scrolling moves the dummy too.
        start = Start(DummyTop) + step * static_cast<float>(startIndex);
    }
    ShowRows(startIndex, start);
    LastScrollPosition = panel->scrollPosition;
    IsInitialized = true;
}

// The first index stands at the start, unless the list would end too early.
void qvVirtualScrollDataBase::ShowRows(int firstIndex, float start) {
    float step = RowLength(), inView = Along(m_panel->size) / step, whole = Mathf::Round(inView);
    // Whole rows in view plus two, since a row can be cut off at either end. Both 4.3 and 4.7 rows
    // give 6: the first rounds to 4 and adds 2, the second rounds to 5 and adds 1. An empty list
    // gives 0 and loses all its rows.
    int count = std::min(static_cast<int>(whole) + (inView >= whole ? 2 : 1), Count());
    int first = std::clamp(firstIndex, 0, Count() - count);
    // Moves the start back with the index, so that the wanted item keeps its place. With 10 items
    // and 6 rows, index 8 becomes 4 and the start goes back by four rows.
    start += step * static_cast<float>(first - firstIndex);
    while (static_cast<int>(Tiles.size()) > count) {
        m_panel->DestroyControl(Tiles.back()->GetQvPanel());
        Tiles.pop_back();
    }
    for (int i = 0; i < count; ++i) {
        if (i == static_cast<int>(Tiles.size())) Tiles.emplace_back(initTile());
        ShowRow(Tiles[i], first + i, start + step * static_cast<float>(i));
    }
}

void qvVirtualScrollDataBase::ShowRow(IQVVirtualScrollingTile* tile, int index, float start) {
    Vector2 place = tile->GetQvPanel()->RelativePosition();
    Along(place) = start;
    tile->GetQvPanel()->SetRelativePosition(place);
    tile->VirtualScrollItemIndex = index;
    tile->OnScrollPanelItemVirtualize(Item(index));
}

void qvVirtualScrollDataBase::Follow() {
    if (!IsInitialized) return;
    // Stores the new position while taking the old one, so each movement is counted once.
    float moved = Along(m_panel->scrollPosition) - Along(std::exchange(LastScrollPosition, m_panel->scrollPosition));
    float viewLength = Along(m_panel->size);
    if (std::abs(moved) > viewLength && Scrollbar()) {
        // None of the rows is near any more.
        float top = Start(DummyTop);
        // With the list's beginning at -1000 and rows of 50, the first row is 20 and stands at 0.
        int first = std::max(0, Mathf::FloorToInt(-top / RowLength()));
        ShowRows(first, top + RowLength() * static_cast<float>(first));
        return;
    }
    for (IQVVirtualScrollingTile* tile : Tiles) {
        float start = Start(tile->GetQvPanel());
        if (moved > 0 && start + Along(tile->GetQvPanel()->size) <= 0) Recycle(tile, true);
        if (moved < 0 && start >= viewLength) Recycle(tile, false);
    }
}

// Puts a row behind the last one, or before the first one.
void qvVirtualScrollDataBase::Recycle(IQVVirtualScrollingTile* tile, bool toEnd) {
    auto byIndex = [](IQVVirtualScrollingTile* a, IQVVirtualScrollingTile* b) {
        return a->VirtualScrollItemIndex < b->VirtualScrollItemIndex;
    };
    // Looked up by index, because recycled rows keep their old place in Tiles.
    auto [first, last] = std::ranges::minmax_element(Tiles, byIndex);
    IQVVirtualScrollingTile* neighbour = toEnd ? *last : *first;
    int index = neighbour->VirtualScrollItemIndex + (toEnd ? 1 : -1);
    // At either end of the list there is no further item, so the row stays where it is.
    if (index < 0 || index >= Count()) return;
    ShowRow(tile, index, Start(neighbour->GetQvPanel()) + (toEnd ? RowLength() : -RowLength()));
}
