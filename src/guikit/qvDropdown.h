/*
 * Declares a field that shows one chosen string and opens a separate list box from which another
 * can be chosen. What an open list shows is set through the private ChangeList, which closes the
 * list before the field changes; other setters go through Change alone or just store the value.
 * While the list is open m_popup holds it, and the private handlers take its selection, focus,
 * click and key events. Two more private fields carry state between events: the index from before
 * the opening, which LeavePopup brings back, and the mark that a press on the trigger button has
 * just closed the list.
 */
#pragma once
#include "guikit/qvFieldBase.h"
#include "guikit/qvRectOffset.h"

class qvDropdown;
// Only pointers and Refs to these two classes appear below, so their headers aren't needed here.
class qvListbox;
class qvScrollbar;

ENUM(qvDropdownPopupListPosition, Below = 0, Above = 1, Automatic = 2);

// Shows what is chosen from a list, which opens beside it.
class qvDropdown : public qvFieldBase {
public:
    using PopupListPosition = qvDropdownPopupListPosition;
    // Whoever sets `overridden` keeps the list when it is closed.
    using PopupEventHandler = void(qvDropdown* dropdown, qvListbox* popup, bool& overridden);

    Event<PopupEventHandler> DropdownOpen;
    Event<PopupEventHandler> DropdownClose;
    Event<PropertyChangedEventHandler<int>> SelectedIndexChanged;

    // Writing to this or another public field directly passes by ChangeList, so an open list isn't
    // closed first. Use the setters while the dropdown is in use.
    std::vector<std::string> items;
    int selectedIndex = -1;
    Ref<qvControl> triggerButton;  // opens the list too
    Color32 textColor{255, 255, 255, 255};
    Color32 disabledTextColor{128, 128, 128, 255};
    float textScale = 1;
    qvRectOffset textFieldPadding;
    // Of the list.
    PopupListPosition listPosition = PopupListPosition::Below;
    int listWidth = 0;     // 0: as wide as the dropdown
    int listHeight = 200;  // at most
    Vector2 listOffset;
    qvRectOffset listPadding;
    std::string listBackground;
    Ref<qvScrollbar> listScrollbar;  // copied into a list that is too long
    int itemHeight = 25;
    std::string itemHighlight;
    std::string itemHover;
    bool openOnMouseDown = true;
    bool clickWhenSpacePressed = true;

    // A reference to the field itself, so iterators and item references taken from it can become
    // invalid with SetItems or AddItem.
    const std::vector<std::string>& Items() const { return items; }
    // Taken by value and moved on, so a temporary vector isn't copied. A list equal to the present
    // one changes nothing and leaves the popup open.
    void SetItems(std::vector<std::string> value) { ChangeList(items, std::move(value)); }
    void AddItem(const std::string& item) { items.push_back(item); }
    int SelectedIndex() const { return selectedIndex; }
    // The last item at most; -1 for none.
    void SetSelectedIndex(int value);
    // Empty when nothing is selected.
    std::string SelectedValue() const;
    // Tells nobody.
    void SetSelectedValue(const std::string& value);

    void OpenPopup();
    // Without `allowOverride`, nobody is told.
    void ClosePopup(bool allowOverride = true);
    // With the choice as it was before.
    void LeavePopup();
    // Null while it is closed.
    qvListbox* Popup() const;

