#pragma once
#include "engine/Core.h"

class qvButton;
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
    void EachFrameLate() override { s_hasCheckedThisFrame = false; }

private:
    // Those that can't have the focus are passed by.
    qvControl* FindNeighbour(Ref<qvControl> UIKeyControls::* way) const;
    // Who plays with a pad finds his way back from a control that leads nowhere.
    static void CheckForControllerFails();

    static inline bool s_hasCheckedThisFrame = false;
    static inline Ref<UIKeyControls> s_lastFocused;
    static inline float s_timer = 0;  // how long the focus has been lost
    Ref<qvControl> m_control;
    Ref<qvButton> m_button;
};
