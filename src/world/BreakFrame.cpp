/*
 * Registers BreakFrame as a record of health percentage and sprite.
 */
#include "world/BreakFrame.h"

RECORD(BreakFrame, healthPercentage, sprite);
