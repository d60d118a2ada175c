#include "run/MidGamePassiveItemData.h"

RECORD(MidGamePassiveItemData, PickupID, SerializedData);

MidGamePassiveItemData::MidGamePassiveItemData(PassiveItem* item) { NotBuiltYet(); }
