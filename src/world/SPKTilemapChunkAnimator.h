#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class Mesh;
class TilemapAnimatorTileManager;
class spkTileMap;

// Animates the tiles of a chunk of the floor.
class SPKTilemapChunkAnimator : public Component {
public:
    using Tiles = std::vector<Ref<TilemapAnimatorTileManager>>;

    // Of all chunks, by their cells.
    static inline Dictionary<IntVector2, Tiles> PositionToAnimatorMap;

    void Initialize(const Tiles& tiles, Mesh* refMesh, spkTileMap* refTilemap);
};
