/*
 * Names the fields of an idea for the RECORD macro: the enemy placeables, easy and hard, and the
 * switches for traps and pits.
 */
#include "dungeon/RobotVekkIdea.h"

RECORD(RobotVekkIdea, ValidEasyEnemyPlaceables, ValidHardEnemyPlaceables, UseWallSawblades, UseRollingLogsVertical,
       UseRollingLogsHorizontal, UseFloorPitTraps, UseFloorFlameTraps, UseFloorSpikeTraps, UseFloorConveyorBelts,
       UseCaveIns, UseAlarmMushrooms, UseMineCarts, UseChandeliers, CanIncludePits);
