#pragma once
#include "engine/Core.h"

// Gets the pad while it is on top of the stack.
struct IUIFocus {
    virtual ~IUIFocus() = default;
    virtual void OnFocus() = 0;
    virtual void OnUnfocus() = 0;
};

// Gives pad and keys to what was opened last.
class UIFocusManager : public Component {
public:
    static UIFocusManager* Instance() { return s_instance; }
    // Whether a pad is connected.
    static bool HaveJoystickInput();
    // Whether windows mark a control: for pads always, for keys from the first arrow on until something is clicked.
    static bool IsFocusShown() { return HaveJoystickInput() || s_usesKeys; }

    bool IsOnTop(const IUIFocus* focusUI) const {
        return !m_focusUIStack.empty() && m_focusUIStack.back().Get() == focusUI;
    }
    void FocusUI(IUIFocus* focusUI);
    // What isn't on top just loses its place.
    void UnfocusUI(IUIFocus* unFocusUI);
    void UnfocusStackTopUI();

    void WhenCreated() override;
    void EachFrame() override;

private:
    static inline Ref<UIFocusManager> s_instance;
    static inline bool s_usesKeys = false;
    std::vector<InterfaceRef<IUIFocus>> m_focusUIStack;  // the top is the last
};
