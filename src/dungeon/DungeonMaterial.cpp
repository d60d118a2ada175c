/*
 * Lists the many fields of a dungeon material for the class macro and defines its methods for
 * shards and impact effects. Each of those bodies is one NotBuiltYet call that uses neither the
 * position nor the other arguments.
 */
#include "dungeon/DungeonMaterial.h"

#include "dungeon/CellVisualData.h"

// Types and defaults stay with the class declaration; here there are only names. Many run in
// groups led by a switch, such as supportsChannels or usesDecalLayer with its grids and settings
// behind it, so a new field is easiest to find beside its switch.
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

void DungeonMaterial::SpawnRandomShard(Vector3 position, Vector2 collisionNormal) { NotBuiltYet(); }
// The overload without damage does not pass through this one, so a change made in one body does
// not reach the other.
void DungeonMaterial::SpawnRandomShard(Vector3 position, Vector2 collisionNormal, float damage) { NotBuiltYet(); }
void DungeonMaterial::SpawnRandomVertical(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                                          Vector2 sourceVelocity) {
    NotBuiltYet();
}
void DungeonMaterial::SpawnRandomHorizontal(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                                            Vector2 sourceVelocity) {
    NotBuiltYet();
}
GameObject* DungeonMaterial::GetSecretRoomWallShardCollection() const { return NotBuiltYet(); }
