/*
 * Names a pit's cells and border type for the RECORD macro.
 */
#include "dungeon/PrototypeRoomPitEntry.h"

RECORD(PrototypeRoomPitEntry, containedCells, borderType);
