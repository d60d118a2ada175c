#pragma once
#include "engine/Core.h"

class OrvikOptionsMenuItem;

// A page of options. It knows its rows for those who go through them with buttons on the screen.
class OrvikOpentionMenuList : public Component {
public:
    std::string Title;
    std::vector<Ref<OrvikOptionsMenuItem>> OrvikOptionsMenuItems;  // none: all that lie below the object

    OrvikOptionsMenuItem* GetCurrentFocus() const;
    void SetDefaultFocus();
    void FocusUp();
    void FocusDown();
    void FocusLeft();
    void FocusRight();
    void OnClick();

    void WhenCreated() override;

private:
    // Where a move begins.
    int FocusedIndex();
    // To the first row of a range, going up or down, that can take the focus and doesn't have it.
    bool FocusWithin(int from, int to);
};
