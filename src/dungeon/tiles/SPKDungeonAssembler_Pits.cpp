/*
 * Lays the tiles of pits, of the borders around them, and of the soft shadows on floors and in
 * pits. BuildPit is the entry for one cell: it lays shadows first, unless they are drawn last,
 * then the pit tile, then the borders. Cells influence one another through pitOverrideIndex: a
 * cell that starts a two by two square writes the tiles of its neighbours there, and they read it
 * when they are laid. The cell to the south-west must therefore be laid before the other three.
 */
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/TileSite.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "run/GameManager.h"

using MapLayer = GlobalDungeonData;
using PitBorderType = PrototypeRoomPitEntryPitBorderType;

// Takes the name by value because it is lowered in place, so "WaterSplash" and "splash_big" both
// match. The character passes as unsigned because std::tolower is undefined for negative values.
static bool IsSplash(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char character) { return std::tolower(character); });
    return name.find("splash") != std::string::npos;
}

static bool WallsArePits(const TileSite& site) { return site.dungeon->debugSettings.WALLS_ARE_PITS; }

void SPKDungeonAssembler::BuildPit(const TileSite& site) const {
    const DungeonMaterial& material = *site.material;
    bool isPit = site.cell->type == CellType::PIT, isFloor = site.cell->type == CellType::FLOOR;
    // One answer decides both grid and layer, so a raised border cannot end up on the layer of the
    // flat ones. Either grid may be null, in which case HandlePitBorderTilePlacement does nothing.
    bool isRaised = site.cell->GetPitBorderType(site.data) == PitBorderType::RAISED;
    const TileIndexGrid* borderGrid = isRaised ? material.pitBorderRaisedGrid : material.pitBorderFlatGrid;
    int borderLayer = isRaised ? MapLayer::actorCollisionLayerIndex : MapLayer::patternLayerIndex;
    auto placeBorders = [&] {
        HandlePitBorderTilePlacement(site, borderGrid, borderLayer);
        HandlePitBorderTilePlacement(site, material.additionalPitBorderFlatGrid, borderLayer);
    };

    if (isPit && !DrawsShadowsLast()) BuildPitShadowIndex(site);
    if (isFloor) {
        if (!DrawsShadowsLast()) BuildShadowIndex(site);
        placeBorders();
    }
    // With WALLS_ARE_PITS set, exit cells are laid as pits too, whatever their own type.
    // ChoosePitTile makes the matching exception for their neighbours.
    if (isPit || (site.cell->isExitCell && WallsArePits(site))) {
        // The flag belongs to the whole pit layer, so setting it again for later cells changes
        // nothing.
        site.map->data->Layers()[MapLayer::pitLayerIndex]->ForceNonAnimating = true;
        // A material without a pit grid borrows that of material 0. If both lack one, the cell
        // gets no pit tile but still gets its borders.
        HandlePitTilePlacement(site,
                               material.pitLayoutGrid ? material.pitLayoutGrid : site.MaterialAt(0)->pitLayoutGrid,
                               MapLayer::pitLayerIndex);
        placeBorders();
    }
}

// --- Pits ---

void SPKDungeonAssembler::HandlePitTilePlacement(const TileSite& site, const TileIndexGrid* pitGrid, int tileMapLayer) {
    if (!pitGrid) return;
    // A tile left here by PlacePitSquare wins over a fresh choice, otherwise the square would be
    // broken up. A negative index means that none was left.
    int tile = site.visual.pitOverrideIndex >= 0 ? site.visual.pitOverrideIndex : ChoosePitTile(site, *pitGrid);
    site.Place(tileMapLayer, tile);
    // The light ends in the second row, or in the first if there is no other, lest the pit looks like a low wall.
    const DungeonData* data = site.data;
    // In a column of pit cells from y = 5 to y = 8, the cell at 8 is first and the one at 7 is
    // second, so 7 gets the gradient. A pit cell at 8 with none above or below is the only one and
    // gets it itself.
    bool isFirst = !data->isPit(site.x, site.y + 1), isOnly = isFirst && !data->isPit(site.x, site.y - 1);
    bool isSecond = !isFirst && !(BCheck(data, site.x, site.y + 2) && data->isPit(site.x, site.y + 2));
    if (isSecond || isOnly)
        AssignColorGradientToTile(site.map, site.cell, MapLayer::pitLayerIndex, Color::White(), Color::Black());
}

