/*
 * Names SpawnEnemyOnDeath in CLASS with its own fields; deathType, preDeathDelay and triggerName
 * are listed for its base OnDeathBehavior.
 */
#include "bosses/SpawnEnemyOnDeath.h"

CLASS(SpawnEnemyOnDeath, OnDeathBehavior, chanceToSpawn, spawnVfx, enemySelection, enemyGuidsToSpawn, minSpawnCount,
      maxSpawnCount, spawnPosition, extraPixelWidth, spawnRadius, guaranteedSpawnGenerations, spawnAnim,
      spawnsCanDropLoot, DoNormalReinforcement);

void SpawnEnemyOnDeath::OnTrigger(Vector2 dirVec) { NotBuiltYet(); }
