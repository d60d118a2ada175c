#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/math/Vector.h"

class AIActor;

// An enemy that the host has placed, for the other peer.
struct MonsterSpawnInfo {
    uint64_t bindNetObjID = 0;  // until the host has given it one
    std::string EnemyGuid;
    int sceneId = 0;
    int roomIndex = -1;
    Vector2 pos;  // the cell in the room
    bool deferConfiguration = false;
    int awakenAniType = 0;  // an AwakenAnimationType
    bool autoEngage = false;
    int AssignedCurrencyToDrop = 0;
    bool CanDropCurrency = false;
    Ref<AIActor> monster;  // the host's own; never sent
};
