#pragma once
#include "engine/core/Enum.h"

// The last one is for a single room.
ENUM(ChallengeModeType, None = 0, ChallengeMode = 1, ChallengeMegaMode = 2, DezezoroDeroTemporary = 3);
