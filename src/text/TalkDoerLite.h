#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class TalkDoerLite : public DungeonPlaceableBehaviour {
public:
};
