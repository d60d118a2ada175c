#pragma once
#include "engine/Core.h"

class DungeonData;
class LayerInfo;
class spkTileMapData;
enum class spkTileFlags : int;
struct IntVector2;
struct spkSpriteDefinition;

// The depth that tiles of a floor have, so that walls stand up among the sprites, which lie the deeper the further up
// they are.
struct TileDepth {
    float right = 0, up = 1;  // what a corner adds
    float offset = 0;

    TileDepth() = default;
    // Shadows lie on other tiles unless they are animated.
    TileDepth(const DungeonData& floor, IntVector2 cell, const LayerInfo& layer, bool isAnimated = false);
};

// The rectangle of a tile's sprite, turned and mirrored as the tile lies.
struct TileQuad {
    std::array<Vector3, 4> corners;  // relative to the tile, as those of the sprite
    std::array<int, 6> triangles;

    TileQuad(const spkTileMapData& map, const spkSpriteDefinition& sprite, int rawTile);
    // The corner's place in a mesh in which the tile is at that position.
    Vector3 Place(int corner, Vector3 tilePosition, const TileDepth& depth) const {
        const Vector3& at = corners[corner];
        return {tilePosition.x + at.x, tilePosition.y + at.y,
                at.z + tilePosition.y + depth.up * at.y + depth.right * at.x + depth.offset};
    }
};
