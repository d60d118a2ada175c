/*
 * Declares a list of text lines with one selected index, an optional scroll bar and sprites behind
 * the selected and the hovered line. The scroll position, the hover and the place of the gliding
 * sprite are private state that input changes and drawing reads. Both the range of scrolling and
 * the drawing rest on one item height shared by all lines. Values that need limits or must inform
 * others have setters defined out of line; the rest goes straight to Change.
 */
#pragma once
#include "guikit/qvFieldBase.h"
#include "guikit/qvRectOffset.h"

class qvScrollbar;

// Lines of text, of which players choose one.
class qvListbox : public qvFieldBase {
public:
    // Raised by SetSelectedIndex when the index really changes, but not by SetSelectedValue.
    Event<PropertyChangedEventHandler<int>> SelectedIndexChanged;
    Event<PropertyChangedEventHandler<int>> ItemClicked;  // also when it was selected before

    std::vector<std::string> items;
    // -1 means that nothing is selected. Writing the field directly skips the limits, the
    // scrolling and the event of SetSelectedIndex.
    int selectedIndex = -1;
    qvRectOffset listPadding;
    qvRectOffset itemPadding;
    // Has to stay at 1 or more, as it is a divisor; SetItemHeight sees to that.
    int itemHeight = 25;
    Color32 itemTextColor{255, 255, 255, 255};
    float itemTextScale = 1;
    qvTextScaleMode textScaleMode = qvTextScaleMode::None;
    TextAlignment itemAlignment = TextAlignment::Left;
    std::string itemHighlight;  // sprites below the selected item and the one under the mouse
    std::string itemHover;
    bool animateHover = false;  // glides from item to item
    Ref<qvScrollbar> scrollbar;

    // Read-only, because a change to the list also has to mark the font and the control as
    // outdated, which SetItems and AddItem do.
    const std::vector<std::string>& Items() const { return items; }
    void SetItems(std::vector<std::string> value);
    void AddItem(const std::string& item);
    int SelectedIndex() const { return selectedIndex; }
    // The last item at most; -1 for none.
    void SetSelectedIndex(int value);
    // Empty when none is.
    std::string SelectedItem() const;
    // An item has no value apart from its text, so both getters give the same.
    std::string SelectedValue() const { return SelectedItem(); }
    // Tells nobody.
    void SetSelectedValue(const std::string& value);
    // Pixels from the first item's top.
    float ScrollPosition() const { return m_scrollPosition; }
    // Limited to the range in which the items fill the visible area; a nearly equal value changes
    // nothing.
    void SetScrollPosition(float value);
    // Moves the list just far enough to show the whole item, and not at all if it is visible
    // already.
    void EnsureVisible(int index);

    qvRectOffset ListPadding() const { return listPadding; }
    void SetListPadding(qvRectOffset value) { Change(listPadding, value.Constrained()); }
    qvRectOffset ItemPadding() const { return itemPadding; }
    void SetItemPadding(qvRectOffset value) { Change(itemPadding, value.Constrained()); }
    // Goes back to the first item.
    int ItemHeight() const { return itemHeight; }
    void SetItemHeight(int value);
    Color32 ItemTextColor() const { return itemTextColor; }
    void SetItemTextColor(Color32 value) { Change(itemTextColor, value); }
    float ItemTextScale() const { return itemTextScale; }
    void SetItemTextScale(float value) { ChangeTextScale(itemTextScale, value); }
    qvTextScaleMode TextScaleMode() const { return textScaleMode; }
    void SetTextScaleMode(qvTextScaleMode value) { Change(textScaleMode, value); }
    TextAlignment ItemAlignment() const { return itemAlignment; }
    void SetItemAlignment(TextAlignment value) { Change(itemAlignment, value); }
    const std::string& ItemHighlight() const { return itemHighlight; }
    void SetItemHighlight(const std::string& value) { Change(itemHighlight, value); }
    const std::string& ItemHover() const { return itemHover; }
    void SetItemHover(const std::string& value) { Change(itemHover, value); }
    bool AnimateHover() const { return animateHover; }
    // Doesn't go through Change: it alters only how the hover moves from the next drawing on, not
    // what is shown now.
    void SetAnimateHover(bool value) { animateHover = value; }
    qvScrollbar* Scrollbar() const { return scrollbar; }
    void SetScrollbar(qvScrollbar* value);

    virtual void OnSelectedIndexChanged();
    virtual void OnItemClicked();
    void UpdateFontInfo() override;
    void OnMouseEnter(qvMouseEventArgs* args) override;
    void OnMouseLeave(qvMouseEventArgs* args) override;
    void OnMouseMove(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseUp(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void OnLocalize() override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

protected:
    void RenderContent() override;

private:
    // The height left for items between the upper and lower padding; with ContentHeight it sets
    // how far the list can scroll.
    float VisibleHeight() const { return size.y - static_cast<float>(listPadding.vertical()); }
    float ContentHeight() const { return static_cast<float>(itemHeight) * static_cast<float>(items.size()); }
    float ConstrainScrollPosition(float value) const;
    void ListenToScrollbar(bool listen);
    // The way from the bar to the list. The opposite way is syncScrollbar, and SetScrollPosition
    // ends the loop between them by ignoring an equal value.
    void HandleScrollbarMoved(qvControl* bar, float value) { SetScrollPosition(value); }
    // Passes the focus from the bar on to the list, whose OnKeyDown handles the keys.
    void HandleScrollbarFocused(qvControl* bar, qvFocusEventArgs* args) { Focus(); }
    void syncScrollbar();
    void updateItemHover(const qvMouseEventArgs* args);
    void selectItemUnderMouse(const qvMouseEventArgs* args);
    void SetHoverIndex(int index);
    float getTextScaleMultiplier() const;
    void renderItemBar(const std::string& sprite, float top);
    void renderHover();
    void renderItems();

    float m_scrollPosition = 0;
    // -1 for none. It may exceed the last item, so check it against the list before use.
    int m_hoverIndex = -1;
    float m_hoverTweenLocation = 0;  // where the gliding sprite is, in pixels
    // Later positions are compared with this to tell a tap from a drag.
    Vector2 m_touchStartPosition;
    // The size at creation, against which the text scale is measured.
    Vector2 m_startSize;
};
