#pragma once

// For the values of tile maps, which hold a tile's id and its flags.
namespace BuilderUtil {
constexpr int kTileMask = 0x00FFFFFF;

// -1 for an empty cell.
constexpr int GetTileFromRawTile(int rawTile) { return rawTile == -1 ? -1 : rawTile & kTileMask; }
constexpr bool IsRawTileFlagSet(int rawTile, int flag) { return rawTile != -1 && (rawTile & flag) != 0; }
}  // namespace BuilderUtil
