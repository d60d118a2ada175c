/*
 * Picks the tiles that show walls from above: the borders of ceilings, the ceiling behind them,
 * and treetops instead on floors with the Grass trait. FindCeilingBorders turns a cell's
 * surroundings into eight side flags, AddMaterialBorders may add more, and a tile grid maps them
 * to a tile. Steps that cover several cells at once mark them in cellVisualData, and
 * BuildBorderIndex and the occlusion steps skip marked cells. The result therefore depends on the
 * order in which cells are built, and borders have to come before occlusion.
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
#include "engine/math/Mathf.h"
#include "run/RunFloor.h"

using MapLayer = GlobalDungeonData;

namespace {
// With which ceilings cover the rooms behind them.
constexpr Color kCover = Color(1, 1, 1, 0);

bool IsWallOrTop(const DungeonData* data, int x, int y) { return data->isWall(x, y) || data->isTopWall(x, y); }
// What is drawn as a ceiling.
bool IsCeiling(const DungeonData* data, int x, int y) { return IsWallOrTop(data, x, y) && !data->isAnyFaceWall(x, y); }
bool IgnoresBorders(const DungeonData* data, int x, int y) {
    const CellData* cell = data->GetCellSafe(x, y);
    return cell && cell->cellVisualData.shouldIgnoreBorders;
}
bool IsDiagonal(const DungeonData* data, int x, int y) {
    const CellData* cell = data->GetCellSafe(x, y);
    return cell && cell->diagonalWallType != DiagonalWallType::NONE && IsWallOrTop(data, x, y);
}
}  // namespace

// --- Borders ---

SPKDungeonAssembler::Sides SPKDungeonAssembler::FindCeilingBorders(const DungeonData* data, int x, int y) {
    // The flags run clockwise from north: 0 is north, 2 east, 4 south, 6 west, with the corners
    // between them, and callers index them that way. The cell itself isn't tested, so a floor cell
    // with floor to its east gets an eastern border too, unless that neighbour ignores borders.
    bool isTop = data->isTopWall(x, y);
    bool hasFaceBelow = y >= 4 && data->isFaceWallHigher(x, y - 1);
    auto side = [&](int toX) { return !IsCeiling(data, toX, y) && !IgnoresBorders(data, toX, y); };
    // Inner corners. Two diagonal walls make none between them.
    auto upper = [&](int toX) {
        // The edge north of a neighbouring top wall has to turn here. With (5, 5) plain wall, (6,
        // 5) a top wall and (5, 6) wall, upper(6) sets northeast. If this cell is a top wall
        // itself, the north flag covers it.
        return !(IsDiagonal(data, x, y + 1) && IsDiagonal(data, toX, y)) && data->isTopWall(toX, y) && !isTop &&
               IsWallOrTop(data, x, y + 1) && !IgnoresBorders(data, toX, y + 1);
    };
    auto lower = [&](int toX) {
        // The same at the bottom: the neighbour stands on a face wall and this cell doesn't.
        return !(IsDiagonal(data, toX, y) && IsDiagonal(data, x, y - 1)) && y >= 4 &&
               data->isFaceWallHigher(toX, y - 1) && !data->isFaceWallHigher(x, y - 1) &&
               !IgnoresBorders(data, toX, y - 1);
    };
    return {isTop && !IgnoresBorders(data, x, y + 1),        upper(x + 1), side(x + 1), lower(x + 1),
            hasFaceBelow && !IgnoresBorders(data, x, y - 1), lower(x - 1), side(x - 1), upper(x - 1)};
}

// Sees walls only; borders that AddMaterialBorders would add don't count.
bool SPKDungeonAssembler::IsBorderCell(const DungeonData* data, int ix, int iy) {
    Sides sides = FindCeilingBorders(data, ix, iy);
    return std::ranges::find(sides, true) != sides.end();
}

// Leaves the corners out, so a cell with nothing but inner corners can still go under a treetop.
bool SPKDungeonAssembler::IsCardinalBorder(const DungeonData* data, int ix, int iy) {
    Sides sides = FindCeilingBorders(data, ix, iy);
    return sides[0] || sides[2] || sides[4] || sides[6];
}

SPKDungeonAssembler::CeilingGrid SPKDungeonAssembler::GetTypeBorderGridForBorderIndex(const TileSite& site,
                                                                                      const CellData* current) const {
    const CellVisualData& visual = current->cellVisualData;
    const RoomHandler* nearest = current->nearestRoom;
    int visualType = visual.roomVisualTypeIndex;
    if (m_floor->Has(FloorTrait::Offices) && nearest) visualType = nearest->RoomVisualSubtype;
    // Near its room a cell takes the room's type. Feature cells keep what they had, and transition
    // cells follow their own index.
    if (m_floor->Has(FloorTrait::Facades) && nearest && current->distanceFromNearestRoom < 4) {
        if (visual.IsFacewallForInteriorTransition)
            visualType = visual.InteriorTransitionIndex;
        else if (!visual.IsFeatureCell)
            visualType = nearest->RoomVisualSubtype;
    }
    // A material without a grid falls back to material 0 and reports type 0 too, so that
    // comparisons between neighbours treat it as such. The grid may still be null, and callers
    // must test it before drawing.
    if (const TileIndexGrid* grid = site.MaterialAt(visualType)->roomCeilingBorderGrid) return {grid, visualType};
    return {site.MaterialAt(0)->roomCeilingBorderGrid, 0};
}

// In the west, the ceilings of two materials part where they meet.
void SPKDungeonAssembler::AddMaterialBorders(const TileSite& site, const CeilingGrid& own, Sides& sides) const {
    if (!m_floor->Has(FloorTrait::Facades)) return;
    // The test is symmetric, so both cells along a seam get a border. One of them must have type
    // 0: types 2 and 3 run together even if their grids differ.
    Sides others = site.Sides([&](const CellData& cell) {
        CeilingGrid other = GetTypeBorderGridForBorderIndex(site, &cell);
        return other.grid != own.grid && (other.visualType == 0 || own.visualType == 0);
    });
    for (int i = 0; i < 8; ++i) sides[i] |= others[i];
}

void SPKDungeonAssembler::BuildOcclusionPartitionIndex(const TileSite& site) const {
    if (site.visual.ceilingHasBeenProcessed || site.visual.occlusionHasBeenProcessed) return;
    CeilingGrid own = GetTypeBorderGridForBorderIndex(site, site.cell);
    if (!own.grid) return;
    int tile = own.grid->GetIndexGivenEightSides(site.Sides([&](const CellData& cell) {
        int other = GetTypeBorderGridForBorderIndex(site, &cell).visualType;
        return other != own.visualType && (!m_floor->Has(FloorTrait::Facades) || own.visualType == 0 || other == 0);
    }));
    // Without a tile for these sides the cell gets a centre tile, so that no gap is left.
    site.Place(MapLayer::occlusionPartitionIndex, tile != -1 ? tile : own.grid->centerIndices.GetIndexByWeight());
}

void SPKDungeonAssembler::BuildBorderIndicesForCell(const TileSite& site) const {
    const RoomHandler* nearest = site.cell->nearestRoom;
    const PrototypeDungeonRoom* prototype = nearest ? nearest->area->prototypeRoom() : nullptr;
    if (!t->placeBorders || (prototype && prototype->preventBorders) || !BCheck(site.data, site.x, site.y, -2)) return;
    if (IsCeiling(site.data, site.x, site.y))
        BuildBorderIndex(site);
    else if (!site.data->isTopWall(site.x, site.y))
        BuildOuterBorderIndex(site);
}

void SPKDungeonAssembler::BuildOuterBorderIndex(const TileSite& site) {
    const TileIndexGrid* grid = site.material->outerCeilingBorderGrid;
    if (!grid) return;
    // Here a flag means that the neighbour is ceiling, the reverse of BuildBorderIndex, because
    // this cell lies outside.
    int tile = grid->GetIndexGivenEightSides(
        site.Sides([&](const CellData& cell) { return IsCeiling(site.data, cell.position.x, cell.position.y); }));
    if (tile != -1 && !site.visual.shouldIgnoreWallDrawing) site.Place(MapLayer::borderLayerIndex, tile);
}

// --- Ceilings ---

void SPKDungeonAssembler::BuildBorderIndex(const TileSite& site) const {
    if (site.visual.ceilingHasBeenProcessed) return;
    CeilingGrid own = GetTypeBorderGridForBorderIndex(site, site.cell);
    if (!own.grid) return;
    Sides sides = FindCeilingBorders(site.data, site.x, site.y);
    AddMaterialBorders(site, own, sides);
    int tile = ChooseBorderTile(site, *own.grid, sides);
    // Treetops return -1 as well, after placing their own tiles. PlaceCeiling mustn't run for
    // them, since it would recolour their border layer.
    if (tile == -1) return;
    if (!site.visual.shouldIgnoreWallDrawing) site.Place(MapLayer::borderLayerIndex, tile);
    PlaceCeiling(site, *own.grid, sides);
}

int SPKDungeonAssembler::ChooseBorderTile(const TileSite& site, const TileIndexGrid& grid, const Sides& sides) const {
    auto [north, northeast, east, southeast, south, southwest, west, northwest] = sides;
    switch (site.cell->diagonalWallType) {
        // The two northern diagonals have a tile only if both listed sides are borders; otherwise
        // -1 leaves the cell without border and ceiling. The southern ones fall back to the
        // ordinary tile.
        case DiagonalWallType::NORTHEAST: return south && west ? grid.diagonalBorderNE.GetIndexByWeight() : -1;
        case DiagonalWallType::NORTHWEST: return south && east ? grid.diagonalBorderNW.GetIndexByWeight() : -1;
        case DiagonalWallType::SOUTHEAST:
            return north && west ? grid.diagonalBorderSE.GetIndexByWeight() : grid.GetIndexGivenEightSides(sides);
        case DiagonalWallType::SOUTHWEST:
            return north && east ? grid.diagonalBorderSW.GetIndexByWeight() : grid.GetIndexGivenEightSides(sides);
        case DiagonalWallType::NONE: break;
    }
    if (std::ranges::find(sides, true) == sides.end()) return ChooseCeilingTile(site, grid);
    if (!grid.UsesRatChunkBorders) return grid.GetIndexGivenEightSides(sides);

    const CellData* below = site.data->GetCellSafe(site.x, site.y - 1);
    bool isTwoSouthEmpty = site.y >= 4 && below && !below->HasFloorNeighbor(site.data, false, true);
    bool isMirrored = site.cell->nearestRoom && site.cell->nearestRoom->area->PrototypeLostWoodsRoom;
    TileIndexGridRatChunkResult result;
    int tile = isMirrored ? grid.GetRatChunkIndexGivenSidesStatic(sides, isTwoSouthEmpty, result)
                          : grid.GetRatChunkIndexGivenSides(sides, isTwoSouthEmpty, result);
    // So choosing a tile can change the neighbouring cells too.
    if (result == TileIndexGridRatChunkResult::CORNER) HandleRatChunkOverhangs(site);
    return tile;
}

// Far from all edges.
int SPKDungeonAssembler::ChooseCeilingTile(const TileSite& site, const TileIndexGrid& grid) const {
    if (m_floor->Has(FloorTrait::Grass)) {
        BuildBorderLayerCenterJungle(site);
        return -1;
    }
    int tile = GetCeilingCenterIndex(site.cell, grid);
    const std::vector<int>& others = t->globalSecondBorderTiles;
    // The roll comes last, so cells that can't take a second tile don't use up a random number.
    if (!grid.CeilingBorderUsesDistancedCenters && !others.empty() && site.cell->distanceFromNearestRoom < 3 &&
        OrvikRandom::GenerationRandomValue() > 0.5f)
        return others[OrvikRandom::GenerationRandomRange(0, static_cast<int>(others.size()))];
    return tile;
}

int SPKDungeonAssembler::GetCeilingCenterIndex(const CellData* current, const TileIndexGrid& gridToUse) {
    const std::vector<int>& centers = gridToUse.centerIndices.indices;
    // An empty list has to leave here, as size() - 1 would wrap round.
    if (!gridToUse.CeilingBorderUsesDistancedCenters || centers.empty())
        return gridToUse.centerIndices.GetIndexByWeight();
    float last = static_cast<float>(centers.size() - 1);
    // With four tiles, a distance of 2.7 gives 2 - 1 = 1, the second tile. 0.5 is raised to the
    // first, and 9 is held at the fourth.
    return centers[static_cast<size_t>(std::clamp(std::floor(current->distanceFromNearestRoom) - 1, 0.0f, last))];
}

// The part of a border tile that isn't border shows the ceiling layer.
void SPKDungeonAssembler::PlaceCeiling(const TileSite& site, const TileIndexGrid& grid, const Sides& sides) {
    auto place = [&](const CellData* cell, int tile) {
        if (!cell || tile == -1) return;
        site.Place(cell, MapLayer::ceilingLayerIndex, tile);
        AssignColorOverrideToTile(site.map, cell, MapLayer::ceilingLayerIndex, kCover);
    };
    DiagonalWallType diagonal = site.cell->diagonalWallType;
    bool isStraight = diagonal == DiagonalWallType::NONE;
    if (sides[0]) {
        if (diagonal == DiagonalWallType::SOUTHWEST) place(site.cell, grid.diagonalCeilingSW.GetIndexByWeight());
        if (diagonal == DiagonalWallType::SOUTHEAST) place(site.cell, grid.diagonalCeilingSE.GetIndexByWeight());
        // A diagonal cell keeps its own ceiling tile, so the full one goes to the cell below. A
        // straight wall takes the full tile itself.
        place(isStraight ? site.cell : site.data->GetCellSafe(site.x, site.y - 1),
              GetCeilingCenterIndex(site.cell, grid));
        AssignColorOverrideToTile(site.map, site.cell, MapLayer::borderLayerIndex, kCover);
        // Going on would turn the border black wherever the cell above isn't a top wall.
        return;
    }
    if (sides[4]) {
        if (diagonal == DiagonalWallType::NORTHWEST) place(site.cell, grid.diagonalCeilingNW.GetIndexByWeight());
        if (diagonal == DiagonalWallType::NORTHEAST) place(site.cell, grid.diagonalCeilingNE.GetIndexByWeight());
        if (isStraight) place(site.cell, GetCeilingCenterIndex(site.cell, grid));
    } else if (std::ranges::find(sides, true) != sides.end()) {
        place(site.cell, GetCeilingCenterIndex(site.cell, grid));
    }
    bool isBelowTop = site.data->isTopWall(site.x, site.y + 1);
    AssignColorOverrideToTile(site.map, site.cell, MapLayer::borderLayerIndex, isBelowTop ? kCover : Color::Black());
}

// --- Ceilings that look gnawed off ---

void SPKDungeonAssembler::HandleRatChunkOverhangs(const TileSite& site) {
    int x = site.x, y = site.y;
    const DungeonData* data = site.data;
    bool north = IsBorderCell(data, x, y + 1), east = IsBorderCell(data, x + 1, y);
    bool south = IsBorderCell(data, x, y - 1), west = IsBorderCell(data, x - 1, y);
    // Two neighbours that meet at a corner must be border cells. North and south alone aren't
    // enough.
    if (!(north && west) && !(east && (north || south)) && !(south && west)) return;
    auto place = [&](int toX, int toY, int tile, bool isDone) {
        CellData* cell = data->GetCellSafe(toX, toY);
        if (!cell) return;
        site.Place(cell, MapLayer::borderLayerIndex, tile);
        // North and east are marked, so BuildBorderIndex won't draw over them later. South and
        // west aren't, so they may be redrawn if their turn comes after this cell's. An older mark
        // is kept either way.
        cell->cellVisualData.ceilingHasBeenProcessed |= isDone;
    };
    if (!north) place(x, y + 1, 312, true);
    if (!east) place(x + 1, y, 315, true);
    if (!south) place(x, y - 1, 313, false);
    if (!west) place(x - 1, y, 314, false);
}

// --- Treetops instead of ceilings ---

// Places the largest block of leaves that fits, with this cell at its lower left.
static void PlaceCanopy(const TileSite& site, std::initializer_list<int> layers, bool CellVisualData::* isDone,
                        const std::function<bool(const CellData*)>& isFree) {
    // Indexed [j][i], so the first row is the bottom one: offset (1, 2) in a large block takes
    // kLarge[2][1], which is 309.
    static constexpr int kLarge[3][3] = {{352, 353, 354}, {330, 331, 332}, {308, 309, 310}};
    static constexpr int kMedium[2][2] = {{418, 419}, {396, 397}};
    constexpr int kSmall = 374;

    auto cellAt = [&](int i, int j) { return site.data->GetCellSafe(site.x + i, site.y + j); };
    if (!isFree(site.cell)) return;
    float hash = site.cell->UniqueHash();
    bool canBeMedium = hash >= 0.05f && site.data->CheckInBounds({site.x, site.y}, 3), canBeLarge = canBeMedium;
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            if (isFree(cellAt(i, j))) continue;
            canBeLarge = false;
            canBeMedium &= i > 1 && j > 1;
        }
    }
    // A hash under 0.05 has already ruled out both blocks and gives a single tile. From 0.75 on, a
    // medium block is the most a cell gets, even where a large one has room.
    int size = canBeLarge && hash < 0.75f ? 3 : canBeMedium ? 2 : 1;
    for (int i = 0; i < size; ++i) {
        for (int j = 0; j < size; ++j) {
            // Needs no null test: isFree refuses null and has accepted each cell of the chosen
            // size.
            CellData* cell = cellAt(i, j);
            for (int layer : layers)
                site.Place(cell, layer, size == 3 ? kLarge[j][i] : size == 2 ? kMedium[j][i] : kSmall);
            cell->cellVisualData.*isDone = true;
        }
    }
}

void SPKDungeonAssembler::BuildBorderLayerCenterJungle(const TileSite& site) {
    // Fills the occlusion layer too, since the mark makes BuildOcclusionPartitionIndex skip these
    // cells.
    PlaceCanopy(site, {MapLayer::borderLayerIndex, MapLayer::occlusionPartitionIndex},
                &CellVisualData::ceilingHasBeenProcessed, [data = site.data](const CellData* cell) {
                    if (!cell || cell->cellVisualData.ceilingHasBeenProcessed || cell->type != CellType::WALL)
                        return false;
                    int x = cell->position.x, y = cell->position.y;
                    return !IsCardinalBorder(data, x, y) && !(data->isFaceWallLower(x, y) && y > 1) &&
                           !data->isTopDiagonalWall(x, y);
                });
}

void SPKDungeonAssembler::BuildOcclusionLayerCenterJungle(const TileSite& site) {
    PlaceCanopy(site, {MapLayer::occlusionPartitionIndex}, &CellVisualData::occlusionHasBeenProcessed,
                [data = site.data](const CellData* cell) {
                    if (!cell || !BCheck(data, cell->position.x, cell->position.y, 1) ||
                        cell->cellVisualData.ceilingHasBeenProcessed || cell->cellVisualData.occlusionHasBeenProcessed)
                        return false;
                    int x = cell->position.x, y = cell->position.y;
                    // Open cells and the rims of walls take leaves here. Inner walls don't, unless
                    // they show a face, because BuildBorderLayerCenterJungle covers them.
                    if (cell->type != CellType::WALL || IsCardinalBorder(data, x, y)) return true;
                    return y >= 3 && data->isAnyFaceWall(x, y);
                });
}
