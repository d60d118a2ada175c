#include "items/passive/CathedralCrestItem.h"

#include "actors/HealthHaver.h"
#include "player/PlayerController.h"

CLASS(CathedralCrestItem, PassiveItem);

void CathedralCrestItem::EnableEffect(PlayerController* player) {
    player->healthHaver()->HasCrest = true;
    Subscribe<&CathedralCrestItem::PlayerDamaged>(player->OnReceivedDamage);
}

void CathedralCrestItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) disablingPlayer->healthHaver()->HasCrest = false;
    PassiveItem::DisableEffect(disablingPlayer);
}

void CathedralCrestItem::PlayerDamaged(PlayerController* player) {
    player->healthHaver()->HasCrest = false;
    player->RemovePassiveItem(this);
}
