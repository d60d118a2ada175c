#pragma once
#include <cstdint>
#include <string>

#include "core/DungeonDataDirection.h"
#include "engine/math/Vector.h"

// What the host tells of a thing that it has placed, so that the other peer can make a copy.
struct NetThingInfo {
    uint64_t netObjId = 0;  // until the host has given it one
    int idx = -1;           // of its template in the NetResource
    int sceneId = 0;
    int roomIdx = -1;
    Vector2 pos;
};

// A table that the host has placed: at a cell of the room, or moved since then.
struct TableSpawnInfo : NetThingInfo {
    bool isMoved = false;  // pos is its place in the world
    bool isFlipped = false;
    DungeonDataDirection fdir = DungeonDataDirection::NORTH;
    float hitPoint = 0;
};

// A barrel; pos is its place in the world.
struct KickableSpawnInfo : NetThingInfo {
    bool isBroken = false;
    bool isForFire = false;  // it can be rolled into the castle's fireplace
};

// A mine cart.
struct MineCartSpawnInfo : NetThingInfo {  // pos is its place in the world
    Vector2 localPosParam;                 // the cell at which it is made
    int assignedPathIDx = -1;              // of the room's paths; -1 for none
    int assignedPathStartNode = -1;
    bool forceSend = false;  // the one in the rat's hallway, whose room has no number
};

// An enemy that the host has placed, for the other peer. Its pos is the cell in the room.
struct MonsterSpawnInfo : NetThingInfo {
    std::string EnemyGuid;
    bool deferConfiguration = false;
    int awakenAniType = 0;  // an AwakenAnimationType
    bool autoEngage = false;
    int AssignedCurrencyToDrop = 0;
    bool CanDropCurrency = false;
};
