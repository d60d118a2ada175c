#pragma once
#include <string>

#include "net/NetThingInfo.h"

// An enemy that the host has placed, for the other peer. Its pos is the cell in the room.
struct MonsterSpawnInfo : NetThingInfo {
    std::string EnemyGuid;
    bool deferConfiguration = false;
    int awakenAniType = 0;  // an AwakenAnimationType
    bool autoEngage = false;
    int AssignedCurrencyToDrop = 0;
    bool CanDropCurrency = false;
};
