/*
 * Names SpawnShardsOnDeath in CLASS with the same nine fields, in the same order, as ShardsModule
 * has in RECORD.
 */
#include "bosses/SpawnShardsOnDeath.h"

#include "world/MinorBreakableBreakStyle.h"

CLASS(SpawnShardsOnDeath, OnDeathBehavior, breakStyle, direction, minAngle, maxAngle, verticalSpeed, minMagnitude,
      maxMagnitude, shardClusters, heightOffGround);

void SpawnShardsOnDeath::HandleShardSpawns(Vector2 sourceVelocity, Vector2 spawnPos) { NotBuiltYet(); }
void SpawnShardsOnDeath::OnTrigger(Vector2 dirVec) { NotBuiltYet(); }
