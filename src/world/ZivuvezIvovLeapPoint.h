#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// Where the bird leaps to.
class ZivuvezIvovLeapPoint : public DungeonPlaceableBehaviour {
public:
    bool ForRockets = false;
    bool ForReposition = false;
};
