#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// A way over a pit that nobody sees, and that changes whenever a player is hurt.
class InvisibleBridgeMaker : public DungeonPlaceableBehaviour {
public:
    Ref<GameObject> InvisiblePlatform2x2;
};
