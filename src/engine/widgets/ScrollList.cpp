/*
 * Keeps cells only for the entries in view and a neighbour on either side. Measure asks the
 * delegate for all sizes and writes the running starts to m_starts, by which the other methods
 * turn an offset into entries and back. Scrolling arrives at Place, whose ShowCells gives back
 * cells out of range, fills cells for new entries and puts them in place. Since a reused cell can
 * carry the selected control to another entry, the selection is noted before this exchange and put
 * right after it.
 */
#include "engine/widgets/ScrollList.h"

#include "engine/widgets/Control.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Selection.h"

CLASS(ScrollCell, Component);
CLASS(ScrollList, ScrollView, spacing, padding);

Vector2 ScrollList::ContentSize() const {
    // With a padding of 10, a spacing of 5 and three cells of 50, m_starts is 10, 65, 120, 175.
    // The last start includes a spacing that nothing follows, so the length is 175 - 5 + 10 = 180.
    float length = m_starts.back() - (m_starts.size() > 1 ? spacing : 0) + padding;
    return isHorizontal ? Vector2(length, 0) : Vector2(0, length);
}

Vector2 ScrollList::Offset() const { return isHorizontal ? Vector2(m_offset, 0) : Vector2(0, m_offset); }

void ScrollList::Place(Vector2 offset) {
    m_offset = isHorizontal ? offset.x : offset.y;
    ShowCells();
}

void ScrollList::ReloadData(float positionFactor) {
    // Read before Measure, after which no cell shows an entry and the index would be lost.
    int selected = SelectedIndex();
    Measure();
    SetPositionFactor({positionFactor, positionFactor});
    MoveSelection(selected);
}

ScrollCell* ScrollList::FindCell(int dataIndex) const {
    auto found = std::ranges::find_if(
        m_cells, [dataIndex](const Ref<ScrollCell>& cell) { return cell->m_dataIndex == dataIndex; });
    return found == m_cells.end() ? nullptr : found->Get();
}

void ScrollList::EachFrame() {
    ScrollView::EachFrame();
    if (CellCount() + 1 != static_cast<int>(m_starts.size())) {
        // The entries have changed, and nobody has reloaded the list yet.
        int selected = SelectedIndex();
        Measure();
        SetOffset(Offset());
        MoveSelection(selected);
    }
    if (ViewLength() != m_shownLength) ShowCells();
}

void ScrollList::Measure() {
    GiveBackCells(0, 0);
    int count = CellCount();
    m_starts.assign(1, padding);
    for (int i = 0; i < count; ++i) m_starts.push_back(m_starts[i] + m_delegate->GetCellViewSize(this, i) + spacing);
}

// The last one that begins before a place.
int ScrollList::CellAt(float place) const {
    return static_cast<int>(std::ranges::lower_bound(m_starts, place) - m_starts.begin()) - 1;
}

void ScrollList::ShowCells() {
    int count = static_cast<int>(m_starts.size()) - 1;
    if (count != CellCount()) return;  // until it is reloaded
    m_shownLength = ViewLength();
    // With a neighbour on both sides, which the pad can go to.
    int first = std::max(CellAt(m_offset) - 1, 0), end = std::min(CellAt(m_offset + m_shownLength) + 2, count);
    int selected = SelectedIndex();
    // Before new cells are added, so that TakeCopy can use these again.
    GiveBackCells(first, end);
    for (int i = first; i < end; ++i)
        if (!FindCell(i)) AddCell(i);
    // Only now, so that a cell taken again at once isn't switched off in between.
    for (const Ref<ScrollCell>& cell : m_freeCells) cell->gameObject()->SetActive(false);
    PlaceCells();
    MoveSelection(selected);
}

// All that don't show an entry from the first to before the end.
void ScrollList::GiveBackCells(int first, int end) {
    std::erase_if(m_cells, [&](const Ref<ScrollCell>& cell) {
        if (cell && cell->m_dataIndex >= first && cell->m_dataIndex < end) return false;
        if (cell) {
            cell->m_dataIndex = -1;
            m_freeCells.push_back(cell);
        }
        return true;
    });
}

ScrollCell* ScrollList::TakeCopy(ScrollCell* original) {
    // Only a copy of the same original fits, so a list can mix several templates.
    auto found =
        std::ranges::find(m_freeCells, original, [](const Ref<ScrollCell>& cell) { return cell->m_original.Get(); });
    Ref<ScrollCell> cell;
    if (found != m_freeCells.end()) {
        cell = *found;
        m_freeCells.erase(found);
    } else {
        cell = GameObject::Instantiate(original->gameObject(), transform())->GetComponent<ScrollCell>();
        cell->m_original = original;
    }
    cell->gameObject()->SetActive(true);
    return cell;
}

void ScrollList::AddCell(int dataIndex) {
    ScrollCell* cell = m_delegate->GetCellView(this, dataIndex, dataIndex);
    auto* rect = cell ? cell->GetComponent<LayoutRect>() : nullptr;
    if (!rect) return;
    cell->m_dataIndex = dataIndex;
    m_cells.push_back(cell);
    float length = m_starts[dataIndex + 1] - m_starts[dataIndex] - spacing;
    // Along the list, both anchors and the pivot go to its beginning, from which PlaceCells
    // counts.
    Vector2 min = rect->anchorMin, max = rect->anchorMax, pivot = rect->pivot;
    (isHorizontal ? min.x : min.y) = (isHorizontal ? max.x : max.y) = isHorizontal ? 0 : 1;
    (isHorizontal ? pivot.x : pivot.y) = isHorizontal ? 0 : 1;
    if (min != rect->anchorMin || max != rect->anchorMax) rect->SetAnchors(min, max);
    if (pivot != rect->pivot) rect->SetPivot(pivot);
    rect->SetSize(isHorizontal ? Vector2(length, rect->Height()) : Vector2(rect->Width(), length));
}

void ScrollList::PlaceCells() const {
    for (const Ref<ScrollCell>& cell : m_cells) {
        auto* rect = cell->GetComponent<LayoutRect>();
        // A start of 120 at an offset of 100 lies 20 after the beginning; y points up, hence the
        // minus below.
        float place = m_starts[cell->m_dataIndex] - m_offset;
        Vector2 before = rect->AnchoredPosition();
        rect->SetAnchoredPosition(isHorizontal ? Vector2(place, before.y) : Vector2(before.x, -place));
    }
}

// The entry whose cell has the selected control; -1 when none has.
int ScrollList::SelectedIndex() const {
    const Control* selected = Selection::Current();
    for (const Ref<ScrollCell>& cell : m_cells)
        if (selected && selected->transform()->IsChildOf(cell->transform())) return cell->m_dataIndex;
    return -1;
}

// A cell that now shows another entry doesn't take the selection along. It goes to the nearest that is to be seen.
void ScrollList::MoveSelection(int dataIndex) const {
    if (dataIndex < 0 || SelectedIndex() == dataIndex) return;
    constexpr float kSlack = 1;  // places are rounded
    // Only cells wholly in view count. With the starts 10, 65, 120, 175, a spacing of 5, an offset
    // of 60 and a view of 110, first is 1 and last is 2, so a selection at entry 0 goes to 1. A
    // cell longer than the view can put last before first, which clamp doesn't allow.
    int first = CellAt(m_offset - kSlack) + 1, last = CellAt(m_offset + m_shownLength + spacing + kSlack) - 1;
    const ScrollCell* cell = FindCell(std::clamp(dataIndex, first, std::max(first, last)));
    Selection::Select(cell ? cell->gameObject()->GetComponentInChildren<Control>() : nullptr);
}
