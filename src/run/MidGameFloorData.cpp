/*
 * Sorts pickups that lie on a floor into the lists for guns, active items and others. An item goes
 * into exactly one of them, so ItemCount counts it once.
 */
#include "run/MidGameFloorData.h"

#include "combat/guns/Gun.h"
#include "engine/core/BoolListField.h"
#include "items/active/PlayerItem.h"

CLASS(MidGameFloorData, Object, guns, activeItems, otherItems, chests, usedUp, things, beaten, rainbowGifts, onMap,
      leadsDownPits, piles, mimics, state, looseMimics, lost);
RECORD(MidGamePileData, place, playerIndex, currency, items);
RECORD(MidGameMimicData, guid, place, items);
RECORD(MidGameThingData, kind, place, number, isGone, memory);

void MidGameFloorData::AddNew(const PickupObject* item) {
    if (Is<Gun>(item))
        guns.emplace_back().PickupID = item->PickupObjectId;
    else
        otherItems.emplace_back().PickupID = item->PickupObjectId;
}

void MidGameFloorData::Add(PickupObject* item) {
    if (auto* gun = As<Gun>(item))
        guns.emplace_back(gun);
    else if (auto* active = As<PlayerItem>(item))
        activeItems.emplace_back(active);
    else
        otherItems.emplace_back(item);
}
