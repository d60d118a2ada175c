#pragma once
#include "engine/Core.h"

class DungeonData;

// Cells as they are written down, from the north: # is a wall, . floor, o a pit, and a blank no cell at all.
using CellRows = std::vector<std::string>;
Ref<DungeonData> GridOf(const CellRows& rows);

// A floor of a single room, for trying things out without the generator. Its lower left cell is at (0, 0). Brings
// physics and ways with it, and the game manager when there is none.
class HandMadeRoom : public Component {
public:
    CellRows rows;

    // Empty but for the walls around it.
    static HandMadeRoom* Create(int width, int height);

    void WhenStarted() override { Build(); }
    void Build();

private:
    bool m_isBuilt = false;
};
