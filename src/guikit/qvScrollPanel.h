#pragma once
#include "guikit/qvContainer.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvSpriteStyle.h"
#include "guikit/qvVirtualScrollData.h"

class qvScrollbar;

ENUM(qvScrollPanelLayoutDirection, Horizontal = 0, Vertical = 1);

// Shows a part of its controls, which players move about. Places are as the panel shows them: scrolling moves the
// controls, all together.
//
//     - qvScrollPanel: {size: [600, 400], clipChildren: true, autoLayout: true, flowDirection: Vertical,
//                       wheelDirection: Vertical, useScrollMomentum: true, vertScroll: ../Scrollbar}
class qvScrollPanel : public qvContainer {
public:
    using LayoutDirection = qvScrollPanelLayoutDirection;

    Event<PropertyChangedEventHandler<Vector2>> ScrollPositionChanged;

    Color32 backgroundColor{255, 255, 255, 255};
    bool autoReset = true;    // begins anew when its size or its settings change
    bool autoLayout = false;  // lines its controls up
    qvRectOffset scrollPadding;
    qvRectOffset autoScrollPadding;  // above and below what is scrolled into view
    qvRectOffset flowPadding;
    LayoutDirection flowDirection = LayoutDirection::Horizontal;
    bool wrapLayout = false;
    Vector2 scrollPosition;
    int scrollWheelAmount = 10;
    Ref<qvScrollbar> horzScroll;
    Ref<qvScrollbar> vertScroll;
    qvControlOrientation wheelDirection = qvControlOrientation::Horizontal;
    bool scrollWithArrowKeys = false;
    bool useScrollMomentum = false;
    bool useVirtualScrolling = false;
    bool autoFitVirtualTiles = true;
    Ref<qvControl> virtualScrollingTile;
    bool LockScrollPanelToZero = false;

    Color32 BackgroundColor() const { return backgroundColor; }
    void SetBackgroundColor(Color32 value) { Change(backgroundColor, value); }
    bool AutoReset() const { return autoReset; }
    void SetAutoReset(bool value);
    bool AutoLayout() const { return autoLayout; }
    void SetAutoLayout(bool value);
    qvRectOffset ScrollPadding() const { return scrollPadding; }
    void SetScrollPadding(qvRectOffset value) { ChangePadding(scrollPadding, value); }
    qvRectOffset AutoScrollPadding() const { return autoScrollPadding; }
    void SetAutoScrollPadding(qvRectOffset value) { ChangePadding(autoScrollPadding, value); }
    qvRectOffset FlowPadding() const { return flowPadding; }
    void SetFlowPadding(qvRectOffset value) { ChangeFlow(flowPadding, value.Constrained()); }
    LayoutDirection FlowDirection() const { return flowDirection; }
    void SetFlowDirection(LayoutDirection value) { ChangeFlow(flowDirection, value); }
    bool WrapLayout() const { return wrapLayout; }
    void SetWrapLayout(bool value) { ChangeFlow(wrapLayout, value); }
    Vector2 ScrollPosition() const { return scrollPosition; }
    // At most to where the content ends. Tells of it even when it was there already.
    void SetScrollPosition(Vector2 value);
    int ScrollWheelAmount() const { return scrollWheelAmount; }
    void SetScrollWheelAmount(int value) { scrollWheelAmount = value; }
    qvScrollbar* HorzScrollbar() const { return horzScroll; }
    void SetHorzScrollbar(qvScrollbar* value) { ChangeScrollbar(horzScroll, value); }
    qvScrollbar* VertScrollbar() const { return vertScroll; }
    void SetVertScrollbar(qvScrollbar* value) { ChangeScrollbar(vertScroll, value); }
    qvControlOrientation WheelScrollDirection() const { return wheelDirection; }
    void SetWheelScrollDirection(qvControlOrientation value) { wheelDirection = value; }
    bool ScrollWithArrowKeys() const { return scrollWithArrowKeys; }
    void SetScrollWithArrowKeys(bool value) { scrollWithArrowKeys = value; }
    bool UseScrollMomentum() const { return useScrollMomentum; }
    void SetUseScrollMomentum(bool value);
    // How far the content of a control follows the finger or mouse, and whether these have really moved by now. From
    // then on they have no start any more.
    static Vector2 DragDistance(qvControl* control, const qvMouseEventArgs* args);
    static bool IsDragged(std::optional<Vector2>& start, const qvMouseEventArgs* args);

