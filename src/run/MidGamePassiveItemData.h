#pragma once
#include "engine/Core.h"
#include "engine/core/Value.h"

class PassiveItem;

// A passive item that a player carries in a saved run.
struct MidGamePassiveItemData {
    int PickupID = -1;
    std::vector<Value> SerializedData;  // what it wrote itself

    MidGamePassiveItemData() = default;
    explicit MidGamePassiveItemData(PassiveItem* item);
};
