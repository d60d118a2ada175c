/*
 * Two helpers for secret rooms that return the result of NotBuiltYet without reading their
 * arguments.
 */
#include "dungeon/SecretRoomUtility.h"

int SecretRoomUtility::GetIndexFromTupleArray(const CellData* current, const TileList& list, int roomTypeIndex,
                                              float forcedRand) {
    return NotBuiltYet();
}
std::vector<SecretRoomExitData> SecretRoomUtility::BuildRoomExitColliders(RoomHandler* room) { return NotBuiltYet(); }
