#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// A press that slams shut on whoever enters it.
class ForgeCrushDoorController : public DungeonPlaceableBehaviour {};
