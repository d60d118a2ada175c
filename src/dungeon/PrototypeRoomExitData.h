#pragma once
#include "dungeon/PrototypeRoomExit.h"

class CellArea;

// The exits of an authored room.
struct PrototypeRoomExitData {
    std::vector<Ref<PrototypeRoomExit>> exits;

    // The exit that has the cell, which counts from (1, 1); null when none does.
    PrototypeRoomExit* ExitAt(int xOffset, int yOffset) const;
    // In the order of their first exits.
    std::vector<PrototypeRoomExitExitGroup> GetDefinedExitGroups() const;
    bool HasDefinedExitGroups() const { return GetDefinedExitGroups().size() > 1; }
    // Those by which the placed room could still be left.
    std::vector<PrototypeRoomExit*> GetUnusedExitsFromInstance(const CellArea* instance) const;
};