// Describes the surroundings as open or closed sides and lets the grid pick a tile, then may
// replace that with the corner of a larger square. Three rows are examined to the north but one
// cell in the other directions.
int SPKDungeonAssembler::ChoosePitTile(const TileSite& site, const TileIndexGrid& pitGrid) {
    const DungeonData* data = site.data;
    int x = site.x, y = site.y;
    // A missing cell counts as no pit. Cells more than one step away must also pass BCheck.
    auto isPit = [&](int toX, int toY, bool isFar) {
        const CellData* cell = data->GetCellSafe(toX, toY);
        return cell && (!isFar || BCheck(data, toX, toY)) && cell->type == CellType::PIT;
    };
    bool north = isPit(x, y + 1, false), secondNorth = isPit(x, y + 2, true), thirdNorth = isPit(x, y + 3, true);
    bool east = isPit(x + 1, y, false), south = isPit(x, y - 1, false), west = isPit(x - 1, y, false);
    // Exit cells count as pit to the north and south here, but not to the east and west.
    if (WallsArePits(site)) {
        auto isExit = [&](int toY) {
            const CellData* cell = data->GetCellSafe(x, toY);
            return cell && cell->isExitCell;
        };
        north |= isExit(y + 1);
        secondNorth |= isExit(y + 2);
        thirdNorth |= isExit(y + 3);
        south |= isExit(y - 1);
    }
    // The grid wants to know where the pit ends, hence the negations. With pit one row north but
    // not two, the first two arguments are false and true.
    int tile = pitGrid.GetIndexGivenSides(!north, !secondNorth, !thirdNorth, !east, !south, !west);

    const PitSquarePlacementOptions& options = pitGrid.PitInternalSquareOptions;
    if (pitGrid.PitInternalSquareGrids.empty()) return tile;
    // The number is drawn before the fit is known, so a cell uses one draw here whatever its
    // neighbours are. Moving the draw behind the test would shift the numbers that later choices
    // receive.
    bool isWished = OrvikRandom::GenerationRandomValue() < options.PitSquareChance;
    // This cell would be the bottom left of the square. Two columns must be pit for four rows,
    // from y to y + 3, which leaves two pit rows above the square's own two. The options decide
    // whether the square may touch the left, bottom or right edge of the pit.
    bool fits = (options.CanBeFlushLeft || west) && (options.CanBeFlushBottom || south) && north && secondNorth &&
                thirdNorth && east && isPit(x + 1, y + 1, true) && isPit(x + 1, y + 2, true) &&
                isPit(x + 1, y + 3, true) && (options.CanBeFlushRight || isPit(x + 2, y, true));
    // PlacePitSquare writes into neighbouring cells, so it may run only once both conditions hold.
    return isWished && fits ? PlacePitSquare(site, pitGrid) : tile;
}

// Gives the tile of this cell; the other three find theirs when their turn comes.
int SPKDungeonAssembler::PlacePitSquare(const TileSite& site, const TileIndexGrid& pitGrid) {
    const auto& squares = pitGrid.PitInternalSquareGrids;
    // The list is not empty here, because ChoosePitTile returns earlier if it is.
    const TileIndexGrid& square = *squares[OrvikRandom::GenerationRandomRange(0, static_cast<int>(squares.size()))];
    auto set = [&](int x, int y, const TileIndexList& tiles) {
        // The cell can be used without a null check because the fit test in ChoosePitTile has
        // already found these three.
        site.data->GetCellSafe(x, y)->cellVisualData.pitOverrideIndex = tiles.GetIndexByWeight();
    };
    // This cell's tile is returned instead of stored, since its own override was read before the
    // choice began.
    int tile = square.bottomLeftIndices.GetIndexByWeight();
    set(site.x + 1, site.y, square.bottomRightIndices);
    set(site.x, site.y + 1, square.topLeftIndices);
    set(site.x + 1, site.y + 1, square.topRightIndices);
    return tile;
}

