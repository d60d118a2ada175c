/*
 * Chooses the tiles of walls and of their faces, which are two rows high. ProcessFacewallIndices
 * sorts a cell into the lower or upper row, the method for that row finds its role from the walls
 * beside it, and ProcessFacewallType lays the tile, the shadow and the heights. Cells reserve
 * tiles for one another through faceWallOverrideIndex, where -1 means free. Long pieces and tiles
 * with required neighbours write it, and the cells concerned read it when they are processed, so
 * they must come later than the cell that reserved them.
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
#include "render/IndexNeighborDependency.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"
#include "run/RunFloor.h"

using MapLayer = GlobalDungeonData;

// Missing cells and diagonal walls do not count.
static bool IsPlainWall(const CellData* cell) {
    return cell && cell->type == CellType::WALL && cell->diagonalWallType == DiagonalWallType::NONE;
}

// Gives walls the centre tile of the ceiling. Lower faces are left out, except in the bottom two
// rows of the map. Upper faces are not, and ProcessFacewallType writes to the same layer, so for
// them the later call decides.
void SPKDungeonAssembler::BuildCollisionIndex(const TileSite& site) const {
    const DungeonData* data = site.data;
    if (site.cell->type != CellType::WALL || (data->isFaceWallLower(site.x, site.y) && site.y >= 2) ||
        data->isTopDiagonalWall(site.x, site.y))
        return;
    const DungeonMaterial* material = site.material;
    // On these floors the nearest room picks the material, not the cell itself.
    if (m_floor->Has(FloorTrait::Facades | FloorTrait::Offices) && site.cell->nearestRoom)
        material = site.MaterialAt(site.cell->nearestRoom->RoomVisualSubtype);
    const TileIndexGrid* grid =
        material->roomCeilingBorderGrid ? material->roomCeilingBorderGrid : site.MaterialAt(0)->roomCeilingBorderGrid;
    // Takes the first index instead of a weighted one, so walls with the same grid look alike.
    if (grid && !grid->centerIndices.indices.empty())
        site.Place(MapLayer::collisionLayerIndex, grid->centerIndices.indices.front());
}

// --- Which part of a face it is ---

void SPKDungeonAssembler::ProcessFacewallIndices(const TileSite& site) {
    if (site.visual.shouldIgnoreWallDrawing) return;
    // At a transition to an interior, the face takes the material of the interior side.
    const DungeonMaterial& material =
        *site.MaterialAt(site.visual.IsFacewallForInteriorTransition ? site.visual.InteriorTransitionIndex
                                                                     : site.visual.roomVisualTypeIndex);
    // This test comes first, so a wall one cell thick gets its single tile without the shadow and
    // heights of a face. If the tileset has no such tiles, the cell is handled as an ordinary
    // face.
    if (site.data->isSingleCellWall(site.x, site.y) && !t->chestHighWallIndices.empty())
        site.Place(MapLayer::collisionLayerIndex, GetIndexFromTileArray(site.cell, t->chestHighWallIndices).index);
    else if (site.data->isFaceWallLower(site.x, site.y))
        ProcessLowerFacewall(site, material);
    else if (site.data->isFaceWallHigher(site.x, site.y))
        ProcessUpperFacewall(site, material);
}

// Tries to start a long piece here, then lays the cell's own tile. Pieces start in the lower row
// because they fill the upper cells at the same time.
void SPKDungeonAssembler::ProcessLowerFacewall(const TileSite& site, const DungeonMaterial& material) {
    using enum TilesetIndexMetadataTilesetFlagType;
    if (material.usesFacewallGrids && !material.facewallGrids.empty()) {
        const FacewallIndexGridDefinition& definition =
            material
                .facewallGrids[OrvikRandom::GenerationRandomRange(0, static_cast<int>(material.facewallGrids.size()))];
        // A cell that already belongs to a piece must not start another. The result can be
        // ignored: on success this cell has an override that ProcessFacewallType finds below, and
        // on failure it still has -1.
        if (site.visual.faceWallOverrideIndex == -1 &&
            OrvikRandom::GenerationRandomValue() < definition.chanceToPlaceIfPossible)
            AssignFacewallGrid(site, definition);
    }

    const DungeonData* data = site.data;
    bool west = data->isWallLeft(site.x, site.y), east = data->isWallRight(site.x, site.y);
    // A wall beside this cell that is not a face means an inner corner, while no wall at all means
    // an outer edge.
    bool plainWest = west && !data->isFaceWallLeft(site.x, site.y);
    bool plainEast = east && !data->isFaceWallRight(site.x, site.y);
    // If both sides are open, the second line wins and the cell becomes NORTHWEST. The diagonal
    // has no effect on the tile of a cell with an override.
    if (material.forceEdgesDiagonal && !west) site.cell->diagonalWallType = DiagonalWallType::NORTHEAST;
    if (material.forceEdgesDiagonal && !east) site.cell->diagonalWallType = DiagonalWallType::NORTHWEST;

    auto has = [&](TilesetFlagType role) { return HasMetadataForRoomType(role, site.visual.roomVisualTypeIndex); };
    // A special role is taken only if the tileset has tiles of it for this room type. Otherwise
    // the next test is tried, and the plain face remains in the end. With a wall to the west and
    // none to the east, the cell is a right edge.
    TilesetFlagType role = FACEWALL_LOWER;
    if (west && !east && has(FACEWALL_LOWER_RIGHTEDGE))
        role = FACEWALL_LOWER_RIGHTEDGE;
    else if (east && !west && has(FACEWALL_LOWER_LEFTEDGE))
        role = FACEWALL_LOWER_LEFTEDGE;
    else if (plainWest && !plainEast && has(FACEWALL_LOWER_LEFTCORNER))
        role = FACEWALL_LOWER_LEFTCORNER;
    else if (plainEast && !plainWest && has(FACEWALL_LOWER_RIGHTCORNER))
        role = FACEWALL_LOWER_RIGHTCORNER;
    ProcessFacewallType(site, FACEWALL_LOWER, role);
}

void SPKDungeonAssembler::ProcessUpperFacewall(const TileSite& site, const DungeonMaterial& material) {
    using enum TilesetIndexMetadataTilesetFlagType;
    const DungeonData* data = site.data;
    int x = site.x, y = site.y;
    bool west = data->isWallLeft(x, y), east = data->isWallRight(x, y);
    bool plainWest = west && !data->isFaceWallLeft(x, y), plainEast = east && !data->isFaceWallRight(x, y);
    // The upper row also ends where the neighbour is a face but not an upper one. There the
    // neighbouring face stands further north, and its lower row lies beside this cell.
    bool isLeftEnd = !west || (data->isAnyFaceWall(x - 1, y) && !data->isFaceWallHigher(x - 1, y));
    bool isRightEnd = !east || (data->isAnyFaceWall(x + 1, y) && !data->isFaceWallHigher(x + 1, y));
    // A cell with two ends stays straight here, unlike in the lower row.
    if (material.forceEdgesDiagonal && isLeftEnd != isRightEnd)
        site.cell->diagonalWallType = isLeftEnd ? DiagonalWallType::NORTHEAST : DiagonalWallType::NORTHWEST;

    auto has = [&](TilesetFlagType role) { return HasMetadataForRoomType(role, site.visual.roomVisualTypeIndex); };
    TilesetFlagType role = FACEWALL_UPPER;
    // Falls back as in ProcessLowerFacewall: a role without tiles for this room type is passed
    // over.
    if (isLeftEnd && !isRightEnd && has(FACEWALL_UPPER_LEFTEDGE))
        role = FACEWALL_UPPER_LEFTEDGE;
    else if (isRightEnd && !isLeftEnd && has(FACEWALL_UPPER_RIGHTEDGE))
        role = FACEWALL_UPPER_RIGHTEDGE;
    else if (plainWest && !plainEast && has(FACEWALL_UPPER_LEFTCORNER))
        role = FACEWALL_UPPER_LEFTCORNER;
    else if (plainEast && !plainWest && has(FACEWALL_UPPER_RIGHTCORNER))
        role = FACEWALL_UPPER_RIGHTCORNER;
    ProcessFacewallType(site, FACEWALL_UPPER, role);
}

// --- Its tiles ---

void SPKDungeonAssembler::ProcessFacewallType(const TileSite& site, TilesetFlagType wallType,
                                              TilesetFlagType tileOverrideType) {
    bool isUpper = wallType == TilesetFlagType::FACEWALL_UPPER;
    int roomType = site.visual.roomVisualTypeIndex;
    // A transition face with room type 0 borrows the type of the first connected room to the north
    // that has another one. If there is none, it stays 0.
    if (m_floor->Has(FloorTrait::Facades) && roomType == 0 && site.visual.IsFacewallForInteriorTransition &&
        site.cell->nearestRoom) {
        const RoomHandler* room = site.cell->nearestRoom;
        for (const RoomHandler* other : room->connectedRooms) {
            if (other->RoomVisualSubtype == 0 ||
                room->GetDirectionToConnectedRoom(other) != DungeonDataDirection::NORTH)
                continue;
            roomType = other->RoomVisualSubtype;
            break;
        }
    }

    int tile = site.visual.faceWallOverrideIndex;
    // A reserved tile comes before the diagonal and the role, as the neighbours have been chosen
    // to match it.
    if (tile == -1) {
        if (site.cell->diagonalWallType != DiagonalWallType::NONE)
            return PlaceDiagonalFacewall(site, isUpper, roomType);
        tile = ChooseFacewallTile(site, tileOverrideType, roomType);
    } else if (const auto* dependencies = t->dungeonCollection->GetDependencies(tile);
               dependencies && site.data->isFaceWallHigher(site.x, site.y)) {
        // What lies above the face gets its tile when its turn comes.
        CellData* above = site.data->GetCellSafe(site.x, site.y + 1);
        for (const IndexNeighborDependency* dependency : *dependencies) {
            // There is one slot for this in the cell above, so the last matching dependency stays.
            if (dependency->neighborDirection != DungeonDataDirection::NORTH || !above) continue;
            above->cellVisualData.UsesCustomIndexOverride01 = true;
            above->cellVisualData.CustomIndexOverride01 = dependency->neighborIndex;
            above->cellVisualData.CustomIndexOverride01Layer = MapLayer::borderLayerIndex;
        }
    }
    site.Place(MapLayer::collisionLayerIndex, tile);
    PlaceFacewallShadow(site, isUpper);
    // The lower row rises from 0 to 0.5 and the upper from 0.5 to 1, so the two meet without a
    // step.
    if (isUpper)
        AssignHeights(site, 0.5f, 0.5f, 1, 1);
    else
        AssignHeights(site, 0, 0, 0.5f, 0.5f);
}

// Draws tiles until one has no required neighbours or its neighbours could all be reserved. The
// limit of 1000 keeps a tileset whose tiles do not fit here from hanging the game; the last tile
// drawn is then used.
int SPKDungeonAssembler::ChooseFacewallTile(const TileSite& site, TilesetFlagType tileOverrideType,
                                            int roomType) const {
    using enum TilesetIndexMetadataTilesetFlagType;
    int tile = -1;
    for (int i = 0; i < 1000; ++i) {
        const TilesetIndexMetadata* metadata = GetMetadataFromTupleArray(TilesFor(tileOverrideType), roomType, tile);
        const auto* dependencies = metadata ? t->dungeonCollection->GetDependencies(tile) : nullptr;
        // The short circuit matters: metadata is read only when there are dependencies, which
        // requires that it is not null.
        if (!dependencies || dependencies->empty() ||
            ProcessFacewallNeighborMetadata(site, *dependencies, metadata->preventWallStamping))
            break;
    }
    constexpr TilesetFlagType kCorners =
        FACEWALL_LOWER_LEFTCORNER | FACEWALL_LOWER_RIGHTCORNER | FACEWALL_UPPER_LEFTCORNER | FACEWALL_UPPER_RIGHTCORNER;
    // On floors with this trait, corners refuse wall decoration.
    if (m_floor->Has(FloorTrait::Offices) && (tileOverrideType & kCorners) != TilesetFlagType{})
        site.visual.containsWallSpaceStamp = true;
    return tile;
}

// Lays a slanted face, for which ProcessFacewallType then adds no shadow and no straight heights.
// The upper row also puts a top tile on the cell above, if there is one.
void SPKDungeonAssembler::PlaceDiagonalFacewall(const TileSite& site, bool isUpper, int roomType) const {
    using enum TilesetIndexMetadataTilesetFlagType;
    auto place = [&](const CellData* cell, TilesetFlagType role) {
        int tile;
        GetMetadataFromTupleArray(TilesFor(role), roomType, tile);
        if (cell) site.Place(cell, MapLayer::collisionLayerIndex, tile);
    };
    const CellData* above = site.data->GetCellSafe(site.x, site.y + 1);
    if (site.cell->diagonalWallType == DiagonalWallType::NORTHEAST) {
        place(site.cell, isUpper ? DIAGONAL_FACEWALL_UPPER_NE : DIAGONAL_FACEWALL_LOWER_NE);
        if (isUpper) place(above, DIAGONAL_FACEWALL_TOP_NE);
        // The heights follow the slant. For NORTHEAST the lower tile is raised at one corner only,
        // by 0.5, and the upper tile continues from 0 through 0.5 to 1. NORTHWEST mirrors this.
        isUpper ? AssignHeights(site, 0, 0.5f, 0.5f, 1) : AssignHeights(site, 0, 0, 0, 0.5f);
    } else if (site.cell->diagonalWallType == DiagonalWallType::NORTHWEST) {
        place(site.cell, isUpper ? DIAGONAL_FACEWALL_UPPER_NW : DIAGONAL_FACEWALL_LOWER_NW);
        if (isUpper) place(above, DIAGONAL_FACEWALL_TOP_NW);
        isUpper ? AssignHeights(site, 0.5f, 0, 1, 0.5f) : AssignHeights(site, 0, 0, 0.5f, 0);
    } else {
        Log::Error("Attempting to stamp a facewall tile on a non-facewall diagonal type.");
    }
}

// Darker where the face meets the floor, and walls that come forward.
void SPKDungeonAssembler::PlaceFacewallShadow(const TileSite& site, bool isUpper) const {
    const PrototypeDungeonRoom* prototype =
        site.cell->parentRoom ? site.cell->parentRoom->area->prototypeRoom() : nullptr;
    if (prototype && prototype->preventFacewallAO) return;
    const AOTileIndices& tiles = t->aoTileIndices;
    const DungeonData* data = site.data;
    // A neighbour comes forward if it is a wall but no face. Beside a lower face, an upper face
    // does so too: if this face begins in row 4 and the neighbour's in row 3, the neighbour's
    // upper row lies beside this cell.
    auto comesForward = [&](int x) {
        return IsPlainWall(data->GetCellSafe(x, site.y)) &&
               (!data->isAnyFaceWall(x, site.y) || (!isUpper && data->isFaceWallHigher(x, site.y)));
    };
    bool west = comesForward(site.x - 1), east = comesForward(site.x + 1);
    // The plain shadow is laid first and stays if no neighbour comes forward. Otherwise the tile
    // below takes its place on the same layer. An upper face without such neighbours gets none.
    if (!isUpper) site.Place(MapLayer::shadowLayerIndex, tiles.AOBottomWallBaseTileIndex);
    if (!west && !east) return;
    int tile = west && east ? (isUpper ? tiles.AOTopFacewallBothIndex : tiles.AOBottomWallTileBothIndex)
               : west       ? (isUpper ? tiles.AOTopFacewallLeftIndex : tiles.AOBottomWallTileLeftIndex)
                            : (isUpper ? tiles.AOTopFacewallRightIndex : tiles.AOBottomWallTileRightIndex);
    site.Place(MapLayer::shadowLayerIndex, tile);
}

// --- Tiles that ask for certain neighbours ---

bool SPKDungeonAssembler::ProcessFacewallNeighborMetadata(const TileSite& site,
                                                          const std::vector<Ref<IndexNeighborDependency>>& dependencies,
                                                          bool preventWallStamping) {
    const DungeonData* data = site.data;
    site.visual.containsWallSpaceStamp |= preventWallStamping;
    // Remembers what has been reserved, so that a later refusal can undo it. Either the whole
    // group of neighbours is reserved or none of it.
    std::vector<CellVisualData*> changed;
    for (const IndexNeighborDependency* dependency : dependencies) {
        IntVector2 step = DungeonData::GetIntVector2FromDirection(dependency->neighborDirection);
        CellData* neighbor = data->GetCellSafe(site.x + step.x, site.y + step.y);
        auto isLower = [](const CellData* cell) { return cell->IsLowerFaceWall(); };
        // The neighbour must be a free face of the same room type. One to the side must also be in
        // the same row of the face, or a lower tile would continue into an upper one.
        if (!neighbor || neighbor->cellVisualData.faceWallOverrideIndex != -1 || !neighbor->IsAnyFaceWall() ||
            neighbor->cellVisualData.roomVisualTypeIndex != site.visual.roomVisualTypeIndex ||
            (step.y == 0 && isLower(neighbor) != isLower(site.cell))) {
            // Resetting to -1 restores the earlier state, since only cells with -1 were reserved.
            for (CellVisualData* visual : changed) visual->faceWallOverrideIndex = -1;
            return false;
        }
        neighbor->cellVisualData.containsWallSpaceStamp |= preventWallStamping;
        neighbor->cellVisualData.faceWallOverrideIndex = dependency->neighborIndex;
        changed.push_back(&neighbor->cellVisualData);
    }
    return true;
}

// --- Pieces that are many cells long ---

int SPKDungeonAssembler::FindValidFacewallExpanse(const TileSite& site, const FacewallIndexGridDefinition& definition) {
    const DungeonData* data = site.data;
    // The piece may cross only lower faces that are still free and have the room type of the first
    // cell.
    auto fits = [&](int x) {
        const CellData* cell = data->GetCellSafe(x, site.y);
        return cell && data->isFaceWallLower(x, site.y) && cell->cellVisualData.faceWallOverrideIndex == -1 &&
               cell->cellVisualData.roomVisualTypeIndex == site.visual.roomVisualTypeIndex;
    };
    int length = 0;
    for (int x = site.x; fits(x); ++x, ++length) {
        bool isAtEnd = !data->isFaceWallLeft(x, site.y) || !data->isFaceWallRight(x, site.y);
        const CellData* twoBelow = data->GetCellSafe(x, site.y - 2);
        // A forbidden corner or exit ends the piece before this cell, so the cell is not counted.
        // The exit is looked for two rows below.
        if ((isAtEnd && !definition.canExistInCorners) ||
            (twoBelow && twoBelow->isExitCell && !definition.canBePlacedInExits))
            return length;
        // From here on the current cell is counted, hence the + 1.
        if (length + 1 >= definition.maxWidth) return length + 1;
        // The chance to stop begins after minWidth cells. With minWidth = 3, the first draw
        // happens at the fourth cell, and a hit gives a length of 4. A piece of exactly 3 arises
        // if the fourth cell does not fit.
        if (length >= definition.minWidth && OrvikRandom::GenerationRandomValue() < definition.perTileFailureRate)
            return length + 1;
    }
    return length;
}

namespace {
// Chooses the tiles of such a piece from west to east: sections with a left and a right end, and what parts them.
struct FacewallPiece {
    const FacewallIndexGridDefinition& definition;
    // Initialised from definition, which must therefore stay declared before it.
    const TileIndexGrid& grid = *definition.grid;
    // Cells left in the current section, including the next one while a section is being laid.
    int sectionRemaining;
    int partRemaining = 0;  // of what parts two sections
    bool isFirst = true;
    // Position in the middle tiles when they are used in order. It runs on across sections.
    int sequence = 0;

    // Both bounds are included, so Draw(2, 4) can give 2, 3 or 4.
    static int Draw(int min, int max) { return OrvikRandom::GenerationRandomRange(min, max + 1); }
    int DrawSection() const { return Draw(definition.minIntermediaryBuffer, definition.maxIntermediaryBuffer); }

    static void Set(CellVisualData& lower, CellVisualData& upper, const TileIndexList& lowerTiles,
                    const TileIndexList& upperTiles) {
        lower.faceWallOverrideIndex = lowerTiles.GetIndexByWeight();
        upper.faceWallOverrideIndex = upperTiles.GetIndexByWeight();
    }

    // With sections of 3 cells parted by 1, the cells become left, middle, right, part, left,
    // middle, right. The caller must go from west to east, because the counters carry over from
    // cell to cell.
    void SetNext(CellVisualData& lower, CellVisualData& upper, bool isLast) {
        if (partRemaining >= 1)
            SetPart(lower, upper);
        else
            SetSection(lower, upper, isLast);
    }

    void SetPart(CellVisualData& lower, CellVisualData& upper) {
        Set(lower, upper, grid.doubleNubsBottom, grid.doubleNubsTop);
        // The last cell of the part prepares the next section, which begins with a left end again.
        if (partRemaining == 1) {
            sectionRemaining = DrawSection();
            isFirst = true;
        }
        --partRemaining;
    }

    void SetSection(CellVisualData& lower, CellVisualData& upper, bool isLast) {
        // Worked out before the counter drops, so a count of 1 marks the last cell of the section.
        bool isSectionEnd = sectionRemaining <= 1;
        if (isSectionEnd && definition.hasIntermediaries)
            partRemaining = Draw(definition.minIntermediaryLength, definition.maxIntermediaryLength);
        --sectionRemaining;
        // The left end is tested first, so a section of a single cell gets the left end and no
        // right one.
        if (isFirst) {
            Set(lower, upper, grid.bottomLeftIndices, grid.topLeftIndices);
        } else if (isSectionEnd || isLast) {
            Set(lower, upper, grid.bottomRightIndices, grid.topRightIndices);
            if (isSectionEnd && partRemaining == 0) sectionRemaining = DrawSection();
        } else {
            SetMiddle(lower, upper);
        }
        // Both ends refuse wall decoration, even if the piece otherwise accepts it. The marks are
        // added to those already present, never removed.
        bool isEnd = isFirst || isSectionEnd || isLast;
        for (CellVisualData* visual : {&lower, &upper}) {
            visual->containsWallSpaceStamp |= isEnd || !definition.canAcceptWallDecoration;
            visual->containsObjectSpaceStamp |= !definition.canAcceptFloorDecoration;
            // Records that the piece itself is the reason for the refusal. IsFreeForObject lets
            // lights pass in that case.
            visual->facewallGridPreventsWallSpaceStamp = !definition.canAcceptWallDecoration;
        }
        isFirst = false;
    }

    void SetMiddle(CellVisualData& lower, CellVisualData& upper) {
        const std::vector<int>&bottoms = grid.bottomIndices.indices, &tops = grid.topIndices.indices;
        lower.faceWallOverrideIndex =
            definition.middleSectionSequential ? bottoms.at(sequence) : grid.bottomIndices.GetIndexByWeight();
        // The upper tile is found by the position of the lower one. With bottoms 7 and 9 and tops
        // 17 and 19, choosing 9 gives position 1 and so 19. The tops need at least as many entries
        // as the bottoms.
        if (definition.topsMatchBottoms)
            upper.faceWallOverrideIndex = tops.at(grid.bottomIndices.GetIndexOfIndex(lower.faceWallOverrideIndex));
        else
            upper.faceWallOverrideIndex =
                definition.middleSectionSequential ? tops.at(sequence) : grid.topIndices.GetIndexByWeight();
        lower.forcedMatchingStyle = upper.forcedMatchingStyle = definition.forcedStampMatchingStyle;
        // Wraps around at the end of the bottoms, which must not be empty, since a remainder by 0
        // is undefined.
        sequence = (sequence + 1) % static_cast<int>(bottoms.size());
    }
};
}  // namespace

// Reserves a run of face cells from this one eastwards, both rows at once. Returns false and
// leaves the cells unchanged if the run is shorter than minWidth.
bool SPKDungeonAssembler::AssignFacewallGrid(const TileSite& site, const FacewallIndexGridDefinition& definition) {
    int length = FindValidFacewallExpanse(site, definition);
    if (length < definition.minWidth) return false;
    // Without parts in between, the whole run is one section, so its end falls on the last cell.
    FacewallPiece piece = {.definition = definition, .sectionRemaining = length};
    if (definition.hasIntermediaries) piece.sectionRemaining = piece.DrawSection();
    for (int i = 0; i < length; ++i)
        piece.SetNext(site.data->GetCellSafe(site.x + i, site.y)->cellVisualData,
                      site.data->GetCellSafe(site.x + i, site.y + 1)->cellVisualData, i == length - 1);
    return true;
}
