/*
 * Lists the idea's enemies and switches for RECORD, in the order in which the struct declares
 * them.
 */
#include "dungeon/prototypes/RobotVekkIdea.h"

RECORD(RobotVekkIdea, ValidEasyEnemyPlaceables, ValidHardEnemyPlaceables, UseWallSawblades, UseRollingLogsVertical,
       UseRollingLogsHorizontal, UseFloorPitTraps, UseFloorFlameTraps, UseFloorSpikeTraps, UseFloorConveyorBelts,
       UseCaveIns, UseMineCarts, UseChandeliers, CanIncludePits);
