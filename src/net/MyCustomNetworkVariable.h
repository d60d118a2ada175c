#pragma once
#include <string>
#include <vector>

#include "engine/math/Vector.h"

// Where the host has the teleporter of a room.
struct NetRoomData {
    std::string netID;  // of the room
    Vector3 pos;
};

// The host's teleporters. The other peer receives them whenever they have changed.
struct MyCustomNetworkVariable {
    std::vector<NetRoomData> List;
    bool isDirty = false;
};
