#include "online/UIWeaponSwitch.h"

#include "app/ButtonExtend.h"
#include "app/UIExtension.h"
#include "combat/guns/Gun.h"
#include "engine/widgets/Label.h"
#include "input/OrvikInput.h"
#include "items/Barter.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

CLASS(UIWeaponSwitch, UILevelWindowBase, btnDiscard, textBtnDiscard);

using UIExtension::TextOf;

OverlayClaims UIWeaponSwitch::Claims() const {
    return {.presses = !GameManager::IsLocalCoop(), .thumbs = OverlayThumbs::HiddenOnly};
}

void UIWeaponSwitch::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    OnUpdate();
}

// The one in hand. Null when he has to keep it.
Gun* UIWeaponSwitch::DroppableGun() {
    PlayerController* player = OrvikInput::PlayerAtScreen();
    Gun* gun = player ? player->CurrentGun() : nullptr;
    return gun && Barter::MayDrop(*gun, *player) ? gun : nullptr;
}

// A finger that goes down ends the choice, and this window with it: the button can't wait for the finger to be lifted.
void UIWeaponSwitch::OnUpdate() {
    btnDiscard->gameObject()->SetActive(GameUIRoot::Instance() && GameUIRoot::Instance()->m_IsShowSelectGunPanel);
    const bool mayDrop = DroppableGun();
    btnDiscard->SetInteractable(mayDrop);
    textBtnDiscard->SetText(TextOf(mayDrop ? "#BTN_DROP" : "#BTN_CANNOT_DROP"));
    const bool isPressed = btnDiscard->GetIsPressed();
    if (!std::exchange(m_wasPressed, isPressed) && isPressed) OnBtnDiscardClick();
}

void UIWeaponSwitch::OnBtnDiscardClick() {
    Gun* gun = DroppableGun();
    if (!gun) return;
    PlayerController* player = OrvikInput::PlayerAtScreen();
    player->ForceDropGun(gun);
    GameUIRoot::Instance()->GoOnChoosingGun(player);
}
