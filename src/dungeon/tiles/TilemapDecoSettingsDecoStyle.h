#pragma once
#include "engine/Core.h"

// Where the tiles of a floor's decal or pattern layer lie.
ENUM(TilemapDecoSettingsDecoStyle, GROW_FROM_WALLS = 0, PERLIN_NOISE = 1, HORIZONTAL_STRIPES = 2, VERTICAL_STRIPES = 3,
     AROUND_LIGHTS = 4, WATER_CHANNELS = 5, PATCHES = 6, NONE = 99);
