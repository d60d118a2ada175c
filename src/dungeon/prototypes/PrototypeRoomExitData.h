#pragma once
#include "dungeon/prototypes/PrototypeRoomExit.h"
#include "engine/core/Dictionary.h"

class CellArea;
class PrototypeDungeonRoom;

// The exits of an authored room.
struct PrototypeRoomExitData {
    std::vector<Ref<PrototypeRoomExit>> exits;

    // The exit that has the cell, which counts from (1, 1); null when none does.
    PrototypeRoomExit* ExitAt(int xOffset, int yOffset);
    // In the order of their first exits.
    std::vector<PrototypeRoomExitExitGroup> GetDefinedExitGroups() const;
    bool HasDefinedExitGroups() const { return GetDefinedExitGroups().size() > 1; }
    // Those by which the placed room could still be left.
    std::vector<PrototypeRoomExit*> GetUnusedExitsFromInstance(const CellArea* instance) const;
    // Used ones too.
    std::vector<PrototypeRoomExit*> GetUnusedExitsOnSide(DungeonDataDirection exitDir) const;

    HashSet<IntVector2> ExitToCellRepresentation() const;
    // Exits of these cells: each group of cells that touch is one, which leads away from the floor beside it. It keeps
    // the settings, but not the length, of an exit that had one of its cells.
    std::vector<Ref<PrototypeRoomExit>> CellToExitRepresentation(const HashSet<IntVector2>& cells,
                                                                 const PrototypeDungeonRoom* parent) const;
    PrototypeRoomExit* FindPreviouslyDefinedExit(const PrototypeRoomExit* newExit) const;

    // Changes of the cells, which are here counted from (0, 0). No cell of the room depends on an exit any more.
    bool ProcessExitPosition(int ix, int iy, PrototypeDungeonRoom* parent);
    void AddExitPosition(int ix, int iy, PrototypeDungeonRoom* parent);
    bool RemoveExitPosition(int ix, int iy, PrototypeDungeonRoom* parent);
    void TranslateAllExits(int xOffset, int yOffset, const PrototypeDungeonRoom* parent);
    // Moves the cells beyond the row and the column. Those on it go when the shift is -1, else move as well.
    void HandleRowColumnShift(int rowXCoord, int xShift, int columnYCoord, int yShift,
                              const PrototypeDungeonRoom* parent);

    void MirrorData(const PrototypeRoomExitData& source, IntVector2 sourceDimensions);
};
