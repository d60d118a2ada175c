#include "run/MidGamePlayerData.h"

#include "items/PickupObject.h"
#include "run/MidGameItemState.h"

RECORD(MidGamePassiveItemData, PickupID, SerializedData);

MidGamePassiveItemData::MidGamePassiveItemData(PickupObject* item)
    : PickupID(item->PickupObjectId), SerializedData(MidGameItemState::Take(item)) {}

void MidGamePassiveItemData::ApplyTo(PickupObject* item) const { MidGameItemState::Restore(item, SerializedData); }
