#pragma once
#include "bosses/common/OnDeathBehavior.h"
#include "bosses/common/ShardsModule.h"

// Throws shards.
class SpawnShardsOnDeath : public OnDeathBehavior, public ShardsModule {
public:
    // Without a velocity they fly to all sides. The place counts only for the style CUSTOM; else it is the hit box.
    void HandleShardSpawns(Vector2 sourceVelocity, std::optional<Vector2> spawnPos = {}) const;

protected:
    void OnTrigger(Vector2 dirVec) override { HandleShardSpawns(dirVec); }
};
