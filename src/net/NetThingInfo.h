#pragma once
#include <cstdint>

#include "engine/math/Vector.h"

// What the host tells of a thing that it has placed, so that the other peer can make a copy.
struct NetThingInfo {
    uint64_t netObjId = 0;  // until the host has given it one
    int idx = -1;           // of its template in the NetResource
    int sceneId = 0;
    int roomIdx = -1;
    Vector2 pos;
};
