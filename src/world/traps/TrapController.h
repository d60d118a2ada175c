#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class CellData;

// The base of the traps that rooms place.
class TrapController : public DungeonPlaceableBehaviour {
public:
    std::string TrapSwitchState;     // of the sounds' group "ENV_Trap"
    bool m_markCellOccupied = true;  // not only as a trap's

    // Who is hurt by a trap reads this as the killer's name.
    static std::string SourceName();

    // Marks the cells below it.
    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;
    void WhenStarted() override;
    // For one that no room has placed.
    void MarkCells(bool containTrap) const;

protected:
    // Those of its footprint that exist, from the given one on.
    std::vector<CellData*> CellsFrom(IntVector2 corner) const;
};
