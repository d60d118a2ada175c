/*
 * Sets or clears fallingPrevented on size.x by size.y cells, counted from corner to the right and
 * up; places without a cell are skipped.
 */
#include "world/elevators/HeldFloor.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "run/GameManager.h"

void HoldFloor(IntVector2 corner, IntVector2 size, bool holds) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (CellData* cell = floor.GetCellSafe(corner + IntVector2(x, y))) cell->fallingPrevented = holds;
}
