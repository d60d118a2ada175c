#pragma once
#include "engine/Core.h"
#include "engine/core/Value.h"

class PlayerItem;

// An active item that a player carries in a saved run.
struct MidGameActiveItemData {
    int PickupID = -1;
    bool IsOnCooldown = false;
    float DamageCooldown = 0;
    int RoomCooldown = 0;
    float TimeCooldown = 0;
    int NumberOfUses = 0;
    std::vector<Value> SerializedData;  // what it wrote itself

    MidGameActiveItemData() = default;
    explicit MidGameActiveItemData(PlayerItem* item);
};
