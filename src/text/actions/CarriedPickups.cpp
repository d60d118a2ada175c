/*
 * Finds and removes what a player carries by comparing PickupObjectId. Matching only reads; Take
 * calls TakeOne once for each item and, after each success, has the other peer run TakeOne on its
 * copy of the player.
 */
#include "text/actions/CarriedPickups.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"

std::vector<Ref<PickupObject>> CarriedPickups::Matching(const PlayerController* player, const PickupObject* prefab) {
    std::vector<Ref<PickupObject>> found;
    auto collect = [&](const auto& items) {
        for (const auto& item : items)
            if (item && item->PickupObjectId == prefab->PickupObjectId) found.push_back(item.Get());
    };
    if (Is<Gun>(prefab)) collect(player->inventory->AllGuns());
    if (Is<PlayerItem>(prefab)) collect(player->activeItems);
    if (Is<PassiveItem>(prefab)) collect(player->passiveItems);
    return found;
}

// Removes at most one item per call and returns right after the removal, so no loop runs on over a
// list that has just changed. Guns are searched first and passive items last.
static bool TakeOne(PlayerController* player, int pickupId) {
    for (Gun* gun : player->inventory->AllGuns()) {
        if (gun->PickupObjectId != pickupId) continue;
        player->inventory->DestroyGun(gun);
        return true;
    }
    if (player->HasActiveItem(pickupId)) {
        player->RemoveActiveItem(pickupId);
        return true;
    }
    for (PickupObject* item : player->additionalItems) {
        if (!item || item->PickupObjectId != pickupId) continue;
        player->UsePuzzleItem(item);
        return true;
    }
    if (!player->HasPassiveItem(pickupId)) return false;
    player->RemovePassiveItem(pickupId);
    return true;
}

// His copy on the other peer carries it, too.
static const PlayerEvent<int> s_lose("LosesPickup", [](PlayerController* player, int id) { TakeOne(player, id); });

bool CarriedPickups::Take(PlayerController* player, int pickupId, int passiveCount) {
    // A count above one applies to passive items, and zero or less is raised to one. With
    // passiveCount 3 and two held, the third TakeOne fails and ends the loop, and the result is
    // still true.
    const int wanted = player->HasPassiveItem(pickupId) ? std::max(passiveCount, 1) : 1;
    int taken = 0;
    for (; taken < wanted && TakeOne(player, pickupId); ++taken) s_lose.Tell(player, pickupId);
    return taken > 0;
}
