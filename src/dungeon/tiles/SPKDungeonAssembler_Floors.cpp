/*
 * Lays the ground of a cell: the floor, patterns and decals on it, and edges along walls and
 * features. Rails and the copying of cells between alike rooms are separate steps. BuildGround
 * fixes the order, which matters because door feet, decals and both kinds of edges share the decal
 * layer. Tiles are mostly chosen by turning the neighbours into side flags and asking a tile grid.
 * A floor square covers several cells and leaves its pieces in inheritedOverrideIndex, where later
 * steps and later cells find them.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/TileSite.h"
#include "dungeon/tiles/spkTileMap.h"
#include "render/TilesetIndexMetadata.h"
#include "run/RunFloor.h"

using FloorType = CellVisualDataCellFloorType;
using MapLayer = GlobalDungeonData;

void SPKDungeonAssembler::BuildGround(const TileSite& site) {
    // The lower part of a face wall is treated like floor, so it gets a floor tile and edges too.
    if (site.cell->type == CellType::FLOOR || site.data->isFaceWallLower(site.x, site.y)) {
        BuildFloorIndex(site);
        BuildDecoIndices(site);
        BuildFloorEdgeBorderTiles(site);
    } else {
        BuildDecoIndices(site);
    }
    BuildFeatureEdgeBorderTiles(site);
}

// --- The floor itself ---

void SPKDungeonAssembler::BuildFloorIndex(const TileSite& site) {
    RestartDraws();
    const CellVisualData& visual = site.visual;
    if (visual.inheritedOverrideIndex != -1)
        site.Place(visual.inheritedOverrideIndexIsFloor ? MapLayer::floorLayerIndex : MapLayer::patternLayerIndex,
                   visual.inheritedOverrideIndex);
    // An override for the pattern layer leaves the floor still to be chosen, so both conditions
    // are needed.
    bool isFloorSet = visual.inheritedOverrideIndex != -1 && visual.inheritedOverrideIndexIsFloor;
    // True from BuildFloorSquare means that it has already placed this cell's tile, along with
    // those of its neighbours.
    if (!isFloorSet && !BuildFloorSquare(site)) {
        const DungeonMaterial& material = *site.material;
        const TileIndexGrid* grid = nullptr;
        std::array<bool, 8> sides{};
        if (visual.floorType == FloorType::Ice && material.supportsIceSquares) {
            grid = DungeonMaterial::GetRandomGridFromArray(material.iceGrids);
            sides = site.Sides([](const CellData& cell) { return cell.cellVisualData.floorType != FloorType::Ice; });
        } else if (site.cell->doesDamage && material.supportsLavaOrLavalikeSquares) {
            grid = DungeonMaterial::GetRandomGridFromArray(material.lavaGrids);
            sides = site.Sides([](const CellData& cell) { return !cell.doesDamage; });
        }
        // The grid can be null even for ice or lava, and the cell then gets plain floor.
        if (grid) {
            int tile = grid->GetIndexGivenEightSides(sides);
            site.Place(MapLayer::floorLayerIndex, tile);
            site.Place(MapLayer::patternLayerIndex, tile);
        } else {
            int plainTile =
                GetIndexFromTupleArray(site.cell, TilesFor(TilesetFlagType::FLOOR_TILE), visual.roomVisualTypeIndex);
            site.Place(MapLayer::floorLayerIndex, ChooseFloorTile(site, plainTile));
        }
    }
    BuildDoorFeet(site);
}

// Two or three cells wide, in the middle of plain floor. The cells that come later find their piece.
bool SPKDungeonAssembler::BuildFloorSquare(const TileSite& site) const {
    const TileIndexGrid* grid = DungeonMaterial::GetRandomGridFromArray(site.material->floorSquares);
    if (!grid) return false;
    const DungeonData* data = site.data;
    auto isClear = [&](int x, int y) {
        const CellData* cell = data->GetCellSafe(x, y);
        // All nine cells must pass, even for a square of two. The override test keeps squares from
        // overlapping, and the type test keeps them on one material.
        return BCheck(data, x, y) && cell && cell->type != CellType::WALL && !cell->HasWallNeighbor(true, true) &&
               !cell->HasPitNeighbor(data) && !cell->doesDamage && cell->cellVisualData.inheritedOverrideIndex == -1 &&
               cell->cellVisualData.roomVisualTypeIndex == site.visual.roomVisualTypeIndex &&
               cell->cellVisualData.floorType != FloorType::Ice;
    };
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            if (!isClear(site.x + i, site.y + j)) return false;
    float hash = site.cell->UniqueHash();
    // With a density of 0.1, a hash of 0.02 gives a square of two, 0.06 one of three, and 0.2
    // none.
    if (hash >= site.material->floorSquareDensity) return false;

    const std::vector<int>& edge = grid->topIndices.indices;
    // A square of two is all corners. One of three also needs edge tiles between them, so a grid
    // without these stays at two.
    int size = hash < 0.025f || edge.empty() || edge.front() == -1 ? 2 : 3;
    for (int i = 0; i < size; ++i) {
        for (int j = 0; j < size; ++j) {
            // The sides go in as north, east, south, west. In a square of three, i = 1 and j = 2
            // sets north alone, while i = 0 and j = 0 sets south and west.
            int piece = grid->GetIndexGivenSides(j == size - 1, i == size - 1, j == 0, i == 0);
            CellData* cell = data->GetCellSafe(site.x + i, site.y + j);
            if (cell->type == CellType::PIT) continue;
            // Makes BuildFloorIndex use this piece when it reaches the cell, and BuildDecoIndices
            // leave the cell alone. Placing it at once as well serves cells that have already had
            // their turn.
            cell->cellVisualData.inheritedOverrideIndex = piece;
            cell->cellVisualData.inheritedOverrideIndexIsFloor = true;
            site.Place(cell, MapLayer::floorLayerIndex, piece);
        }
    }
    return true;
}

// Where the material changes within a room, the floor shows it.
int SPKDungeonAssembler::ChooseFloorTile(const TileSite& site, int plainTile) {
    if (!site.cell->parentRoom) return plainTile;
    int roomType = site.cell->parentRoom->RoomVisualSubtype;
    const auto* transition = GetMaterialTransitionFromSubtypes(site, roomType, site.visual.roomVisualTypeIndex);
    if (!transition) return plainTile;
    // The seam is drawn on the cell that differs from its room: with room type 1 and cell type 2,
    // the flags point at neighbours of type 1. Deeper inside the patch none is set, and the plain
    // tile stays.
    Sides sides =
        site.Sides([roomType](const CellData& cell) { return cell.cellVisualData.roomVisualTypeIndex == roomType; });
    bool isAtBorder = std::ranges::find(sides, true) != sides.end();
    return isAtBorder ? transition->transitionGrid->GetIndexGivenEightSides(sides) : plainTile;
}

const RoomInternalMaterialTransition* SPKDungeonAssembler::GetMaterialTransitionFromSubtypes(const TileSite& site,
                                                                                             int roomType,
                                                                                             int cellType) {
    const DungeonMaterial& material = *site.MaterialAt(roomType);
    if (roomType == cellType || !material.usesInternalMaterialTransitions) return nullptr;
    // The first match wins. The material owns the result, so the pointer lasts only as long as its
    // list is unchanged.
    for (const RoomInternalMaterialTransition& transition : material.internalMaterialTransitions)
        if (transition.materialTransition == cellType) return &transition;
    return nullptr;
}

void SPKDungeonAssembler::BuildDoorFeet(const TileSite& site) const {
    IntVector2 position(site.x, site.y);
    int mode = site.visual.doorFeetOverrideMode;
    if (!site.data->HasDoorAtPosition(position) && mode == 0) return;
    const DungeonDoorController* door = site.data->GetDoorAtPosition(position);
    int tile;
    // Modes 1 and 2 give feet even without a door, while mode 0 takes the direction from the door.
    // A north-south door keeps its own feet in mode 2.
    if (mode == 1 || (door && door->northSouth))
        GetMetadataFromTupleArray(TilesFor(TilesetFlagType::DOOR_FEET_NS), -1, tile);
    else if (mode == 2 || door)
        GetMetadataFromTupleArray(TilesFor(TilesetFlagType::DOOR_FEET_EW), -1, tile);
    else
        return;
    site.Place(MapLayer::decalLayerIndex, tile);
    site.Place(MapLayer::patternLayerIndex, tile);
}

// --- What lies on it ---

void SPKDungeonAssembler::BuildDecoIndices(const TileSite& site) const {
    RestartDraws();
    CellVisualData& visual = site.visual;
    // A floor square has set the override by now if it covers this cell, so BuildFloorIndex must
    // run first.
    if ((site.cell->type != CellType::FLOOR && !site.cell->IsLowerFaceWall()) || site.cell->IsTopWall() ||
        visual.floorTileOverridden || visual.inheritedOverrideIndex != -1 || site.cell->HasPitNeighbor(site.data))
        return;
    auto place = [&](bool CellVisualData::* isPart, const TileIndexGrid* grid, int layer) {
        if (!(visual.*isPart)) return;
        // Set before the grid is tested, so it holds even where no tile is drawn.
        visual.preventFloorStamping = true;
        if (!grid) return;
        site.Place(layer, grid->GetIndexGivenEightSides(site.Sides([isPart](const CellData& cell) {
            // Walls count as part of the area, so a pattern runs up to them without an edge.
            return !(cell.cellVisualData.*isPart) && cell.type != CellType::WALL;
        })));
    };
    const DungeonMaterial& material = *site.material;
    // The material's switch decides, not its grid: if it is set and the grid is null, nothing is
    // drawn and the grid of t isn't tried.
    place(&CellVisualData::isPattern, material.usesPatternLayer ? material.patternIndexGrid : t->patternIndexGrid,
          MapLayer::patternLayerIndex);
    place(&CellVisualData::isDecal, material.usesDecalLayer ? material.decalIndexGrid : t->decalIndexGrid,
          MapLayer::decalLayerIndex);
}

void SPKDungeonAssembler::BuildFloorEdgeBorderTiles(const TileSite& site) const {
    RestartDraws();
    const DungeonData* data = site.data;
    bool isLowerFacewall = data->isFaceWallLower(site.x, site.y);
    const TileIndexGrid* grid = site.material->roomFloorBorderGrid;
    if (m_floor->Has(FloorTrait::Facades) && site.visual.IsFacewallForInteriorTransition)
        grid = site.MaterialAt(site.visual.InteriorTransitionIndex)->exteriorFacadeBorderGrid;
    if (!grid) return;

    // The tops of walls belong to the room that they hide.
    auto isSecret = [data](const CellData& cell) {
        const CellData* above = data->GetCellSafe(cell.position + IntVector2::Up());
        return cell.isSecretRoomCell || (above && above->IsTopWall() && above->isSecretRoomCell);
    };
    auto isBorder = [&](const CellData& cell) {
        bool isEdge = cell.type == CellType::WALL && !data->isTopWall(cell.position.x, cell.position.y + 1) &&
                      cell.diagonalWallType == DiagonalWallType::NONE;
        // A change between secret and ordinary cells makes an edge too, whichever side this cell
        // is on.
        return isEdge || isSecret(cell) != site.cell->isSecretRoomCell;
    };
    bool isDiagonal = isLowerFacewall && site.cell->diagonalWallType != DiagonalWallType::NONE;
    int tile = isDiagonal ? grid->quadNubs.GetIndexByWeight() : grid->GetIndexGivenEightSides(site.Sides(isBorder));
    if (tile != -1) site.Place(MapLayer::decalLayerIndex, tile);
}

void SPKDungeonAssembler::BuildFeatureEdgeBorderTiles(const TileSite& site) const {
    RestartDraws();
    if (!m_floor->Has(FloorTrait::Facades)) return;
    const TileIndexGrid* grid = site.MaterialAt(1)->exteriorFacadeBorderGrid;
    if (!grid) return;
    // The flags point at the feature, so its edge is drawn on the cells around it. The cell itself
    // isn't tested.
    int tile = grid->GetIndexGivenEightSides(site.Sides([](const CellData& cell) {
        return cell.cellVisualData.IsFeatureCell || cell.cellVisualData.IsFeatureAdditional;
    }));
    if (tile != -1) site.Place(MapLayer::decalLayerIndex, tile);
}

// --- Rails ---

void SPKDungeonAssembler::HandlePathTilePlacement(const TileSite& site, const TileIndexGrid& pathGrid) const {
    Sides goesOn = site.Sides([&](const CellData& cell) {
        return cell.cellVisualData.pathTilesetGridIndex == site.visual.pathTilesetGridIndex;
    });
    bool north = goesOn[0], east = goesOn[2], south = goesOn[4], west = goesOn[6];
    // The grid wants the sides where the path ends, so the flags are reversed. A path from north
    // to south passes false, true, false, true.
    int tile = pathGrid.GetIndexGivenSides(!north, !east, !south, !west);
    int layer = MapLayer::patternLayerIndex;
    if (m_floor->Has(FloorTrait::Carts) && site.cell->type == CellType::PIT) {
        layer = MapLayer::killLayerIndex;
        const CellData* below = site.data->GetCellSafe(site.x, site.y - 1);
        // Posts go on the cell below, unless the path itself goes on there. If north, east and
        // west all go on, the BL posts are taken.
        if (below && !south && below->type == CellType::PIT) {
            const TileIndexList& posts = north && east   ? pathGrid.PathPitPostsBL
                                         : north && west ? pathGrid.PathPitPostsBR
                                                         : pathGrid.PathPitPosts;
            // The list needs an entry for the visual type of the cell below, as at() throws past
            // its end.
            site.Place(below, layer, posts.indices.at(below->cellVisualData.roomVisualTypeIndex));
        }
    } else if (m_floor->Has(FloorTrait::Carts) && north == south && east != north && west != north) {
        // The straight variants must directly follow the normal tile in the tileset: one further
        // for north to south, two for east to west.
        tile += north ? 1 : 2;  // straight on
    }
    site.Place(layer, tile);
}

// --- Rooms that all look the same ---

// The other ones get the tiles of the cell at the same place.
void SPKDungeonAssembler::HandleLostWoodsMirroring(const TileSite& site) {
    const DungeonData* data = site.data;
    auto isAlike = [data](IntVector2 a, IntVector2 b) {
        const CellData *first = data->GetCellSafe(a), *second = data->GetCellSafe(b);
        return first && second && first->isExitCell == second->isExitCell &&
               first->IsAnyFaceWall() == second->IsAnyFaceWall() && first->IsTopWall() == second->IsTopWall() &&
               first->type == second->type;
    };
    // Needs a cell with a nearest room. (14, 9) in a room based at (10, 5) has offset (4, 4),
    // which is (44, 9) in a room based at (40, 5).
    IntVector2 position(site.x, site.y), offset = position - site.cell->nearestRoom->area->basePosition;
    for (const RoomHandler* room : data->rooms) {
        if (room == site.cell->nearestRoom || !room->area->PrototypeLostWoodsRoom) continue;
        IntVector2 place = room->area->basePosition + offset;
        // Borders depend on the neighbours, so the four cardinal ones must match as well. Diagonal
        // ones aren't compared.
        bool isSame = isAlike(position, place) && std::ranges::all_of(IntVector2::Cardinals(), [&](IntVector2 step) {
                          return isAlike(position + step, place + step);
                      });
        if (!isSame) continue;
        CellData* target = data->GetCellSafe(place);
        // Reads the old mark while setting it, so the first copy stays and later ones pass by.
        if (std::exchange(target->cellVisualData.hasAlreadyBeenTilemapped, true)) continue;
        IntVector2 source = site.cell->positionInTilemap;
        // Copies what the map holds now, so the source cell must have all its tiles before this is
        // called.
        for (int layer = 0; layer < std::ssize(site.map->layers); ++layer)
            site.Place(target, layer, site.map->GetTile(source.x, source.y, layer));
    }
}
