#pragma once
#include "engine/core/Enum.h"

// What is played online, or alone.
ENUM(NetGameModeEnum, SingleStory = 1, DoubleStory = 2, WeekChallenge = 3);
