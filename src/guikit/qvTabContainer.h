#pragma once
#include "guikit/qvContainer.h"
#include "guikit/qvRectOffset.h"

// Pages, of which one can be seen.
class qvTabContainer : public qvContainer {
public:
    Event<PropertyChangedEventHandler<int>> SelectedIndexChanged;

    qvRectOffset padding;
    int selectedIndex = 0;

    qvRectOffset Padding() const { return padding; }
    void SetPadding(qvRectOffset value);
    int SelectedIndex() const { return selectedIndex; }
    // The last page at most; -1 shows none.
    void SetSelectedIndex(int value);
    // Looks like the first page.
    qvControl* AddTabPage();

    virtual void OnSelectedIndexChanged(int Index);
    void WhenEnabled() override;

protected:
    void ArrangeControls() override;
};
