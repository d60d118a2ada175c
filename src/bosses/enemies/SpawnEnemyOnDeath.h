#pragma once
#include "bosses/common/OnDeathBehavior.h"
#include "core/IntVector2.h"

// Each of the list once, or some of it by chance.
ENUM(SpawnEnemyOnDeathEnemySelection, All = 10, Random = 20);
ENUM(SpawnEnemyOnDeathSpawnPosition, InsideCollider = 0, ScreenEdge = 1, InsideRadius = 20);

// Spawns other enemies when its own dies.
class SpawnEnemyOnDeath : public OnDeathBehavior {
public:
    using EnemySelection = SpawnEnemyOnDeathEnemySelection;
    using SpawnPosition = SpawnEnemyOnDeathSpawnPosition;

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

    void ManuallyTrigger(Vector2 damageDirection) { OnTrigger(damageDirection); }

protected:
    void OnTrigger(Vector2 dirVec) override;

private:
    std::vector<std::string> ChooseGuids() const;
    // Side by side below the dying body, then pushed apart.
    void SpawnInsideCollider(const std::vector<std::string>& guids);
    void PlaceInRow(AIActor& enemy, float share, float middleShare, const std::vector<SpeculativeRigidbody*>& others);
    void SpawnInsideRadius(const std::vector<std::string>& guids);
    void SpawnAtScreenEdge(const std::vector<std::string>& guids);
    std::optional<IntVector2> FindCellAtScreenEdge(const AIActor& enemy) const;
    void HandleSpawn(AIActor& enemy) const;

    bool m_hasTriggered = false;
};
