#pragma once
#include "core/IntVector2.h"

class RoomHandler;

// Which cells of a room can be reached from one.
struct FloodFillUtility {
    // With so many cells around the room.
    static void PreprocessContiguousCells(RoomHandler* room, IntVector2 myPos, int bufferCells = 0);
    static bool WasFilled(IntVector2 c);
};
