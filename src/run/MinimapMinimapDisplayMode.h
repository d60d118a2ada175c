/*
 * Numbers three display modes of the minimap, from 0 to 2.
 */
#pragma once
#include "engine/core/Enum.h"

ENUM(MinimapMinimapDisplayMode, NEVER = 0, ALWAYS = 1, FADE_ON_ROOM_SEAL = 2);
