/*
 * Hands the damage fields to RECORD in the struct's order.
 */
#include "dungeon/cells/CellDamageDefinition.h"

#include "actors/CoreDamageTypes.h"

RECORD(CellDamageDefinition, damageTypes, damageToPlayersPerTick, damageToEnemiesPerTick, tickFrequency, respectsFlying,
       isPoison);
