#pragma once
#include "dungeon/tiles/Layer.h"
#include "physics/SolidFloor.h"

class ColorChannel;
class DungeonData;
class spkSpriteCollectionData;
class spkTileMapData;
struct TileInfo;

FLAGS(spkTileMapBuildFlags, Default = 0, ForceBuild = 2);

// A floor or a room made of tiles: the sprites of a collection, in layers. What was changed shows after a build.
class spkTileMap : public SolidTileMap {
public:
    using BuildFlags = spkTileMapBuildFlags;
    static constexpr const char* kCollisionLayer = "Collision Layer";

    Ref<spkTileMapData> data;
    Ref<GameObject> renderData;  // holds the objects of the layers
    Ref<spkSpriteCollectionData> spriteCollection;
    int width = 128, height = 128;
    int partitionSizeX = 32, partitionSizeY = 32;
    bool isTombrelTilemap = true;  // of a dungeon's floor
    std::vector<Ref<Layer>> layers;
    Ref<ColorChannel> colorChannel;

    // Builds itself if it was authored whole.
    void WhenCreated() override;
    void WhenDestroyed() override;

    // The layer is a place in the list; others have no tiles (-1), and setting them does nothing.
    int GetTile(int x, int y, int layer) const;
    void SetTile(int x, int y, int layer, int tile);
    void ClearTile(int x, int y, int layer) { SetTile(x, y, layer, -1); }
    const spkSpriteDefinition* SolidSpriteAt(IntVector2 place) const override;
    spkTileFlags GetTileFlags(int x, int y, int layer) const;
    void SetTileFlags(int x, int y, int layer, spkTileFlags flags);
    // With the last column and row.
    void DeleteSprites(int layer, int x0, int y0, int x1, int y1);

    // False when the place is outside the map.
    bool GetTileAtPosition(Vector3 position, int& x, int& y) const;
    bool GetTileFracAtPosition(Vector3 position, float& x, float& y) const;
    Vector3 GetTilePosition(int x, int y) const;
    int GetTileIdAtPosition(Vector3 position, int layer) const;
    const TileInfo* GetTileInfoForTileId(int tileId) const;
    // White while the map has no colours.
    Color GetInterpolatedColorAtPosition(Vector3 position) const;

    spkSpriteCollectionData* SpriteCollectionInst() const;
    bool UsesSpriteCollection(const spkSpriteCollectionData* collection) const;
    bool HasColorChannel() const;
    void CreateColorChannel();
    void DeleteColorChannel();

    void Build(BuildFlags buildFlags = BuildFlags::Default) { DeferredBuild(buildFlags).RunToEnd(); }
    void ForceBuild() { Build(BuildFlags::ForceBuild); }
    // A layer each frame.
    Routine DeferredBuild(BuildFlags buildFlags = BuildFlags::Default);

    // The cells that the map shows; null for maps that belong to no floor.
    const DungeonData* Floor() const;

private:
    Layer* FindLayer(int layer) const;

    void InitDataStore();
    void CreateRenderData();
    void CreateRoomChunks();
    void SpawnPrefabs(bool isForced);
    void SpawnPrefabsForChunk(SpriteChunk* chunk, std::vector<int>& counts) const;
};

namespace OrvikUtility {
// -1 when no layer has the name.
int GetTileMapLayerByName(std::string_view name, const spkTileMap* tileMap);
}  // namespace OrvikUtility
