/*
 * Keeps what one item wrote of itself beside what its whole family remembers; ApplyTo gives both
 * back in the order they were taken, the item's own first.
 */
#include "items/ItemState.h"
#include "run/MidGameItemState.h"
#include "run/MidGamePlayerData.h"

RECORD(MidGamePassiveItemData, PickupID, SerializedData, FamilyData);

MidGamePassiveItemData::MidGamePassiveItemData(PickupObject* item)
    : PickupID(item->PickupObjectId),
      SerializedData(MidGameItemState::Take(item)),
      FamilyData(ItemState::TakeOfFamily(*item)) {}

void MidGamePassiveItemData::ApplyTo(PickupObject* item) const {
    MidGameItemState::Restore(item, SerializedData);
    ItemState::GiveBackOfFamily(*item, FamilyData);
}
