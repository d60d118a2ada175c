#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// What a player set down or threw.
class SpawnObjectItem : public OrvikBehaviour {
public:
    Ref<PlayerController> SpawningPlayer;  // null when it came otherwise
};
