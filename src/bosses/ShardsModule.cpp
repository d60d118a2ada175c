/*
 * Lists the fields of ShardsModule in RECORD. The header only declares the enum of break styles,
 * so its full definition is included here.
 */
#include "bosses/ShardsModule.h"

#include "world/MinorBreakableBreakStyle.h"

RECORD(ShardsModule, breakStyle, direction, minAngle, maxAngle, verticalSpeed, minMagnitude, maxMagnitude,
       shardClusters, heightOffGround);

void ShardsModule::HandleShardSpawns(Vector2 position, Vector2 sourceVelocity) const { NotBuiltYet(); }
