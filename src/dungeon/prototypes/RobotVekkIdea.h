#pragma once
#include "engine/Core.h"

class DungeonPlaceable;

// What the rooms of a floor may hold that no author made.
struct RobotVekkIdea {
    std::vector<Ref<DungeonPlaceable>> ValidEasyEnemyPlaceables;
    std::vector<Ref<DungeonPlaceable>> ValidHardEnemyPlaceables;

    bool UseWallSawblades = false;
    bool UseRollingLogsVertical = false;
    bool UseRollingLogsHorizontal = false;
    bool UseFloorPitTraps = false;
    bool UseFloorFlameTraps = false;
    bool UseFloorSpikeTraps = false;
    bool UseFloorConveyorBelts = false;
    bool UseCaveIns = false;
    bool UseMineCarts = false;
    bool UseChandeliers = false;
    bool CanIncludePits = true;
};
