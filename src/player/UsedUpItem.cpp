/*
 * Sends a passive item's id as a player event, whose handler removes the item if the player has
 * it.
 */
#include "player/UsedUpItem.h"

#include "net/PlayerEvent.h"
#include "player/PlayerController.h"

static const PlayerEvent<int> s_useUp("PlayerStateNbe.SyncPlayerExtraLifeUsed", [](PlayerController* player, int id) {
    if (player->HasPassiveItem(id)) player->RemovePassiveItem(id);
});

void TellUsedUp(const PlayerController* owner, int passiveItemId) { s_useUp.Tell(owner, passiveItemId); }
