/*
 * Declares the settings for enemies that appear when another dies. When that happens is set by the
 * fields inherited from OnDeathBehavior.
 */
#pragma once
#include "bosses/OnDeathBehavior.h"

// Each of the list once, or some of it by chance.
ENUM(SpawnEnemyOnDeathEnemySelection, All = 10, Random = 20);
ENUM(SpawnEnemyOnDeathSpawnPosition, InsideCollider = 0, ScreenEdge = 1, InsideRadius = 20);

class SpawnEnemyOnDeath : public OnDeathBehavior {
public:
    using EnemySelection = SpawnEnemyOnDeathEnemySelection;
    using SpawnPosition = SpawnEnemyOnDeathSpawnPosition;

    // The default of 1 stands for certainty, as this is a chance and not a percentage.
    float chanceToSpawn = 1;
    std::string spawnVfx;
    EnemySelection enemySelection = EnemySelection::All;
    std::vector<std::string> enemyGuidsToSpawn;
    int minSpawnCount = 1;
    int maxSpawnCount = 1;
    SpawnPosition spawnPosition = SpawnPosition::InsideCollider;
    int extraPixelWidth = 0;
    float spawnRadius = 1;
    float guaranteedSpawnGenerations = 0;  // one less for each generation
    std::string spawnAnim = "awaken";
    bool spawnsCanDropLoot = true;
    bool DoNormalReinforcement = false;

    // Lets outside code reach the protected OnTrigger. It is called at once, without regard to
    // deathType or preDeathDelay.
    void ManuallyTrigger(Vector2 damageDirection) { OnTrigger(damageDirection); }

protected:
    void OnTrigger(Vector2 dirVec) override;
};
