#include "items/passive/TombrelMapItem.h"

#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "ui/Minimap.h"

CLASS(TombrelMapItem, SpentItem);

void TombrelMapItem::Spend(PlayerController* player) {
    player->EverHadMap = true;
    player->stats->RecalculateStats(player);
    if (Minimap::HasInstance()) Minimap::Instance()->RevealAllRooms(true);
}