    // How much longer the content is than the panel; negative when it is shorter.
    Vector2 GetMaxScrollPositionDimensions();
    void ScrollToTop();
    void ScrollToBottom();
    void ScrollToLeft();
    void ScrollToRight();
    void ScrollIntoView(qvControl* control);
    void ScrollIntoView(Vector2 positionRelativeToScrollPanelPx, Vector2 sizePx);
    void ScrollToPrimeViewingPosition(qvControl* control);
    // Lays the controls out anew; without a layout of its own, the panel goes back to the beginning.
    void Reset();
    using qvControl::CenterChildControls;
    using qvControl::FitToContents;

    // --- Long lists, of which only the rows in view have controls ---

    bool UseVirtualScrolling() const { return useVirtualScrolling; }
    void SetUseVirtualScrolling(bool value);
    bool AutoFitVirtualTiles() const { return autoFitVirtualTiles; }
    void SetAutoFitVirtualTiles(bool value) { autoFitVirtualTiles = value; }
    // What the rows are copied from; it has an IQVVirtualScrollingTile.
    qvControl* VirtualScrollingTile() const { return useVirtualScrolling ? virtualScrollingTile.Get() : nullptr; }
    void SetVirtualScrollingTile(qvControl* value) { virtualScrollingTile = useVirtualScrolling ? value : nullptr; }
    // Shows the list from an item on; from the first one on where a scrollbar says nothing else.
    template <class T>
    void Virtualize(std::vector<T> backingList, int startIndex = 0) {
        if (!CanVirtualize()) return;
        if (!GetVirtualScrollData<T>()) {
            if (m_virtualScrollData) ResetVirtualScrollingData();  // other things were shown
            m_virtualScrollData = New<qvVirtualScrollData<T>>();
        }
        GetVirtualScrollData<T>()->BackingList = std::move(backingList);
        BeginVirtualScrolling(startIndex);
    }
    template <class T>
    void Virtualize(std::vector<T> backingList, qvControl* tile) {
        if (UseTile(tile)) Virtualize(std::move(backingList));
    }
    template <class T>
    qvVirtualScrollData<T>* GetVirtualScrollData() const {
        return dynamic_cast<qvVirtualScrollData<T>*>(m_virtualScrollData.Get());
    }
    void ResetVirtualScrollingData();
    void DestroyControl(qvControl* child);

    bool CanFocus() const override { return (IsEnabled() && IsVisible()) || qvControl::CanFocus(); }
    const qvRectOffset& GetClipPadding() const override { return scrollPadding; }
    void OnDragStart(qvDragEventArgs* args) override;
    void OnMouseEnter(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void OnGotFocus(qvFocusEventArgs* args) override;
    void OnSizeChanged() override;
    void OnIsVisibleChanged() override;
    void OnResolutionChanged(Vector2 previousResolution, Vector2 currentResolution) override;
    void WhenEnabled() override;
    void WhenDestroyed() override;
    void EachFrame() override;
    void EachFrameLate() override;

protected:
    void ArrangeControls() override;
    Color32 BackgroundTint() const override { return backgroundColor; }

private:
    template <class T>
    void ChangeFlow(T& field, T value) {
        if (field == value) return;
        field = value;
        Reset();
    }
    void ChangePadding(qvRectOffset& field, qvRectOffset value);
    void ChangeScrollbar(Ref<qvScrollbar>& field, qvScrollbar* value);
    void ListenToScrollbar(qvScrollbar* bar, bool listen);
    void HandleScrollbarMoved(qvControl* bar, float value);
    void initialize();
    bool IsContent(const qvControl* child) const;
    // Without the padding.
    Vector2 ViewSize() const { return size - Vector2(scrollPadding.horizontal(), scrollPadding.vertical()); }
    Vector2 calculateContentSize();
    std::optional<Vector2> calculateMinChildPosition();
    void MoveControls(Vector2 distance);
    void AutoArrange();
    void updateScrollbars();
    void ScrollBy(Vector2 distance) { SetScrollPosition(scrollPosition + distance); }
    void FollowMomentum();
    Rect PlaceInContent(qvControl* control) const;
    void Reveal(const Rect& target, const Rect& view, qvRectOffset edge);

    bool CanVirtualize() const;
    bool UseTile(qvControl* tile);
    void BeginVirtualScrolling(int startIndex);

    bool m_initialized = false;
    bool m_resetNeeded = false;
    bool m_isMouseDown = false;
    std::optional<Vector2> m_touchStartPosition;
    Vector2 m_scrollMomentum;  // pixels a frame
    Ref<qvVirtualScrollDataBase> m_virtualScrollData;
};
