#pragma once
#include "dungeon/tiles/FacewallIndexGridDefinition.h"
#include "dungeon/tiles/TilemapDecoSettingsDecoStyle.h"
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "items/loot/WeightedGameObjectCollection.h"
#include "world/effects/VFXComplex.h"

class TileIndexGrid;

// Another material that parts of a room may be made of.
struct RoomInternalMaterialTransition {
    Ref<TileIndexGrid> transitionGrid;  // the border between the two
    int materialTransition = 0;         // among the floor's materials
    float proceduralThreshold = 0.5f;   // cells with more noise than that get it
};

class GenericLootTable;
class LightStampData;
enum class CellVisualDataCellFloorType : int;

// What a room is made of: the tiles of all its parts, its lights, and what comes off its walls when they are hit.
// Each floor has a few, which rooms and cells name by number.
class DungeonMaterial : public Asset {
public:
    using DecoStyle = TilemapDecoSettingsDecoStyle;

    // --- Hits on the walls ---

    WeightedGameObjectCollection wallShards;
    WeightedGameObjectCollection bigWallShards;
    float bigWallShardDamageThreshold = 10;
    // For projectiles without effects of their own.
    std::vector<VFXComplex> fallbackVerticalTileMapEffects;
    std::vector<VFXComplex> fallbackHorizontalTileMapEffects;
    std::vector<Ref<GameObject>> secretRoomWallShardCollections;  // of walls that hide secret rooms

    void SpawnRandomShard(Vector3 position, Vector2 collisionNormal);
    void SpawnRandomShard(Vector3 position, Vector2 collisionNormal, float damage);
    void SpawnRandomVertical(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                             Vector2 sourceVelocity);
    void SpawnRandomHorizontal(Vector3 position, float rotation, Transform* enemy, Vector2 sourceNormal,
                               Vector2 sourceVelocity);
    // Any of them; null when there is none.
    GameObject* GetSecretRoomWallShardCollection() const;
    // Drawn from the run's stream; null when there is none.
    static const TileIndexGrid* GetRandomGridFromArray(std::span<const Ref<TileIndexGrid>> grids);

    // --- Floors ---

    Ref<TileIndexGrid> roomFloorBorderGrid;
    float floorSquareDensity = 0.05f;  // the share of cells at which a square begins
    std::vector<Ref<TileIndexGrid>> floorSquares;
    bool overrideStoneFloorType = false;
    CellVisualDataCellFloorType overrideFloorType{};  // what stone counts as then

    bool supportsUpholstery = false;  // carpets
    bool carpetIsMainFloor = false;
    std::vector<Ref<TileIndexGrid>> carpetGrids;

    bool supportsChannels = false;  // pools of water, joined by channels
    int minChannelPools = 0;
    int maxChannelPools = 3;        // never quite as many
    float channelTenacity = 0.75f;  // the chance to try again where a pool didn't fit
    std::vector<Ref<TileIndexGrid>> channelGrids;
    bool UseChannelAmbientVFX = false;
    float ChannelVFXMinCooldown = 1;
    float ChannelVFXMaxCooldown = 15;
    std::vector<Ref<GameObject>> AmbientChannelVFX;
    Ref<TileIndexGrid> bridgeGrid;

    bool supportsLavaOrLavalikeSquares = false;
    std::vector<Ref<TileIndexGrid>> lavaGrids;
    bool supportsIceSquares = false;
    std::vector<Ref<TileIndexGrid>> iceGrids;

    // Parts of the room may be of another material, by noise when procedural.
    bool usesInternalMaterialTransitions = false;
    bool usesProceduralMaterialTransitions = false;
    std::vector<RoomInternalMaterialTransition> internalMaterialTransitions;

    // --- Pits ---

    bool supportsPits = true;
    bool doPitAO = true;
    bool pitsAreOneDeep = false;
    Ref<TileIndexGrid> pitLayoutGrid;
    Ref<TileIndexGrid> pitBorderFlatGrid;
    Ref<TileIndexGrid> pitBorderRaisedGrid;
    Ref<TileIndexGrid> additionalPitBorderFlatGrid;

    Ref<GameObject> pitfallVFXPrefab;  // the splash of what falls in
    bool UsePitAmbientVFX = false;
    std::vector<Ref<GameObject>> AmbientPitVFX;
    float PitVFXMinCooldown = 5;
    float PitVFXMaxCooldown = 30;
    float ChanceToSpawnPitVFXOnCooldown = 1;

    // --- Walls and ceilings ---

    bool supportsDiagonalWalls = true;
    bool forceEdgesDiagonal = false;
    bool usesFacewallGrids = false;
    std::vector<FacewallIndexGridDefinition> facewallGrids;
    Ref<TileIndexGrid> roomCeilingBorderGrid;
    Ref<TileIndexGrid> outerCeilingBorderGrid;
    Ref<TileIndexGrid> exteriorFacadeBorderGrid;
    Ref<TileIndexGrid> facadeTopGrid;

    // --- Lights ---

    // The three lists go together: the same number in each is the same light.
    bool useLighting = true;
    WeightedGameObjectCollection lightPrefabs;
    std::vector<Ref<LightStampData>> facewallLightStamps;
    std::vector<Ref<LightStampData>> sidewallLightStamps;

    // --- Decoration ---

    float stampFailChance = 0.2f;              // for a piece of wall to stay bare
    Ref<GenericLootTable> overrideTableTable;  // what stands on tables

    bool usesDecalLayer = false;
    Ref<TileIndexGrid> decalIndexGrid;
    DecoStyle decalLayerStyle = DecoStyle::GROW_FROM_WALLS;
    int decalSize = 1;
    int decalSpacing = 1;

    bool usesPatternLayer = false;
    Ref<TileIndexGrid> patternIndexGrid;
    DecoStyle patternLayerStyle = DecoStyle::GROW_FROM_WALLS;
    int patternSize = 1;
    int patternSpacing = 1;

private:
    static void InternalSpawnShard(GameObject* shard, Vector3 position, Vector2 collisionNormal);
};
