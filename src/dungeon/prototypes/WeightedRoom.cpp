/*
 * Lists the fields of a weighted room for the CLASS macro.
 */
#include "dungeon/prototypes/WeightedRoom.h"

CLASS(WeightedRoom, Object, room, weight, limitedCopies, maxCopies, additionalPrerequisites);
