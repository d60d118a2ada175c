/*
 * Spawns what comes off a wall when it is hit, and holds the list of the material's fields. Shards
 * are drawn by weight and thrown by InternalSpawnShard, roughly along the normal of the hit. The
 * fallback effects are drawn from one list for vertical hits, which are set on a ground line, and
 * from another for horizontal ones, which stay where the hit was. An empty effect or grid list is
 * no error: nothing is spawned, or null is returned.
 */
#include "dungeon/tiles/DungeonMaterial.h"

#include "core/OrvikUtility.h"
#include "dungeon/cells/CellVisualData.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

CLASS(DungeonMaterial, Asset, wallShards, bigWallShards, bigWallShardDamageThreshold, fallbackVerticalTileMapEffects,
      fallbackHorizontalTileMapEffects, secretRoomWallShardCollections, roomFloorBorderGrid, floorSquareDensity,
      floorSquares, overrideStoneFloorType, overrideFloorType, supportsUpholstery, carpetIsMainFloor, carpetGrids,
      supportsChannels, minChannelPools, maxChannelPools, channelTenacity, channelGrids, UseChannelAmbientVFX,
      ChannelVFXMinCooldown, ChannelVFXMaxCooldown, AmbientChannelVFX, bridgeGrid, supportsLavaOrLavalikeSquares,
      lavaGrids, supportsIceSquares, iceGrids, usesInternalMaterialTransitions, usesProceduralMaterialTransitions,
      internalMaterialTransitions, supportsPits, doPitAO, pitsAreOneDeep, pitLayoutGrid, pitBorderFlatGrid,
      pitBorderRaisedGrid, additionalPitBorderFlatGrid, pitfallVFXPrefab, UsePitAmbientVFX, AmbientPitVFX,
      PitVFXMinCooldown, PitVFXMaxCooldown, ChanceToSpawnPitVFXOnCooldown, supportsDiagonalWalls, forceEdgesDiagonal,
      usesFacewallGrids, facewallGrids, roomCeilingBorderGrid, outerCeilingBorderGrid, exteriorFacadeBorderGrid,
      facadeTopGrid, useLighting, lightPrefabs, facewallLightStamps, sidewallLightStamps, stampFailChance,
      overrideTableTable, usesDecalLayer, decalIndexGrid, decalLayerStyle, decalSize, decalSpacing, usesPatternLayer,
      patternIndexGrid, patternLayerStyle, patternSize, patternSpacing);

void DungeonMaterial::SpawnRandomShard(Vector3 position, Vector2 collisionNormal) {
    InternalSpawnShard(wallShards.SelectByWeight(), position, collisionNormal);
}
void DungeonMaterial::SpawnRandomShard(Vector3 position, Vector2 collisionNormal, float damage) {
    // Damage must exceed the threshold: with 10, a hit of exactly 10 still gives a small shard.
    // Without big shards the small ones serve for strong hits too.
    bool isBig = damage > bigWallShardDamageThreshold && !bigWallShards.elements.empty();
    InternalSpawnShard((isBig ? bigWallShards : wallShards).SelectByWeight(), position, collisionNormal);
}

void DungeonMaterial::InternalSpawnShard(GameObject* shard, Vector3 position, Vector2 collisionNormal) {
    if (!shard) return;
    // The shard must carry a DebrisObject, as the result is used directly.
    auto* debris = SpawnManager::SpawnDebris(shard, position)->GetComponent<DebrisObject>();
    debris->angularVelocity *= Random::Range(0.5f, 1.5f);
    // Turns the normal by up to 30 degrees to either side, so that shards of one wall scatter.
    Vector3 direction = Quaternion::Euler(0, 0, static_cast<float>(Random::Range(-30, 30))) * Vector3(collisionNormal);
    Vector3 force = direction * Random::Range(0.0f, 4.0f);
    // Hits on walls that face up or down the map start a quarter higher: between 0.35 and 0.75 in
    // all, against 0.1 to 0.5 for side walls.
    float height = std::abs(collisionNormal.y) > 0.1f ? 0.25f : 0;
    debris->Trigger(force, height + Random::Range(0.1f, 0.5f), 1);
}

// Stands on the floor line below the hit.
void DungeonMaterial::SpawnRandomVertical(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                                          Vector2 sourceVelocity) {
    if (fallbackVerticalTileMapEffects.empty()) return;
    // Splits the hit into a ground line and a height above it: y = 5.6 with a normal that points
    // up gives ground 5.25 and height 0.35, with any other normal ground 5 and height 0.6.
    float ground = std::floor(position.y) + (sourceNormal.y > 0.1f ? 0.25f : 0);
    OrvikUtility::RandomElement(fallbackVerticalTileMapEffects)
        .SpawnAtPosition(position.x, ground, position.y - ground, rotation, enemy, sourceNormal, sourceVelocity);
}
void DungeonMaterial::SpawnRandomHorizontal(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                                            Vector2 sourceVelocity) {
    // Checked first, since RandomElement needs something to draw from.
    if (fallbackHorizontalTileMapEffects.empty()) return;
    OrvikUtility::RandomElement(fallbackHorizontalTileMapEffects)
        .SpawnAtPosition(position, rotation, enemy, sourceNormal, sourceVelocity);
}

GameObject* DungeonMaterial::GetSecretRoomWallShardCollection() const {
    return secretRoomWallShardCollections.empty() ? nullptr
                                                  : OrvikUtility::RandomElement(secretRoomWallShardCollections).Get();
}

const TileIndexGrid* DungeonMaterial::GetRandomGridFromArray(std::span<const Ref<TileIndexGrid>> grids) {
    // The upper end has to be exclusive, since the number is used as an index. An empty list
    // returns before the draw and so takes no number from the stream; adding or removing a draw
    // here would shift the numbers that later callers get.
    return grids.empty() ? nullptr : grids[OrvikRandom::GenerationRandomRange(0, static_cast<int>(grids.size()))].Get();
}

RECORD(RoomInternalMaterialTransition, transitionGrid, materialTransition, proceduralThreshold);
