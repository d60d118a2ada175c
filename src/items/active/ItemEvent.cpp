/*
 * Looks through a player's active items for a pickup id; null if none matches.
 */
#include "items/active/ItemEvent.h"

#include "player/PlayerController.h"

PlayerItem* FindCarriedItem(const PlayerController& owner, int pickupId) {
    for (PlayerItem* item : owner.activeItems)
        if (item && item->PickupObjectId == pickupId) return item;
    return nullptr;
}
