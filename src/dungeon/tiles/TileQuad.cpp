/*
 * Works out how deep a tile lies and how its sprite's rectangle is turned, as input for a mesh.
 * The depth is a slope along each axis plus an offset, chosen from the cell's surroundings and the
 * layer; the corners and triangles come from the sprite and the raw tile's flags. Placing a corner
 * combines the two.
 */
#include "dungeon/tiles/TileQuad.h"

#include "dungeon/Dungeon.h"
#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/Layer.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "render/spkSpriteDefinition.h"
#include "run/GameManager.h"

namespace {
// The wall of a pit hangs down from the floor above it.
TileDepth PitDepth(const DungeonData& floor, IntVector2 cell) {
    IntVector2 above = cell + IntVector2(0, 1), next = cell + IntVector2(0, 2);
    bool isPitAbove = floor.isPit(above.x, above.y);
    TileDepth depth;
    depth.offset = 1;
    // Two pit cells above, or a place outside the floor, leave the tile lying flat with an offset
    // of 1. This also has to precede the lookup of the cell above.
    if (!floor.CheckInBounds(next) || (isPitAbove && floor.isPit(next.x, next.y))) return depth;
    const CellData* cellAbove = floor[above];
    bool isExitPit =
        cellAbove && cellAbove->isExitCell && GameManager::Instance()->Dungeon()->debugSettings.WALLS_ARE_PITS;
    // At height 10, a corner 1 unit up the tile gets depth 11 when lying and 9 when standing,
    // before the offset.
    depth.up = -1;
    depth.offset = isPitAbove || isExitPit ? 2 : 0;
    return depth;
}

TileDepth FaceWallDepth(const DungeonData& floor, IntVector2 cell) {
    TileDepth depth;
    depth.up = -1;
    depth.offset = floor.isFaceWallHigher(cell.x, cell.y) ? -1 : 1;
    DiagonalWallType diagonal = floor[cell]->diagonalWallType;
    if (diagonal == DiagonalWallType::NORTHWEST) depth.right = 2;
    // Across a tile 1 unit wide, northwest adds 0 to 2 and northeast 2 to 0; the extra offset
    // keeps the latter from going below 0.
    if (diagonal == DiagonalWallType::NORTHEAST) depth.right = -2, depth.offset += 2;
    return depth;
}
}  // namespace

TileDepth::TileDepth(const DungeonData& floor, IntVector2 cell, const LayerInfo& layer, bool isAnimated) {
    bool isInside = floor.CheckInBounds(cell, 1);
    // The first match wins, so a face wall ignores its layer. Tiles that match nothing keep the
    // defaults and lie flat.
    if (isInside && floor.isAnyFaceWall(cell.x, cell.y))
        *this = FaceWallDepth(floor, cell);
    else if (isInside && layer.name == "Collision Layer" && floor.isTopDiagonalWall(cell.x, cell.y))
        offset = -3;
    else if (layer.name == "AOandShadows" && !isAnimated)
        offset = isInside && floor.isPit(cell.x, cell.y) ? 2.5f : 1;
    else if (layer.name == "Pit Layer")
        *this = PitDepth(floor, cell);
}

TileQuad::TileQuad(const spkTileMapData& map, const spkSpriteDefinition& sprite, int rawTile)
    : corners(sprite.ConstructExpensivePositions()), triangles(spkSpriteDefinition::indices) {
    using namespace BuilderUtil;
    for (Vector3& corner : corners) corner = ApplySpriteVertexTileFlags(map, corner, rawTile);
    // One mirroring turns the winding round, so the indices are reversed to keep the triangles
    // facing the same way. Two mirrorings amount to a half turn and need no change.
    if (IsRawTileFlagSet(rawTile, spkTileFlags::FlipX) != IsRawTileFlagSet(rawTile, spkTileFlags::FlipY))
        std::ranges::reverse(triangles);
}
