/*
 * Marks a rectangle of cells near the object as taken when the room places it, by setting flags in
 * each cell's visual data.
 */
#include "world/PlacedWallDecorator.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "run/GameManager.h"

CLASS(PlacedWallDecorator, Component, wallClearanceXStart, wallClearanceYStart, wallClearanceWidth, wallClearanceHeight,
      ignoreWallDrawing, ignoresBorders);

void PlacedWallDecorator::ConfigureOnPlacement(RoomHandler*) {
    // Floor gives the object's own cell. At (10.4, 5.9) with the default offsets, start is (10,
    // 6), and the default area covers (10, 6) and (10, 7).
    const IntVector2 start =
        IntXY(transform()->Position(), VectorConversions::Floor) + IntVector2(wallClearanceXStart, wallClearanceYStart);
    for (int x = 0; x < wallClearanceWidth; ++x) {
        for (int y = 0; y < wallClearanceHeight; ++y) {
            CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(start + IntVector2(x, y));
            // Where part of the rectangle has no cell, the rest is still marked.
            if (!cell) continue;
            CellVisualData& looks = cell->cellVisualData;
            looks.containsWallSpaceStamp = looks.containsObjectSpaceStamp = true;
            // Both are assigned outright, so a later decorator over the same cell replaces them,
            // even with false.
            looks.shouldIgnoreWallDrawing = ignoreWallDrawing;
            looks.shouldIgnoreBorders = ignoresBorders;
        }
    }
}
