#pragma once
#include "engine/Core.h"
#include "engine/core/AnyValue.h"
#include "guikit/qvRectOffset.h"

class qvControl;
class qvPanel;
class qvScrollbar;
class qvScrollPanel;

// A row of a list that is too long to have a control for each item. It shows one item after another.
struct IQVVirtualScrollingTile {
    virtual ~IQVVirtualScrollingTile() = default;
    virtual void OnScrollPanelItemVirtualize(const AnyValue& backingListItem) = 0;
    // What the scroll panel moves.
    virtual qvPanel* GetQvPanel() = 0;

    int VirtualScrollItemIndex = 0;
};

// Fills a scroll panel with as many rows as can be seen; those that leave the view come back at its other end.
class qvVirtualScrollDataBase : public Object {
public:
    std::vector<InterfaceRef<IQVVirtualScrollingTile>> Tiles;
    qvRectOffset ItemPadding;
    Vector2 LastScrollPosition;
    // At both ends of the list, unseen: they make the content as long as it is.
    Ref<qvPanel> DummyTop;
    Ref<qvPanel> DummyBottom;
    bool IsInitialized = false;

    virtual int Count() const = 0;
    virtual AnyValue Item(int index) const = 0;

    void Begin(qvScrollPanel* panel, int startIndex);
    // After the panel has scrolled.
    void Follow();

private:
    bool IsVertical() const;
    // Along the direction in which the rows follow each other.
    float& Along(Vector2& v) const { return IsVertical() ? v.y : v.x; }
    float Along(const Vector2& v) const { return IsVertical() ? v.y : v.x; }
    float Start(qvPanel* row) const;
    float RowLength() const;
    qvScrollbar* Scrollbar() const;
    IQVVirtualScrollingTile* initTile();
    qvPanel* MakeDummy();
    void ShowRows(int firstIndex, float start);
    void ShowRow(IQVVirtualScrollingTile* tile, int index, float start);
    void Recycle(IQVVirtualScrollingTile* tile, bool toEnd);

    qvScrollPanel* m_panel = nullptr;  // which holds it
};

template <class T>
class qvVirtualScrollData : public qvVirtualScrollDataBase {
public:
    std::vector<T> BackingList;

    int Count() const override { return static_cast<int>(BackingList.size()); }
    AnyValue Item(int index) const override { return BackingList[static_cast<size_t>(index)]; }
};
