#pragma once
#include "items/PlayerItem.h"

// Places a mine, and then sets it off.
class RemoteMineItem : public PlayerItem {
public:
    Ref<GameObject> objectToSpawn;
    std::string detonatorSprite = "c4_transmitter_001";
};