// Works in one of two ways. An internal border lies on the pit cells themselves. Otherwise the
// border lies on the cells around the pit, and a pit cell gets a tile only where the grid has one
// for its sides.
void SPKDungeonAssembler::HandlePitBorderTilePlacement(const TileSite& site, const TileIndexGrid* borderGrid,
                                                       int tileMapLayer) {
    if (!borderGrid) return;
    auto isPit = [](const CellData& cell) { return cell.type == CellType::PIT; };
    if (borderGrid->PitBorderIsInternal) {
        if (isPit(*site.cell))
            site.Place(tileMapLayer, borderGrid->GetIndexGivenEightSides(
                                         site.Sides([&](const CellData& cell) { return !isPit(cell); }, true)));
        return;
    }
    if (isPit(*site.cell)) {
        Sides pits = site.Sides(isPit);
        // Every second of the eight sides is passed on. The grid answers -1 if that combination
        // needs no tile.
        int tile = borderGrid->GetInternalIndexGivenSides(pits[0], pits[2], pits[4], pits[6]);
        if (tile != -1) site.Place(tileMapLayer, tile);
        return;
    }
    // Cells marked RequiresPitBordering are treated as pit here, so a border can also run along
    // cells of another type.
    Sides sides =
        site.Sides([&](const CellData& cell) { return isPit(cell) || cell.cellVisualData.RequiresPitBordering; });
    if (std::ranges::find(sides, true) == sides.end()) return;
    int tile = borderGrid->GetIndexGivenEightSides(sides);
    // An ordinary border goes on the layer the caller chose. One that overrides the floor replaces
    // the floor tile instead, ignores tileMapLayer, and needs a pit tile beneath it.
    if (!borderGrid->PitBorderOverridesFloorTile) return site.Place(tileMapLayer, tile);
    // The pit shows through its border.
    site.Place(MapLayer::floorLayerIndex, tile);
    const TileIndexGrid* pitGrid = site.material->pitLayoutGrid;
    if (!pitGrid) pitGrid = site.MaterialAt(0)->pitLayoutGrid;
    if (pitGrid) site.Place(MapLayer::pitLayerIndex, pitGrid->centerIndices.GetIndexByWeight());
}

// --- Shadows ---

void SPKDungeonAssembler::BuildShadowIndex(const TileSite& site) const {
    const DungeonData* data = site.data;
    int x = site.x, y = site.y;
    if (!BCheck(data, x, y, -2)) return;
    const AOTileIndices& tiles = t->aoTileIndices;
    auto isPlainWall = [data](int toX, int toY) {
        const CellData* cell = data->GetCellSafe(toX, toY);
        return cell && cell->type == CellType::WALL && cell->diagonalWallType == DiagonalWallType::NONE;
    };
    const PrototypeDungeonRoom* prototype =
        site.cell->parentRoom ? site.cell->parentRoom->area->prototypeRoom() : nullptr;
    // The room's flag takes the wall to the north and the two corner walls out of the reckoning.
    // Walls to the west and east still cast their shadows.
    bool hasFaceShadows = !prototype || !prototype->preventFacewallAO;
    const CellData* above = data->GetCellSafe(x, y + 1);
    bool west = isPlainWall(x - 1, y), east = isPlainWall(x + 1, y);
    // Unlike the other neighbours, a diagonal wall counts here as well, so the side and corner
    // shadows below are skipped for it too.
    bool north = hasFaceShadows && above && above->type == CellType::WALL;
    bool northeast = hasFaceShadows && isPlainWall(x + 1, y + 1),
         northwest = hasFaceShadows && isPlainWall(x - 1, y + 1);

    auto place = [&](const CellData* cell, int tile) { site.Place(cell, MapLayer::shadowLayerIndex, tile); };
    DiagonalWallType diagonal =
        above && above->type == CellType::WALL ? above->diagonalWallType : DiagonalWallType::NONE;
    // A diagonal wall needs two tiles, one on the wall's own cell and one on this floor cell. The
    // joint form is used where a plain wall adjoins on the side the diagonal is named for.
    if (diagonal == DiagonalWallType::NORTHEAST) {
        place(above, tiles.AOFloorDiagonalWallNortheast);
        place(site.cell, east ? tiles.AOFloorDiagonalWallNortheastLowerJoint : tiles.AOFloorDiagonalWallNortheastLower);
    } else if (diagonal == DiagonalWallType::NORTHWEST) {
        place(above, tiles.AOFloorDiagonalWallNorthwest);
        place(site.cell, west ? tiles.AOFloorDiagonalWallNorthwestLowerJoint : tiles.AOFloorDiagonalWallNorthwestLower);
    } else if (north && diagonal == DiagonalWallType::NONE) {
        place(site.cell, west && east ? tiles.AOFloorWallUpAndBoth
                         : west       ? tiles.AOFloorWallUpAndLeft
                         : east       ? tiles.AOFloorWallUpAndRight
                                      : tiles.AOFloorTileIndex);
    }
    // The tiles for a wall above already include the walls beside it. Going on would put a second
    // tile on the same layer.
    if (north) return;

    bool left = west && !data->isTopWall(x - 1, y + 1), right = east && !data->isTopWall(x + 1, y + 1);
    if (left || right)
        place(site.cell, left && right ? tiles.AOFloorWallBoth : left ? tiles.AOFloorWallLeft : tiles.AOFloorWallRight);
    // No corner shadow is drawn across the boundary between a secret room and its surroundings, as
    // it would hint at the room.
    if (above && above->isSecretRoomCell != site.cell->isSecretRoomCell) return;
    // With no wall above, a wall at a corner casts a slice. Walls to the northwest and east, with
    // none to the west, give AOFloorPizzaSliceLeftWallRight. It is placed after the plain side
    // shadow because both use the same layer.
    int slice = northwest && !west && !east && !northeast   ? tiles.AOFloorPizzaSliceLeft
                : northeast && !west && !east && !northwest ? tiles.AOFloorPizzaSliceRight
                : northwest && northeast && !west && !east  ? tiles.AOFloorPizzaSliceBoth
                : east && northwest && !west                ? tiles.AOFloorPizzaSliceLeftWallRight
                : west && northeast && !east                ? tiles.AOFloorPizzaSliceRightWallLeft
                                                            : -1;
    if (slice != -1) place(site.cell, slice);
}

