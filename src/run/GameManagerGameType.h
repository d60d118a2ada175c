/*
 * Tells a run for one from a run for two.
 */
#pragma once
#include "engine/core/Enum.h"

ENUM(GameManagerGameType, SINGLE_PLAYER = 0, COOP_2_PLAYER = 1);
