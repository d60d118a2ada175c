/*
 * Keeps a crest flag on the holder's HealthHaver while the item is held; the first damage event
 * lowers the flag and takes the item from the player.
 */
#include "items/passive/CathedralCrestItem.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"

CLASS(CathedralCrestItem, PassiveItem);

void CathedralCrestItem::EnableEffect(PlayerController* player) {
    player->healthHaver()->HasCrest = true;
    Subscribe<&CathedralCrestItem::PlayerDamaged>(player->OnReceivedDamage);
}

void CathedralCrestItem::DisableEffect(PlayerController* disablingPlayer) {
    const auto isAnother = [this](const PassiveItem* item) { return item != this && As<CathedralCrestItem>(item); };
    // Another crest among the passive items keeps the flag up. This item is left out, as it may
    // still be in the list.
    if (disablingPlayer)
        disablingPlayer->healthHaver()->HasCrest = std::ranges::any_of(disablingPlayer->passiveItems, isAnother);
    PassiveItem::DisableEffect(disablingPlayer);
}

void CathedralCrestItem::PlayerDamaged(PlayerController* player) {
    player->healthHaver()->HasCrest = false;
    player->RemovePassiveItem(this);
}
