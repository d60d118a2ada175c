/*
 * Names an event's condition and action for the RECORD macro.
 */
#include "dungeon/RoomEventDefinition.h"

RECORD(RoomEventDefinition, condition, action);
