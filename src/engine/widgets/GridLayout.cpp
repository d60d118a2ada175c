/*
 * Gives the children one size, lays out what is in them and places them as one block, which the
 * alignment moves within the room.
 */
#include "engine/widgets/LayoutGroup.h"

// Rows of cells of one size, filled from left to right and from top to bottom.
class GridLayout : public LayoutGroup {
public:
    Vector2 cellSize = {100, 100};
    Vector2 spacing;
    int columns = 0;  // 0: as many as fit

protected:
    void Arrange(std::span<LayoutRect* const> children) override;
};

CLASS(GridLayout, LayoutGroup, cellSize, spacing, columns);

void GridLayout::Arrange(std::span<LayoutRect* const> children) {
    for (LayoutRect* child : children) {
        child->SetSize(cellSize);
        ArrangeAll(*child->transform());
    }
    Vector2 step = cellSize + spacing;
    // The last cell needs no spacing after it, so one is added to the width: 340 with cells of 100
    // and spacing of 10 holds 350 / 110, which is 3.
    int fitting = step.x > 0 ? static_cast<int>((Inside().width + spacing.x) / step.x) : 1;
    int perRow = std::max(columns > 0 ? columns : fitting, 1), count = static_cast<int>(children.size());
    int used = std::clamp(count, 1, perRow), rows = (count + perRow - 1) / perRow;
    Vector2 needed(step.x * static_cast<float>(used) - spacing.x,
                   std::max(step.y * static_cast<float>(rows) - spacing.y, 0.0f));

    Rect room = Fit(needed);
    Vector2 start = room.Min() + (room.Size() - needed) * PartOf(alignment);
    for (int i = 0; i < count; ++i) {
        // The row counts from 1 because an area starts at its lower edge, while rows go down from
        // the top.
        Vector2 cell(static_cast<float>(i % perRow), static_cast<float>(i / perRow + 1));
        children[i]->SetArea(
            {start.x + cell.x * step.x, start.y + needed.y + spacing.y - cell.y * step.y, cellSize.x, cellSize.y});
    }
}
