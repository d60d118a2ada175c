#pragma once
#include "app/IUIFocus.h"
#include "engine/Core.h"

class UIWindowBase;

// The hold of pad and keys on a window.
class WidgetFocus : public Component, public IUIFocus {
public:
    void Init(UIWindowBase* ui);
    bool IsFocus() const { return m_isFocus; }
    void OnFocus() override;
    void OnUnfocus() override;

private:
    bool HasSelected() const;

    Ref<UIWindowBase> m_handle;
    bool m_isFocus = false;
};
