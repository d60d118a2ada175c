/*
 * Changes its holder's animations, sound switch and hands while the item is in effect, and puts
 * them back afterwards. The hands change only if a hand sprite is set.
 */
#include "items/shops/BankMaskItem.h"

#include "items/HeldLooks.h"
#include "items/ItemState.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

CLASS(BankMaskItem, PassiveItem, OverrideAnimLib, OverrideHandSprite);
STATE(BankMaskItem, HasSetOrder, ID01, ID02, ID03);

void BankMaskItem::EnableEffect(PlayerController* player) {
    HeldLooks::Of(player)->Wear(this, OverrideAnimLib);
    player->SetOverridePlayerSwitchState("Pilot");
    if (OverrideHandSprite)
        player->ChangeHandsToCustomType(OverrideHandSprite->Collection(), OverrideHandSprite->spriteId());
}

void BankMaskItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) {
        // The item itself is the key, so this takes off just the look that it put on.
        HeldLooks::Of(disablingPlayer)->Wear(this, nullptr);
        disablingPlayer->SetOverridePlayerSwitchState("");
        disablingPlayer->RevertHandsToBaseType();
    }
    PassiveItem::DisableEffect(disablingPlayer);
}
