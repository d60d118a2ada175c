#pragma once
#include "engine/core/Enum.h"

// The largest values that the account has seen. Save files name them.
ENUM(TrackedMaximums, MOST_KEYS_HELD = 0, MOST_BLANKS_HELD = 1, MOST_ENEMIES_KILLED = 2, HIGHEST_CURSE_LEVEL = 3);
