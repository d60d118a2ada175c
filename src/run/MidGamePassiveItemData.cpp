#include "run/MidGamePlayerData.h"

#include "items/PassiveItem.h"
#include "run/MidGameItemState.h"

RECORD(MidGamePassiveItemData, PickupID, SerializedData);

MidGamePassiveItemData::MidGamePassiveItemData(PassiveItem* item)
    : PickupID(item->PickupObjectId), SerializedData(MidGameItemState::Take(item)) {}
