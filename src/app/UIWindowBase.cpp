/*
 * Gives windows what they share: focus for pad and keys, closing by their id, and their claims on
 * the game beneath. The group decides both the place of the overlay and the default claims. OnOpen
 * and OnClose take and give back the focus when IsNeedFocus is set, so an override that leaves out
 * the base call breaks that pair. FocusUI adds the WidgetFocus on first use and finds it again on
 * later openings.
 */
#include "app/UIWindowBase.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIFocusManager.h"
#include "app/WidgetFocus.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Selection.h"
#include "input/AimDevice.h"

CLASS(UIWindowBase, Component, IsNeedFocus, firstField);

void UIWindowBase::OnOpen(const UIWindowData&) {
    if (IsNeedFocus) FocusUI();
}

void UIWindowBase::OnClose() {
    if (IsNeedFocus) UnFocusUI();
}

void UIWindowBase::Close() { GameEntry::UI()->CloseWindow(WindowId()); }

OverlayClaims UIWindowBase::Claims() const {
    const bool isPopUp = GroupId() > UIGroupId::Default;
    return {.presses = isPopUp, .heroes = IsNeedFocus, .thumbs = isPopUp ? OverlayThumbs::Hidden : OverlayThumbs::Free};
}

static OverlayPlace PlaceOf(UIGroupId group) {
    switch (group) {
        case UIGroupId::Default: return OverlayPlace::Game;
        case UIGroupId::First: return OverlayPlace::Window;
        case UIGroupId::Second: return OverlayPlace::Question;
        default: return OverlayPlace::Cover;
    }
}

void UIWindowBase::LieOverGame() {
    const OverlayPlace place = PlaceOf(GroupId());
    // Only windows and questions hand over a callback, which reaches the virtual Withdraw; the
    // other places pass none.
    const bool givesWay = place == OverlayPlace::Window || place == OverlayPlace::Question;
    m_overlay.Open(this, place, Claims(), givesWay ? Overlay::Withdraw([this] { Withdraw(); }) : nullptr);
}

// Pads reach a field by themselves, and a phone's keyboard would cover the window.
void UIWindowBase::BeginWriting() {
    if (!firstField || !AimDevice::UsesKeyboard()) return;
    // An existing selection moves to the field, but none is made where there was none.
    if (Selection::Current()) Selection::Select(firstField);
    firstField->BeginEdit();
}

void UIWindowBase::FocusUI() {
    auto* focus = GetComponent<WidgetFocus>();
    if (!focus) {
        focus = gameObject()->AddComponent<WidgetFocus>();
        focus->Init(this);
    }
    UIFocusManager::Instance()->FocusUI(focus);
}

void UIWindowBase::UnFocusUI() {
    // Looks for the focus without adding one, so closing a window that never had it does nothing.
    if (auto* focus = GetComponent<IUIFocus>()) UIFocusManager::Instance()->UnfocusUI(focus);
}
