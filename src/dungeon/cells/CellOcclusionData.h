#pragma once
#include "engine/Core.h"

class RuntimeExitDefinition;

// How dark a cell is drawn: 0 is lit, 1 black. The rooms say what it should be, the renderer moves it there.
struct CellOcclusionData {
    float cellOcclusion = 1;
    float minCellOccluionHistory = 1;
    Ref<RuntimeExitDefinition> occlusionParentDefintion;  // whose rooms decide in place of the cell's own
    int cellRoomVisiblityCount = 0;
    int cellRoomVisitedCount = 0;
    float cellVisibleTargetOcclusion = 0;
    float cellVisitedTargetOcclusion = 0.7f;
    float remainingDelay = 0;
    bool cellOcclusionDirty = false;
    bool sharedRoomAndExitCell = false;
    bool overrideOcclusion = false;
};
