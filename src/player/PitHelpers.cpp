/*
 * Registers the two pixel offsets for pits as a record.
 */
#include "player/PitHelpers.h"

#include "engine/Core.h"

RECORD(PitHelpers, PreJump, Landing);
