#pragma once
#include "engine/Core.h"

class qvControl;
class qvFocusEventArgs;
class qvKeyEventArgs;

// Lets the arrow keys lead from one control to its neighbours.
class UIKeyControls : public Component {
public:
    Ref<qvControl> up, down, left, right;
    bool selectOnAction = false;          // Return clicks the control's button
    bool clearRepeatingOnSelect = false;  // a direction that is held begins anew here

    Event<void()> OnUpDown, OnDownDown, OnLeftDown, OnRightDown;
    // Before the neighbour gets the focus.
    Event<void(qvControl* control)> OnNewControlSelected;

    void OnKeyDown(qvControl* sender, qvKeyEventArgs* args);
    void GotFocus(qvControl* control, qvFocusEventArgs* args);

    void WhenCreated() override;
    void EachFrame() override;
    void EachFrameLate() override;
};
