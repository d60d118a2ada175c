#include "app/WidgetFocus.h"

#include "app/UIFocusManager.h"
#include "app/UIWindowBase.h"

CLASS(WidgetFocus, Component);

void WidgetFocus::Init(UIWindowBase* ui) { m_handle = ui; }

void WidgetFocus::OnFocus() {
    if (!UIFocusManager::IsFocusShown()) return;
    m_isFocus = true;
    m_handle->OnFocus();
}

void WidgetFocus::OnUnfocus() {
    m_isFocus = false;
    m_handle->OnUnfocus();
}
