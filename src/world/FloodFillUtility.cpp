/*
 * Both functions deal in grid positions and pass straight on to NotBuiltYet().
 */
#include "world/FloodFillUtility.h"

void FloodFillUtility::PreprocessContiguousCells(RoomHandler* room, IntVector2 myPos, int bufferCells) {
    NotBuiltYet();
}
bool FloodFillUtility::WasFilled(IntVector2 c) { return NotBuiltYet(); }
