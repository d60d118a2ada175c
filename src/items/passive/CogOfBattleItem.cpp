/*
 * Turns on a static active-reload flag in Gun while the item is held, with one flag for the
 * primary player and one for the other. The damage multiplier is static too, and creating an item
 * overwrites it with that item's own value.
 */
#include "items/passive/CogOfBattleItem.h"

#include "combat/guns/Gun.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"

CLASS(CogOfBattleItem, PassiveItem, DamageMultiplier);
WORLD_STATIC(CogOfBattleItem::ACTIVE_RELOAD_DAMAGE_MULTIPLIER);

// Returns a reference, so that enabling and disabling write the same flag for a given player.
static bool& ActiveReloadOf(const PlayerController* player) {
    return player->IsPrimaryPlayer() ? Gun::ActiveReloadActivated : Gun::ActiveReloadActivatedPlayerTwo;
}

void CogOfBattleItem::WhenCreated() {
    PassiveItem::WhenCreated();
    ACTIVE_RELOAD_DAMAGE_MULTIPLIER = DamageMultiplier;
}

void CogOfBattleItem::EnableEffect(PlayerController* player) { ActiveReloadOf(player) = true; }

void CogOfBattleItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer)  // who may hold another one
        ActiveReloadOf(disablingPlayer) = IsFlagSetForCharacter(disablingPlayer, ClassInfoOf<CogOfBattleItem>);
    PassiveItem::DisableEffect(disablingPlayer);
}
