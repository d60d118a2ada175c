#pragma once
#include <string>

#include "engine/math/Vector.h"

// The other peer's character, until this peer is where it is.
struct PlayerSpawnInfo {
    std::string characterPrefabPath;
    Vector3 bornPos;
    uint64_t clientId = 0;
    int sceneId = 0;
    int randomSeed = 0;
    int costumeId = 0;
};
