#pragma once
#include "guikit/qvContainer.h"
#include "guikit/qvRectOffset.h"

class qvFlickGesture;
class qvTabContainer;

// A row of buttons, of which one is chosen. It may turn the pages of a container.
class qvTabstrip : public qvContainer {
public:
    Event<PropertyChangedEventHandler<int>> SelectedIndexChanged;

    qvRectOffset layoutPadding;
    Vector2 scrollPosition;
    int selectedIndex = 0;
    Ref<qvTabContainer> pageContainer;
    bool allowKeyboardNavigation = true;

    qvRectOffset LayoutPadding() const { return layoutPadding; }
    void SetLayoutPadding(qvRectOffset value);
    int SelectedIndex() const { return selectedIndex; }
    // The last tab at most; -1 for none.
    void SetSelectedIndex(int value);
    qvTabContainer* TabPages() const { return pageContainer; }
    // Gives the container as many pages as there are tabs.
    void SetTabPages(qvTabContainer* value);
    bool AllowKeyboardNavigation() const { return allowKeyboardNavigation; }
    void SetAllowKeyboardNavigation(bool value) { allowKeyboardNavigation = value; }
    // Looks like the first one; with a page, when there is a container.
    qvControl* AddTab(const std::string& Text);
    void EnableTab(int index) { SwitchTab(index, true); }
    void DisableTab(int index) { SwitchTab(index, false); }
    // As a finger turns the pages of a book.
    void TurnByFlick(qvFlickGesture* gesture);

    virtual void OnSelectedIndexChanged();
    void OnClick(qvMouseEventArgs* args) override;
    // For the event of a tab.
    void OnClick(qvControl* sender, qvMouseEventArgs* args) { SelectTab(args->Source); }
    void OnKeyDown(qvKeyEventArgs* args) override;
    void OnGotFocus(qvFocusEventArgs* args) override;
    void OnLostFocus(qvFocusEventArgs* args) override;
    void WhenEnabled() override;
    void EachFrame() override;

protected:
    void ArrangeControls() override;

private:
    void SwitchTab(int index, bool canBeUsed);
    bool IsTab(const qvControl* control) const;
    void SelectTab(const qvControl* tab);
    void ShowSelectedTab();
};
