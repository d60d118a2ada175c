#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

// Tall grass, which burns.
class TallGrassPatch : public Component {
public:
    std::vector<IntVector2> cells;

    // Draws it; also after changes of the cells.
    void BuildPatch();
    void IgniteCircle(Vector2 center, float radius);
};
