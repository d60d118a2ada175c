#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// The base of the traps that rooms place.
class TrapController : public DungeonPlaceableBehaviour {};
