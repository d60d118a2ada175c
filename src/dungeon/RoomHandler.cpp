/*
 * Makes RoomHandler known to the CLASS macro as an Object, with no fields named.
 */
#include "dungeon/RoomHandler.h"

CLASS(RoomHandler, Object);
