#pragma once
#include "engine/Core.h"

// How many enemies of some kind a run gets beyond its rooms' own, and on which floors.
struct BonusEnemySpawns {};
