/*
 * Applies a raw tile's flags to a vertex, about the tile's centre.
 */
#include "dungeon/tiles/BuilderUtil.h"

#include "dungeon/tiles/Layer.h"
#include "dungeon/tiles/spkTileMapData.h"

Vector3 BuilderUtil::ApplySpriteVertexTileFlags(const spkTileMapData& map, Vector3 vertex, int rawTile) {
    Vector3 center = map.tileOrigin + map.tileSize * 0.5f;
    Vector2 d = vertex - center;
    // The turn must precede the flips: (1, 0) turns to (0, -1), which FlipY makes (0, 1).
    if (IsRawTileFlagSet(rawTile, spkTileFlags::Rot90)) d = {d.y, -d.x};
    if (IsRawTileFlagSet(rawTile, spkTileFlags::FlipX)) d.x = -d.x;
    if (IsRawTileFlagSet(rawTile, spkTileFlags::FlipY)) d.y = -d.y;
    return {center.x + d.x, center.y + d.y, vertex.z};
}
