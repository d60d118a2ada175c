#include "app/WidgetFocus.h"

#include "app/UIFocusManager.h"
#include "app/UIWindowBase.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Selection.h"

CLASS(WidgetFocus, Component);

void WidgetFocus::Init(UIWindowBase* ui) { m_handle = ui; }

bool WidgetFocus::HasSelected() const {
    const Control* selected = Selection::Current();
    return selected && selected->transform()->IsChildOf(m_handle->transform());
}

void WidgetFocus::OnFocus() {
    if (!UIFocusManager::IsFocusShown()) {
        if (!HasSelected()) Selection::Select(nullptr);  // what the mouse pressed lies behind the window now
        return;
    }
    m_isFocus = true;
    m_handle->OnFocus();
    if (m_left && m_left->IsActive()) Selection::Select(m_left);
    // Windows that name no control of their own begin with their first one.
    if (HasSelected()) return;
    for (Control* control : m_handle->gameObject()->GetComponentsInChildren<Control>())
        if (As<Button>(control)) return Selection::Select(control);
}

void WidgetFocus::OnUnfocus() {
    m_isFocus = false;
    m_left = HasSelected() ? Selection::Current() : nullptr;
    m_handle->OnUnfocus();
}
