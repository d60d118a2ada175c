#pragma once
#include "engine/Core.h"
#include "engine/core/Value.h"

class Gun;

// A gun that a player carries in a saved run.
struct MidGameGunData {
    int PickupID = -1;
    int CurrentAmmo = -1;
    std::vector<Value> SerializedData;  // what it wrote itself
    std::vector<int> DuctTapedGunIDs;

    MidGameGunData() = default;
    explicit MidGameGunData(Gun* gun);
};
