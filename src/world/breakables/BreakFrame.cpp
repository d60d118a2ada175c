/*
 * Registers the health threshold and the sprite name as fields.
 */
#include "world/breakables/BreakFrame.h"

RECORD(BreakFrame, healthPercentage, sprite);
