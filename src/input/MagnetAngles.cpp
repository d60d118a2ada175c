/*
 * Names the four fields of MagnetAngles to the RECORD macro.
 */
#include "input/MagnetAngles.h"

#include "engine/Core.h"

RECORD(MagnetAngles, movementCardinal, movementOrdinal, aimCardinal, aimOrdinal);
