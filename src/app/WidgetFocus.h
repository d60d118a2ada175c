#pragma once
#include "app/IUIFocus.h"
#include "engine/Core.h"

class UIWindowBase;

// The pad's hold on a window.
class WidgetFocus : public Component, public IUIFocus {
public:
    void Init(UIWindowBase* ui);
    bool IsFocus() const { return m_isFocus; }
    void OnFocus() override;
    void OnUnfocus() override;

private:
    Ref<UIWindowBase> m_handle;
    bool m_isFocus = false;
};
