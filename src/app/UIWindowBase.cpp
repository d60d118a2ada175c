#include "app/UIWindowBase.h"

#include "app/CommonUtil.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIFocusManager.h"
#include "app/WidgetFocus.h"
#include "core/OrvikTime.h"
#include "net/GameNetPortal.h"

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

void UIWindowBase::StopGame() {
    if (!GameNetPortal::IsMultiplayerMode()) OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());
}
void UIWindowBase::LetGameGoOn() { OrvikTime::ClearMultiplier(gameObject()); }

void UIWindowBase::FocusUI() {
    auto* focus = GetComponent<WidgetFocus>();
    if (!focus) {
        focus = gameObject()->AddComponent<WidgetFocus>();
        focus->Init(this);
    }
    UIFocusManager::Instance()->FocusUI(focus);
}

void UIWindowBase::UnFocusUI() {
    if (auto* focus = GetComponent<IUIFocus>()) UIFocusManager::Instance()->UnfocusUI(focus);
}
