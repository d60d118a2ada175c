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

void UIWeaponSwitch::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    textBtnDiscard->SetText(TextOf("#BTN_DROP"));
    OnUpdate();
}

// A finger that goes down ends the choice, and this window with it: the button can't wait for the finger to be lifted.
void UIWeaponSwitch::OnUpdate() {
    btnDiscard->gameObject()->SetActive(GameUIRoot::Instance() && GameUIRoot::Instance()->m_IsShowSelectGunPanel);
    const bool isPressed = btnDiscard->GetIsPressed();
    if (!std::exchange(m_wasPressed, isPressed) && isPressed) OnBtnDiscardClick();
}

void UIWeaponSwitch::OnBtnDiscardClick() {
    PlayerController* player = OrvikInput::PlayerAtScreen();
    if (!player) return;
    Gun* gun = player->CurrentGun();
    if (!gun || !Barter::MayDrop(*gun, *player)) {
        Log::Message("不能被丢弃");
        return UIExtension::ShowTextOf("#T_NEW_FLY_TIPS_34");
    }
    player->ForceDropGun(gun);
    GameUIRoot* hud = GameUIRoot::Instance();
    hud->m_redorEduzGunSelectActive = false;
    hud->TriggerRedorEduzGunSelect(player);
}
