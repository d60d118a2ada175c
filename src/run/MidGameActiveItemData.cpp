#include "run/MidGameActiveItemData.h"

RECORD(MidGameActiveItemData, PickupID, IsOnCooldown, DamageCooldown, RoomCooldown, TimeCooldown, NumberOfUses,
       SerializedData);

MidGameActiveItemData::MidGameActiveItemData(PlayerItem* item) { NotBuiltYet(); }
