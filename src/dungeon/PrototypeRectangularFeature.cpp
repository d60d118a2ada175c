/*
 * Names the two fields of a rectangular feature for the RECORD macro.
 */
#include "dungeon/PrototypeRectangularFeature.h"

RECORD(PrototypeRectangularFeature, basePosition, dimensions);
