#pragma once
#include "dungeon/DungeonDataDirection.h"
#include "net/NetThingInfo.h"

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
};

// A mine cart.
struct MineCartSpawnInfo : NetThingInfo {  // pos is its place in the world
    Vector2 localPosParam;                 // the cell at which it is made
    int assignedPathIDx = -1;              // of the room's paths; -1 for none
    int assignedPathStartNode = -1;
    bool forceSend = false;  // the one in the rat's hallway, whose room has no number
};
