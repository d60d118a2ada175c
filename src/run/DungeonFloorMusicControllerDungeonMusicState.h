#pragma once
#include "engine/Core.h"

// The moods of a floor's music.
ENUM(DungeonFloorMusicControllerDungeonMusicState, FLOOR_INTRO = 0, ACTIVE_SIDE_A = 10, ACTIVE_SIDE_B = 20,
     ACTIVE_SIDE_C = 23, ACTIVE_SIDE_D = 25, CALM = 30, SHOP = 40, SECRET = 50, ARCADE = 60, FOYER_ELEVATOR = 70,
     FOYER_SORCERESS = 75);
