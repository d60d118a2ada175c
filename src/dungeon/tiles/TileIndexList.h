#pragma once
#include "engine/Core.h"

// Tiles that serve the same purpose. A tile is a sprite of the floor's collection; -1 stands for none.
struct TileIndexList {
    std::vector<int> indices;
    std::vector<float> indexWeights;  // one for each tile

    // Draws one number from the run's stream, also when the list is empty, which gives -1.
    int GetIndexByWeight() const;
    // Whether any is more than -1.
    bool ContainsValid() const;
    // Its place in the list; -1 when it isn't there.
    int GetIndexOfIndex(int index) const;
};
