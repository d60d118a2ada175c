/*
 * Lists the fields of tile infos, layers and the map data that holds them, and defines the two
 * lookups, which pass control to NotBuiltYet.
 */
#include "render/spkTileMapData.h"

RECORD(TileInfo, stringVal, intVal, floatVal, enablePrefabOffset);
CLASS(LayerInfo, Object, name, hash, useColor, generateCollider, z, engineLayer, renderQueueOffset, sortingLayerName,
      sortingOrder, ForceNonAnimating, overrideChunkable, overrideChunkXOffset, overrideChunkYOffset,
      skipMeshGeneration);
CLASS(spkTileMapData, Asset, tileSize, tileOrigin, tileType, sortMethod, layersFixedZ, useSortingLayers, tilePrefabs,
      tileInfo, tileMapLayers);

const std::vector<Ref<LayerInfo>>& spkTileMapData::Layers() {
    // The result is a reference, so the full vector type is spelled out for Empty instead of
    // converting a temporary that would die on return.
    return NotBuiltYet::Empty<std::vector<Ref<LayerInfo>>>();
}
const TileInfo* spkTileMapData::GetTileInfoForSprite(int tileId) const { return NotBuiltYet(); }
