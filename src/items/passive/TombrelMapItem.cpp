/*
 * Marks the player as having had a map, recalculates his stats with that set, then reveals all
 * rooms.
 */
#include "items/passive/TombrelMapItem.h"

#include "core/shown/FloorMap.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(TombrelMapItem, SpentItem);

void TombrelMapItem::Spend(PlayerController* player) {
    player->EverHadMap = true;
    player->stats->RecalculateStats(player);
    if (FloorMap::HasInstance()) FloorMap::Instance()->RevealAllRooms(true);
}
