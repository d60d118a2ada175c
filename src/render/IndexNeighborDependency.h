#pragma once
#include "core/DungeonDataDirection.h"

// A tile that must lie next to another one.
class IndexNeighborDependency : public Object {
public:
    DungeonDataDirection neighborDirection{};
    int neighborIndex = -1;
};
