/*
 * Changes the size of a room and carries its cells, exits and objects along. Cells are moved while
 * m_width and m_height still hold the old size, since the old array is indexed by it; only then is
 * the new size stored. Object positions follow last, and TranslateAllObjectBasePositions ends by
 * marking the objects in the cells anew.
 */
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"

using Cell = PrototypeDungeonRoomCellData;

void PrototypeDungeonRoom::SetWidth(int width) {
    RecalculateCellDataArray(width, m_height, 0, 0);
    m_width = width;
}

void PrototypeDungeonRoom::SetHeight(int height) {
    RecalculateCellDataArray(m_width, height, 0, 0);
    m_height = height;
}

// What the old cells leave free is wall.
void PrototypeDungeonRoom::RecalculateCellDataArray(int newWidth, int newHeight, int xTrans, int yTrans) {
    // A room without cells yet becomes all floor, not wall.
    if (m_cellData.empty()) return InitializeArray(newWidth, newHeight);
    std::vector<Cell> cells(newWidth * newHeight);
    for (Cell& cell : cells) cell.state = CellType::WALL;
    for (int x = 0; x < std::min(m_width, newWidth); ++x) {
        for (int y = 0; y < std::min(m_height, newHeight); ++y) {
            IntVector2 target(x + xTrans, y + yTrans);
            // Cells pushed over an edge of the new area are dropped.
            if (target.IsWithin({0, 0}, {newWidth - 1, newHeight - 1}))
                cells[target.x + target.y * newWidth] = std::move(m_cellData[x + y * m_width]);
        }
    }
    m_cellData = std::move(cells);
}

void PrototypeDungeonRoom::TranslateAndResize(int newWidth, int newHeight, int xTrans, int yTrans) {
    RecalculateCellDataArray(newWidth, newHeight, xTrans, yTrans);
    // The larger of both sizes, taken before the old one is overwritten, so objects in either area
    // are moved.
    int endX = std::max(m_width, newWidth), endY = std::max(m_height, newHeight);
    m_width = newWidth;
    m_height = newHeight;
    exitData.TranslateAllExits(xTrans, yTrans, this);
    TranslateAllObjectBasePositions(xTrans, yTrans, 0, endX, 0, endY);
}

void PrototypeDungeonRoom::DeleteRow(int yRow) {
    EnsureCells();
    // Later rows move down by one and the last stays doubled until SetHeight cuts it off. Deleting
    // row 2 of 5 puts rows 3 and 4 in places 2 and 3.
    for (int y = yRow; y < m_height - 1; ++y)
        for (int x = 0; x < m_width; ++x) m_cellData[x + y * m_width] = m_cellData[x + (y + 1) * m_width];
    exitData.HandleRowColumnShift(-1, 0, yRow + 1, -1, this);
    // Kept because objects in the former last row must still fall within the range that moves.
    int oldHeight = m_height;
    SetHeight(m_height - 1);
    TranslateAllObjectBasePositions(0, -1, 0, m_width, yRow + 1, oldHeight);
}

void PrototypeDungeonRoom::DeleteColumn(int xCol) {
    EnsureCells();
    for (int x = xCol; x < m_width - 1; ++x)
        for (int y = 0; y < m_height; ++y) m_cellData[x + y * m_width] = m_cellData[x + 1 + y * m_width];
    int oldWidth = m_width;
    SetWidth(m_width - 1);
    exitData.HandleRowColumnShift(xCol + 1, -1, -1, 0, this);
    TranslateAllObjectBasePositions(-1, 0, xCol + 1, oldWidth, 0, m_height);
}

void PrototypeDungeonRoom::TranslateAllObjectBasePositions(int deltaX, int deltaY, int startX, int endX, int startY,
                                                           int endY) {
    auto move = [&](Vector2& position) {
        // The end is exclusive, and the test uses the position before the move.
        if (position.x >= startX && position.x < endX && position.y >= startY && position.y < endY)
            position += Vector2(deltaX, deltaY);
    };
    // Base positions are held twice, in the objects and in lists beside them, and both must shift
    // alike.
    ForEachObject([&](PrototypePlacedObjectData& object) { move(object.contentsBasePosition); });
    std::ranges::for_each(placedObjectPositions, move);
    for (PrototypeRoomObjectLayer* layer : additionalObjectLayers)
        std::ranges::for_each(layer->placedObjectBasePositions, move);
    ClearAndRebuildObjectCellData();
}
