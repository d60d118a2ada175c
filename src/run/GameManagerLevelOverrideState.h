#pragma once
#include "engine/Core.h"

// What kind of level a scene is, when it isn't an ordinary floor.
ENUM(GameManagerLevelOverrideState, NONE = 0, FOYER = 1, TUTORIAL = 2, THIEVING_RAT = 3, END_TIMES = 4,
     CHARACTER_PAST = 5, DEBUG_TEST = 6);
