#pragma once
#include "engine/Core.h"

// A floor of a single room, as it is written down: for trying things out without the generator. Its lower left cell is
// at (0, 0). Brings the physics with it, and the game manager when there is none.
class HandMadeRoom : public Component {
public:
    // From the north; # is a wall, . floor, o a pit, and a blank no cell at all.
    std::vector<std::string> rows;

    // Empty but for the walls around it.
    static HandMadeRoom* Create(int width, int height);

    void WhenStarted() override { Build(); }
    void Build();

private:
    bool m_isBuilt = false;
};
