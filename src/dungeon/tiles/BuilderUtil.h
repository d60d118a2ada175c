#pragma once
#include "engine/math/Vector.h"

class spkTileMapData;
enum class spkTileFlags : int;

// For the values of tile maps, which hold a tile's id and its flags.
namespace BuilderUtil {
constexpr int kTileMask = 0x00FFFFFF;

// -1 for an empty cell.
constexpr int GetTileFromRawTile(int rawTile) { return rawTile == -1 ? -1 : rawTile & kTileMask; }
constexpr bool IsRawTileFlagSet(int rawTile, spkTileFlags flag) {
    return rawTile != -1 && (rawTile & static_cast<int>(flag)) != 0;
}
// Turns and mirrors a place within a tile as the tile lies.
Vector3 ApplySpriteVertexTileFlags(const spkTileMapData& map, Vector3 vertex, int rawTile);
}  // namespace BuilderUtil