// Does for pit cells what BuildShadowIndex does for floors, but puts the shadows on the floor
// layer of the pit cell. A stamped path suppresses them.
void SPKDungeonAssembler::BuildPitShadowIndex(const TileSite& site) const {
    const DungeonData* data = site.data;
    int x = site.x, y = site.y;
    if (!site.material->doPitAO || site.visual.hasStampedPath || !BCheck(data, x, y, -2)) return;
    const AOTileIndices& tiles = t->aoTileIndices;

    // The wall of a deeper pit is two rows high.
    auto isPit = [data](int toX, int toY) { return data->isPit(toX, toY); };
    bool isShallow = site.material->pitsAreOneDeep;
    // For pit rows 5 to 8, the edge is row 8 in a shallow pit and row 7 in a deeper one.
    auto isEdge = [&](int toX) { return isShallow ? !isPit(toX, y + 1) : isPit(toX, y + 1) && !isPit(toX, y + 2); };
    // In a deeper pit the sides are judged one row up, so its top row has neither a left nor a
    // right side.
    bool left = isShallow ? !isPit(x - 1, y) : isPit(x, y + 1) && !isPit(x - 1, y + 1);
    bool right = isShallow ? !isPit(x + 1, y) : isPit(x, y + 1) && !isPit(x + 1, y + 1);
    bool top = isEdge(x), topLeft = isEdge(x - 1), topRight = isEdge(x + 1);

    if (top) {
        // A pit whose effect has "splash" in its name takes the tiles used on floors, other pits
        // those used at the foot of walls. Without an effect it counts as other.
        bool isWater = site.material->pitfallVFXPrefab && IsSplash(site.material->pitfallVFXPrefab->Name());
        auto choose = [&](int water, int other) { return isWater ? water : other; };
        site.Place(MapLayer::floorLayerIndex,
                   left && right ? choose(tiles.AOFloorWallUpAndBoth, tiles.AOBottomWallTileBothIndex)
                   : left        ? choose(tiles.AOFloorWallUpAndLeft, tiles.AOBottomWallTileLeftIndex)
                   : right       ? choose(tiles.AOFloorWallUpAndRight, tiles.AOBottomWallTileRightIndex)
                                 : choose(tiles.AOFloorTileIndex, tiles.AOBottomWallBaseTileIndex));
        return;
    }
    IntVector2 place = site.cell->positionInTilemap;
    bool showsLeft = left && !data->isTopWall(place.x - 1, place.y + 1);
    bool showsRight = right && !data->isTopWall(place.x + 1, place.y + 1);
    int tile = showsLeft && showsRight ? tiles.AOFloorWallBoth
               : showsLeft             ? tiles.AOFloorWallLeft
               : showsRight            ? tiles.AOFloorWallRight
                                       : -1;
    // The same cases as in BuildShadowIndex, with pit edges in place of walls.
    int slice = topLeft && !right && !left && !topRight   ? tiles.AOFloorPizzaSliceLeft
                : topRight && !left && !right && !topLeft ? tiles.AOFloorPizzaSliceRight
                : topLeft && topRight && !right && !left  ? tiles.AOFloorPizzaSliceBoth
                : right && topLeft && !left               ? tiles.AOFloorPizzaSliceLeftWallRight
                : left && topRight && !right              ? tiles.AOFloorPizzaSliceRightWallLeft
                                                          : -1;
    // The slice comes second so that it wins on the shared layer. With right and topLeft set but
    // not left, AOFloorWallRight may be laid first and then gives way to the tile that combines
    // both.
    if (tile != -1) site.Place(MapLayer::floorLayerIndex, tile);
    if (slice != -1) site.Place(MapLayer::floorLayerIndex, slice);
}
