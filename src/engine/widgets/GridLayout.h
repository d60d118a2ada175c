#pragma once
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
