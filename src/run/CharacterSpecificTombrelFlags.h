#pragma once
#include "engine/core/Enum.h"

// What a character has achieved. Save files name them.
ENUM(CharacterSpecificTombrelFlags, NONE = 0, KILLED_PAST = 1000, KILLED_PAST_ALTERNATE_COSTUME = 1001,
     CLEARED_BULLET_HELL = 1100);
