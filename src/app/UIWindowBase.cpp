#include "app/UIWindowBase.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/CommonUtil.h"

CLASS(UIWindowBase, Component, IsNeedFocus);

void UIWindowBase::OnOpen(const UIWindowData&) {
    if (IsNeedFocus) FocusUI();
}

void UIWindowBase::OnClose() {
    if (IsNeedFocus) UnFocusUI();
}

void UIWindowBase::Close() { GameEntry::UI()->CloseWindow(WindowId()); }

void UIWindowBase::EnableInputTouch() { CommonUtil::EnableInputTouch(); }
void UIWindowBase::DisableInputTouch() { CommonUtil::DisableInputTouch(); }
void UIWindowBase::ToggleInputTouch(bool isOn) { CommonUtil::ToggleInputTouch(isOn); }

void UIWindowBase::FocusUI() { NotBuiltYet(); }
void UIWindowBase::UnFocusUI() { NotBuiltYet(); }
