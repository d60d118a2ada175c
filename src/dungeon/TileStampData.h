#pragma once
#include "dungeon/StampDataBase.h"

class TileStampData : public StampDataBase {
public:
    std::vector<int> stampTileIndices;  // the tiles from the top row down, each row from the left
};
