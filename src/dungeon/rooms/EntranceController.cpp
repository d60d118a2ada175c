/*
 * Marks a rectangle of cells at the entrance as taken by stamps and skipped by wall drawing when
 * the entrance is placed.
 */
#include "dungeon/rooms/EntranceController.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "run/GameManager.h"

CLASS(EntranceController, DungeonPlaceableBehaviour, wallClearanceXStart, wallClearanceYStart, wallClearanceWidth,
      wallClearanceHeight, spawnTransform);

void EntranceController::ConfigureOnPlacement(RoomHandler* room) {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    // With the default clearance, an entrance in cell (10, 20) marks x 10 to 13 and y 20 to 21.
    IntVector2 corner = ToIntVector2(transform()->Position()) + IntVector2(wallClearanceXStart, wallClearanceYStart);
    for (int x = 0; x < wallClearanceWidth; ++x) {
        for (int y = 0; y < wallClearanceHeight; ++y) {
            CellData* cell = data->GetCellSafe(corner + IntVector2(x, y));
            // The rectangle may reach cells that don't exist.
            if (!cell) continue;
            cell->cellVisualData.containsWallSpaceStamp = true;
            cell->cellVisualData.containsObjectSpaceStamp = true;
            cell->cellVisualData.shouldIgnoreWallDrawing = true;
        }
    }
}
