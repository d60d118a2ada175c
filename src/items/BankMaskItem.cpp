/*
 * Disguises the player while the effect is on: another animation library, the switch state "Pilot"
 * and, if set, other hands. DisableEffect undoes these steps. Saving and loading both let the base
 * go first and then handle the order.
 */
#include "items/BankMaskItem.h"

#include "items/Disguise.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

CLASS(BankMaskItem, PassiveItem, OverrideAnimLib, OverrideHandSprite);

void BankMaskItem::MidGameSerialize(std::vector<Value>& data) {
    PassiveItem::MidGameSerialize(data);
    SaveOrder(data);
}

void BankMaskItem::MidGameDeserialize(const std::vector<Value>& data) {
    PassiveItem::MidGameDeserialize(data);
    LoadOrder(data);
}

void BankMaskItem::EnableEffect(PlayerController* player) {
    Disguise::PutOn(player, OverrideAnimLib);
    player->SetOverridePlayerSwitchState("Pilot");
    // The sprite is optional; without one the hands stay as they are, and reverting them later is
    // done regardless.
    if (OverrideHandSprite)
        player->ChangeHandsToCustomType(OverrideHandSprite->Collection(), OverrideHandSprite->spriteId());
}

void BankMaskItem::DisableEffect(PlayerController* disablingPlayer) {
    // The player may be null. Then there is no disguise to take off, but the base still has to end
    // the effect.
    if (disablingPlayer) {
        Disguise::TakeOff(disablingPlayer, OverrideAnimLib);
        disablingPlayer->SetOverridePlayerSwitchState("");
        disablingPlayer->RevertHandsToBaseType();
    }
    PassiveItem::DisableEffect(disablingPlayer);
}
