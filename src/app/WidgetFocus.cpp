#include "app/WidgetFocus.h"

#include "app/UIFocusManager.h"
#include "app/UIWindowBase.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Selection.h"

CLASS(WidgetFocus, Component);

void WidgetFocus::Init(UIWindowBase* ui) { m_handle = ui; }

void WidgetFocus::OnFocus() {
    if (!UIFocusManager::IsFocusShown()) return;
    m_isFocus = true;
    m_handle->OnFocus();
    // Windows that name no control of their own begin with their first one.
    const Control* selected = Selection::Current();
    if (selected && selected->transform()->IsChildOf(m_handle->transform())) return;
    for (Control* control : m_handle->gameObject()->GetComponentsInChildren<Control>())
        if (As<Button>(control)) return Selection::Select(control);
}

void WidgetFocus::OnUnfocus() {
    m_isFocus = false;
    m_handle->OnUnfocus();
}
