#pragma once
#include "app/UIFocusManager.h"
#include "engine/Core.h"

class Control;
class UIWindowBase;

// The hold of pad and keys on a window.
class WidgetFocus : public Component, public IUIFocus {
public:
    void Init(UIWindowBase* ui);
    bool IsFocus() const { return m_isFocus; }
    void OnFocus() override;
    void OnUnfocus() override;
    void WhenDisabled() override { m_left = nullptr; }

private:
    bool HasSelected() const;

    Ref<UIWindowBase> m_handle;
    Ref<Control> m_left;  // selected when another window came before this one
    bool m_isFocus = false;
};
