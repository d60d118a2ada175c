/*
 * Supplies a tile map with its layer descriptions, the prefab and info for a tile id, and the
 * local position of a column and row. Ids outside a list give null.
 */
#include "dungeon/tiles/spkTileMapData.h"

RECORD(TileInfo, enablePrefabOffset);
CLASS(LayerInfo, Object, name, hash, useColor, generateCollider, z, engineLayer, renderQueueOffset, sortingLayerName,
      sortingOrder, ForceNonAnimating, overrideChunkable, overrideChunkXOffset, overrideChunkYOffset,
      skipMeshGeneration);
CLASS(spkTileMapData, Asset, tileSize, tileOrigin, tileType, sortMethod, layersFixedZ, useSortingLayers, tilePrefabs,
      tileInfo, tileMapLayers);

// Asking can change the data: an empty list gets one default layer, which later calls find again.
// Callers may thus rely on at least one entry.
const std::vector<Ref<LayerInfo>>& spkTileMapData::Layers() {
    if (tileMapLayers.empty()) {
        Ref<LayerInfo> layer = New<LayerInfo>();
        layer->name = "Layer 0";
        layer->hash = 1892887448;
        layer->z = 0;
        tileMapLayers.push_back(layer);
    }
    return tileMapLayers;
}

GameObject* spkTileMapData::GetTilePrefab(int tileId) const {
    return tileId >= 0 && tileId < static_cast<int>(tilePrefabs.size()) ? tilePrefabs[tileId].Get() : nullptr;
}
const TileInfo* spkTileMapData::GetTileInfoForSprite(int tileId) const {
    return tileId >= 0 && tileId < static_cast<int>(tileInfo.size()) ? &tileInfo[tileId] : nullptr;
}

Vector3 spkTileMapData::GetTilePosition(int x, int y) const {
    // Odd isometric rows sit half a tile to the right. With tiles 2 wide and 1 high, (3, 1) lies
    // at (7, 1) and (3, 2) at (6, 2).
    float shift = tileType == TileType::Isometric ? 0.5f * static_cast<float>(y & 1) : 0;
    return {tileSize.x * (static_cast<float>(x) + shift), tileSize.y * static_cast<float>(y)};
}
