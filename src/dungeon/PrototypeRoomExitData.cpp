/*
 * Names the exit list for the RECORD macro and holds the queries on it. HasDefinedExitGroups in
 * the header builds on GetDefinedExitGroups and is true from two groups on.
 */
#include "dungeon/PrototypeRoomExitData.h"

RECORD(PrototypeRoomExitData, exits);

PrototypeRoomExit* PrototypeRoomExitData::ExitAt(int xOffset, int yOffset) const { return NotBuiltYet(); }
std::vector<PrototypeRoomExitExitGroup> PrototypeRoomExitData::GetDefinedExitGroups() const { return NotBuiltYet(); }
std::vector<PrototypeRoomExit*> PrototypeRoomExitData::GetUnusedExitsFromInstance(const CellArea* instance) const {
    return NotBuiltYet();
}
