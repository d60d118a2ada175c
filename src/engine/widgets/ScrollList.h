#pragma once
#include "engine/widgets/ScrollView.h"

class ScrollList;

// Shows an entry of a list; as the list is scrolled, the same cell shows one entry after the other.
class ScrollCell : public Component {
public:
    // Of the entry that it shows; -1 while it waits for one.
    int DataIndex() const { return m_dataIndex; }

private:
    friend class ScrollList;
    int m_dataIndex = -1;
    Ref<ScrollCell> m_original;
};

// Tells a list what it shows.
struct IScrollListDelegate {
    virtual ~IScrollListDelegate() = default;
    virtual int GetNumberOfCells(ScrollList* list) = 0;
    // Along the list, in units.
    virtual float GetCellViewSize(ScrollList* list, int dataIndex) = 0;
    // Takes a cell from the list, fills it and returns it:
    //     auto* row = list->TakeCell(m_rowTemplate.Get());
    //     row->SetData(m_players[dataIndex]);
    //     return row;
    virtual ScrollCell* GetCellView(ScrollList* list, int dataIndex, int cellIndex) = 0;
};

// A list of any length: it has cells only for what can be seen and its neighbours. A vertical list goes from top to
// bottom, a horizontal one from left to right; across, cells keep the place and size of their template.
class ScrollList : public ScrollView {
public:
    float spacing = 0;
    float padding = 0;  // before the first and after the last cell

    // Not owned. It is asked as soon as the list is reloaded.
    void SetDelegate(IScrollListDelegate* delegate) { m_delegate = delegate; }
    // Asks for everything anew and goes to a place between the beginning, 0, and the end, 1.
    void ReloadData(float positionFactor = 0);
    // The cell that shows an entry; null when none does.
    ScrollCell* FindCell(int dataIndex) const;

    // A cell that is free, or a new copy of the template.
    template <class T>
    T* TakeCell(T* original) {
        return As<T>(TakeCopy(original));
    }

    Vector2 ContentSize() const override;
    Vector2 Offset() const override;
    void EachFrame() override;

protected:
    void Place(Vector2 offset) override;

private:
    ScrollCell* TakeCopy(ScrollCell* original);
    int CellCount() { return m_delegate ? m_delegate->GetNumberOfCells(this) : 0; }
    float ViewLength() const { return isHorizontal ? ViewRect().width : ViewRect().height; }
    void Measure();
    int CellAt(float place) const;
    void ShowCells();
    void GiveBackCells(int first, int end);
    void AddCell(int dataIndex);
    void PlaceCells() const;
    int SelectedIndex() const;
    void MoveSelection(int dataIndex) const;

    InterfaceRef<IScrollListDelegate> m_delegate;
    std::vector<float> m_starts = {0};  // of all cells, and after the last one
    float m_offset = 0;
    float m_shownLength = 0;                            // of the view
    std::vector<Ref<ScrollCell>> m_cells, m_freeCells;  // in no order
};