    qvControl* TriggerButton() const { return triggerButton; }
    void SetTriggerButton(qvControl* value);
    Color32 TextColor() const { return textColor; }
    void SetTextColor(Color32 value) { ChangeList(textColor, value); }
    Color32 DisabledTextColor() const { return disabledTextColor; }
    void SetDisabledTextColor(Color32 value) { ChangeList(disabledTextColor, value); }
    float TextScale() const { return textScale; }
    void SetTextScale(float value);
    qvRectOffset TextFieldPadding() const { return textFieldPadding; }
    void SetTextFieldPadding(qvRectOffset value) { Change(textFieldPadding, value.Constrained()); }
    PopupListPosition ListPosition() const { return listPosition; }
    void SetListPosition(PopupListPosition value) { ChangeList(listPosition, value); }
    int MaxListWidth() const { return listWidth; }
    void SetMaxListWidth(int value) { listWidth = value; }
    int MaxListHeight() const { return listHeight; }
    // Goes through Change alone, as the offset and the paddings do, so this setter doesn't close
    // an open list.
    void SetMaxListHeight(int value) { Change(listHeight, value); }
    Vector2 ListOffset() const { return listOffset; }
    void SetListOffset(Vector2 value) { Change(listOffset, value); }
    qvRectOffset ListPadding() const { return listPadding; }
    void SetListPadding(qvRectOffset value) { Change(listPadding, value.Constrained()); }
    const std::string& ListBackground() const { return listBackground; }
    void SetListBackground(const std::string& value) { ChangeList(listBackground, value); }
    qvScrollbar* ListScrollbar() const { return listScrollbar; }
    void SetListScrollbar(qvScrollbar* value);
    int ItemHeight() const { return itemHeight; }
    // Raised to 1 before the comparison in ChangeList: 0 and -5 both become 1, so setting one
    // after the other closes the list at most once.
    void SetItemHeight(int value) { ChangeList(itemHeight, std::max(1, value)); }
    const std::string& ItemHighlight() const { return itemHighlight; }
    void SetItemHighlight(const std::string& value) { ChangeList(itemHighlight, value); }
    const std::string& ItemHover() const { return itemHover; }
    void SetItemHover(const std::string& value) { Change(itemHover, value); }
    bool OpenOnMouseDown() const { return openOnMouseDown; }
    // Only stored: it neither closes the list nor goes through Change.
    void SetOpenOnMouseDown(bool value) { openOnMouseDown = value; }
    bool ClickWhenSpacePressed() const { return clickWhenSpacePressed; }
    void SetClickWhenSpacePressed(bool value) { clickWhenSpacePressed = value; }

    virtual void OnSelectedIndexChanged();
    void UpdateFontInfo() override;
    void OnMouseDown(qvMouseEventArgs* args) override;
    void OnMouseWheel(qvMouseEventArgs* args) override;
    void OnKeyDown(qvKeyEventArgs* args) override;
    void OnLocalize() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;
    void EachFrameLate() override;

protected:
    void RenderContent() override;

private:
    // Something that an open list shows.
    template <class T>
    void ChangeList(T& field, std::type_identity_t<T> value) {
        // T is deduced from the field alone, because type_identity_t takes no part in deduction;
        // the value is converted to the field's type. An equal value returns here, before an open
        // list would be closed.
        if (field == value) return;
        // Must come before the change: whoever is told of the closing still finds the old value in
        // the field.
        ClosePopup();
        // The value is moved from here, so it can't be used after this line.
        Change(field, std::move(value));
    }
    Vector2 calculatePopupSize() const;
    void PlacePopup();
    void AddScrollbar(float popupWidth);
    void ListenToPopup(bool listen);
    void ListenToTrigger(bool listen);
    void TogglePopup(bool wasOpen);
    void HandleTriggerClick(qvControl* button, qvMouseEventArgs* args);
    // The mark holds for one press only. If it stayed set, a press that once closed the list would
    // still count against later clicks.
    void HandleTriggerReleased(qvControl* button, qvMouseEventArgs* args) { m_hasTriggerClosed = false; }
    void HandlePopupSelection(qvControl* list, int index);
    void HandlePopupLeft(qvControl* list, qvFocusEventArgs* args);
    // Takes the focus back from the list to the dropdown. The index isn't needed, since the choice
    // itself arrives through HandlePopupSelection.
    void HandleItemClicked(qvControl* list, int index) { Focus(); }
    void HandlePopupKey(qvControl* list, qvKeyEventArgs* args);

    Ref<qvListbox> m_popup;
    // The choice to return to when the list is left without choosing: opened at 2 and moved to 5,
    // LeavePopup goes back to 2. Here -1 is a real value too, for nothing selected.
    int m_indexBeforePopup = -1;
    bool m_hasTriggerClosed = false;  // by the press that belongs to the click
};
