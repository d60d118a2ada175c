/*
 * Holds the const point test of an outline that is kept as corners.
 */
#include "dungeon/RoomHandlerBoundingPolygon.h"

bool RoomHandlerBoundingPolygon::ContainsPoint(Vector2 point) const { return NotBuiltYet(); }
