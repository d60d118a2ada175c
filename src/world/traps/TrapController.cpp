/*
 * Marks the floor cells under a trap, so that the dungeon's data knows where traps are. Placement
 * by a room does it before the object is made, from the room's position; MarkCells does it from
 * the object's own position. Both go through CellsFrom, which covers the footprint.
 */
#include "world/traps/TrapController.h"

#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"

CLASS(TrapController, DungeonPlaceableBehaviour, TrapSwitchState, m_markCellOccupied);

std::string TrapController::SourceName() { return StringTableManager::GetEnemiesString("#TRAP"); }

// Cells that don't exist are left out, so the result may be shorter than width times height, or
// empty.
std::vector<CellData*> TrapController::CellsFrom(IntVector2 corner) const {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    std::vector<CellData*> cells;
    for (int x = 0; x < placeableWidth; ++x)
        for (int y = 0; y < placeableHeight; ++y)
            if (CellData* cell = data->GetCellSafe(corner + IntVector2(x, y))) cells.push_back(cell);
    return cells;
}

GameObject* TrapController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration,
                                              int, int) {
    // The location counts from the room's corner: base (10, 20) and location (3, 4) give (13, 24).
    for (CellData* cell : CellsFrom(targetRoom->area->basePosition + location)) {
        cell->containsTrap = true;
        if (m_markCellOccupied) cell->isOccupied = true;
    }
    return DungeonPlaceableBehaviour::InstantiateObject(targetRoom, location, deferConfiguration);
}

void TrapController::MarkCells(bool containTrap) const {
    for (CellData* cell : CellsFrom(ToIntVector2(transform()->Position()))) cell->containsTrap = containTrap;
}

void TrapController::WhenStarted() {
    if (!TrapSwitchState.empty()) Audio::SetSwitch("ENV_Trap", TrapSwitchState, gameObject());
}
