#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

ENUM(spkTileMapDataTileType, Rectangular = 0, Isometric = 1);
ENUM(spkTileMapDataSortMethod, BottomLeft = 0, TopLeft = 1, BottomRight = 2, TopRight = 3);

struct TileInfo {
    bool enablePrefabOffset = false;
};

class LayerInfo : public Object {
public:
    std::string name;
    int hash = 0;
    bool useColor = true;
    bool generateCollider = true;
    float z = 0.1f;
    int engineLayer = 0;  // of the objects
    int renderQueueOffset = 0;
    std::string sortingLayerName;
    int sortingOrder = 0;
    bool ForceNonAnimating = false;
    bool overrideChunkable = false;  // has a chunk for each room
    int overrideChunkXOffset = 0, overrideChunkYOffset = 0;
    bool skipMeshGeneration = false;
};

// The layers of a tile map and the size of its tiles.
class spkTileMapData : public Asset {
public:
    using TileType = spkTileMapDataTileType;
    using SortMethod = spkTileMapDataSortMethod;

    Vector3 tileSize;
    Vector3 tileOrigin;
    TileType tileType = TileType::Rectangular;
    SortMethod sortMethod = SortMethod::BottomLeft;
    bool layersFixedZ = false;
    bool useSortingLayers = false;
    std::vector<Ref<GameObject>> tilePrefabs;  // objects that stand for tiles, by tile id
    std::vector<TileInfo> tileInfo;
    std::vector<Ref<LayerInfo>> tileMapLayers;

    // There is always one.
    const std::vector<Ref<LayerInfo>>& Layers();
    int NumLayers() { return static_cast<int>(Layers().size()); }
    // Null when there is none.
    GameObject* GetTilePrefab(int tileId) const;
    const TileInfo* GetTileInfoForSprite(int tileId) const;
    // From the first tile. Of isometric maps every second row is half a tile further to the right.
    Vector3 GetTilePosition(int x, int y) const;

    // Calls visit(x, y) for all places of a rectangle, in the order in which they are drawn.
    template <class Visit>
    void ForEachInOrder(int width, int height, Visit visit) const {
        bool isFromTop = sortMethod == SortMethod::TopLeft || sortMethod == SortMethod::TopRight;
        bool isFromRight = sortMethod == SortMethod::BottomRight || sortMethod == SortMethod::TopRight;
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < width; ++column)
                visit(isFromRight ? width - 1 - column : column, isFromTop ? height - 1 - row : row);
    }
};
