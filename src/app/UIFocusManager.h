#pragma once
#include "app/IUIFocus.h"
#include "engine/Core.h"

// Gives the pad to what was opened last.
class UIFocusManager : public Component {
public:
    static UIFocusManager* Instance() { return s_instance; }
    // Whether a pad is connected.
    static bool HaveJoystickInput();

    void FocusUI(IUIFocus* focusUI);
    // What isn't on top just loses its place.
    void UnfocusUI(IUIFocus* unFocusUI);
    void UnfocusStackTopUI();

    void WhenCreated() override;

private:
    static inline Ref<UIFocusManager> s_instance;
    std::vector<InterfaceRef<IUIFocus>> m_focusUIStack;  // the top is the last
};
