/*
 * Names the six fields of CellDamageDefinition that RECORD is given.
 */
#include "dungeon/CellDamageDefinition.h"

#include "actors/CoreDamageTypes.h"

RECORD(CellDamageDefinition, damageTypes, damageToPlayersPerTick, damageToEnemiesPerTick, tickFrequency, respectsFlying,
       isPoison);
