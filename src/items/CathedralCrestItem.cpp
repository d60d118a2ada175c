/*
 * Gives a crest and one piece of armour that last until the holder is next damaged. The damage
 * handler then removes the item by its id.
 */
#include "items/CathedralCrestItem.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"

CLASS(CathedralCrestItem, PassiveItem);

void CathedralCrestItem::Pickup(PlayerController* player) {
    // Without this, a second call would add armour and a handler again.
    if (m_pickedUp) return;
    PassiveItem::Pickup(player);
    player->healthHaver()->HasCrest = true;
    player->healthHaver()->SetArmor(player->healthHaver()->Armor() + 1);
    player->OnReceivedDamage.Add<&CathedralCrestItem::PlayerDamaged>(this);
}

void CathedralCrestItem::DisableEffect(PlayerController* disablingPlayer) {
    // The base class is called even without a player.
    if (disablingPlayer) {
        disablingPlayer->healthHaver()->HasCrest = false;
        disablingPlayer->OnReceivedDamage.Remove<&CathedralCrestItem::PlayerDamaged>(this);
    }
    PassiveItem::DisableEffect(disablingPlayer);
}

void CathedralCrestItem::PlayerDamaged(PlayerController* player) {
    player->healthHaver()->HasCrest = false;
    player->RemovePassiveItem(PickupObjectId);
}
