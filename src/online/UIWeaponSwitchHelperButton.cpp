/*
 * Keeps the frame and place of the latest click in static fields, so that it can be asked for
 * without an instance.
 */
#include "online/UIWeaponSwitchHelperButton.h"

CLASS(UIWeaponSwitchHelperButton, Component);

bool UIWeaponSwitchHelperButton::IsUIWeaponHelperButtonClickedThisFrame(Vector2& position) {
    position = clickPosition;
    return Time::FrameCount() - clickFrame <= 1;
}

void UIWeaponSwitchHelperButton::OnPointerClick(const PointerEvent& event) {
    clickFrame = Time::FrameCount();
    clickPosition = event.position;
}
