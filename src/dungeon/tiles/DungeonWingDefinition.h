#pragma once
#include "core/WeightedIntCollection.h"

// The materials that the rooms of one wing of a floor may have.
struct DungeonWingDefinition {
    WeightedIntCollection includedMaterialIndices;
    float weight = 1;
    bool canBeCriticalPath = false;
    bool canBeNoncriticalPath = false;
};
