/*
 * Goes through a floor's cells and gives each its tiles on the layers of the map, then adds the
 * shadows that had to wait, the decoration of the rooms, and last builds the map. Initialize must
 * run first, since it fills the table from which tiles are looked up by their flag. A cell can
 * also be built alone, later on. The helpers at the end choose among tiles by weight, with the
 * cell's hash or a random draw as the share, and write corner colours into the map's colour
 * channel.
 */
#include "dungeon/tiles/SPKDungeonAssembler.h"

#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/SPKInteriorDecorator.h"
#include "dungeon/tiles/TileSite.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "net/GameNetPortal.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"

CLASS(SPKDungeonAssembler, Object);

using Tileset = GlobalDungeonDataValidTilesets;
using MapLayer = GlobalDungeonData;

void SPKDungeonAssembler::Initialize(TileIndices* indices) {
    t = indices;
    m_floor = &RunFloor::Of(t->tilesetId);
    m_metadataLookupTable.clear();
    // The flags are single bits, from 1 << 0 to 1 << 21. Each gets an entry, even if its list is
    // empty, and TilesFor relies on that.
    for (int bit = 0; bit < 22; ++bit) {
        TilesetFlagType flag{1 << bit};
        m_metadataLookupTable[flag] = indices->dungeonCollection->GetIndicesForTileType(flag);
    }
    // Handed over only when the table is full, and again for each floor, since it has just been
    // filled anew.
    SecretRoomUtility::metadataLookupTableRef = m_metadataLookupTable;
}

Routine SPKDungeonAssembler::ConstructSPKDungeon(Ref<Dungeon> d, Ref<spkTileMap> map) {
    // The hub is built without a pause between columns, and gets a single one after the last.
    bool isHub = d->gameObject()->Name() == "Base_Foyer";
    for (int x = 0; x < d->Width(); ++x) {
        for (int y = 0; y < d->Height(); ++y) BuildTileIndicesForCell(d, map, x, y);
        if (!isHub) co_await NextFrame();
    }
    if (isHub) co_await NextFrame();

    // These shadows need a second pass, as a cell's neighbours may not have been built yet when
    // its own turn comes.
    if (DrawsShadowsLast()) {
        for (const auto& column : d->data->cellData) {
            for (CellData* cell : column) {
                if (!cell) continue;
                TileSite site(d, map, cell);
                if (cell->type == CellType::PIT) BuildPitShadowIndex(site);
                if (cell->type == CellType::FLOOR) BuildShadowIndex(site);
            }
        }
    }

    auto decorator = New<SPKInteriorDecorator>(this);
    decorator->PlaceLightDecoration(d, map);
    // Counted once, so rooms that are added during the decoration aren't visited.
    int roomCount = static_cast<int>(d->data->rooms.size());
    for (int i = 0; i < roomCount; ++i) {
        RoomHandler* room = d->data->rooms[i];
        const PrototypeDungeonRoom* prototype = room->area->prototypeRoom();
        // Rooms without a prototype get the full decoration too.
        if (prototype && !prototype->usesProceduralDecoration)
            decorator->HandleRoomDecorationMinimal(room, d, map);
        else
            decorator->HandleRoomDecoration(room, d, map);
        if (i % 5 == 0) co_await NextFrame();
    }
    // The loop pauses after rooms 0, 5, 10 and so on. This adds a pause unless the last room has
    // just had one: with 6 rooms the last is number 5 and nothing is added, with 7 there is one
    // more.
    if (roomCount == 0 || (roomCount - 1) % 5 != 0) co_await NextFrame();

    map->spriteCollection = t->dungeonCollection;
    if (d->ActuallyGenerateTilemap) co_await map->DeferredBuild();
}

// --- One cell ---

void SPKDungeonAssembler::BuildTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy) {
    CellData* cell = d->data->GetCellSafe(ix, iy);
    if (!cell) return;
    TileSite site(d, map, cell);
    const DungeonData* data = site.data;
    // This and the next line come before any return, so that cells which get no tiles still have
    // their partition and know whether a top wall hides them.
    BuildOcclusionPartitionIndex(site);
    cell->isOccludedByTopWall = data->isTopWall(ix, iy);
    if (site.visual.hasAlreadyBeenTilemapped || site.visual.precludeAllTileDrawing) return;

    // Rooms may ask for no tiles, or for ceilings alone; the way through their exits is drawn all the same.
    const CellData* twoBelow = BCheck(data, ix, iy, 3) ? data->GetCellSafe(ix, iy - 2) : nullptr;
    // The cell two above an exit counts as well: an exit at (10, 20) also opens (10, 22). Within
    // six cells of the floor's edge only the cell itself is asked.
    bool isExit = cell->isExitCell || (twoBelow && twoBelow->isExitCell);
    const RoomHandler *nearest = cell->nearestRoom, *parent = cell->parentRoom;
    bool nearestDrawsCeilings = nearest && nearest->DrawPrecludedCeilingTiles;
    const RoomHandler* precluding = nullptr;
    // The nearest room is asked before the parent. In both cases it is the nearest room's wish for
    // ceilings that lets exits through.
    if (nearest && nearest->PrecludeTilemapDrawing && !(nearestDrawsCeilings && isExit))
        precluding = nearest;
    else if (parent && parent->PrecludeTilemapDrawing && !(nearestDrawsCeilings && isExit))
        precluding = parent;
    if (precluding) {
        if (precluding->DrawPrecludedCeilingTiles) {
            BuildCollisionIndex(site);
            BuildBorderIndicesForCell(site);
        }
        // Makes later calls for this cell return early, until the flag is taken back.
        site.visual.precludeAllTileDrawing = true;
        return;
    }

    if (site.material->overrideStoneFloorType && site.visual.floorType == CellVisualDataCellFloorType::Stone)
        site.visual.floorType = site.material->overrideFloorType;
    RestartDraws();
    BuildGround(site);
    BuildCollisionIndex(site);
    // The margin is -2 + 3, so one cell from the edge is enough here.
    if (BCheck(data, ix, iy, -2)) ProcessFacewallIndices(site);
    BuildBorderIndicesForCell(site);
    BuildPit(site);
    // Has to follow the walls, since it replaces the colours of the same layer. Only one bottom
    // corner drops to half the height: the right one for northwest, the left one for northeast.
    if (data->isTopDiagonalWall(ix, iy)) {
        if (cell->diagonalWallType == DiagonalWallType::NORTHWEST) AssignHeights(site, 1, 0.5f, 1, 1);
        if (cell->diagonalWallType == DiagonalWallType::NORTHEAST) AssignHeights(site, 0.5f, 1, 1, 1);
    }
    if (site.visual.pathTilesetGridIndex >= 0)
        HandlePathTilePlacement(site, *d->pathGridDefinitions[site.visual.pathTilesetGridIndex]);
    if (site.visual.UsesCustomIndexOverride01)
        site.Place(site.visual.CustomIndexOverride01Layer, site.visual.CustomIndexOverride01);
    if (m_floor->Has(FloorTrait::Grass)) BuildOcclusionLayerCenterJungle(site);
    if (cell->distanceFromNearestRoom < 4 && nearest && nearest->area->PrototypeLostWoodsRoom)
        HandleLostWoodsMirroring(site);
    // Cells that returned early above don't get this mark.
    cell->hasBeenGenerated = true;
}

bool SPKDungeonAssembler::DrawsShadowsLast() const {
    return t->tilesetId == Tileset::FINALVREL || m_floor->Has(FloorTrait::Facades);
}

void SPKDungeonAssembler::RestartDraws() {
    // With the same seed for every cell, the draws of one don't depend on how many the cells
    // before it have used.
    if (GameNetPortal::IsMultiplayerMode()) GameManager::SetRandomSeed(GameManager::Instance()->CurrentRunSeed());
}

bool SPKDungeonAssembler::BCheck(const DungeonData* data, int ix, int iy, int thresh) {
    return data->CheckInBounds({ix, iy}, thresh + 3);
}

// --- Choice among tiles ---

static bool IsMeantFor(const TilesetIndexMetadata& tile, int roomType) {
    return tile.dungeonRoomSubType == roomType || tile.secondRoomSubType == roomType ||
           tile.thirdRoomSubType == roomType;
}

// The first at which the weights reach that share (0 to 1) of their sum; else the first of all.
template <class List>
static const auto& ChooseByWeight(const List& list, float share, auto weightOf) {
    // Weights 1, 0 and 3 with a share of 0.5 give 4 * 0.5 = 2; the first leaves 1, the second is
    // passed over, and the third brings it to -2 and is chosen. The test for a weight above 0
    // keeps a share of 0 from choosing an item that has none.
    float remaining = 0;
    for (const auto& item : list) remaining += weightOf(item);
    remaining *= share;
    for (const auto& item : list) {
        float weight = weightOf(item);
        remaining -= weight;
        if (weight > 0 && remaining <= 0) return item;
    }
    // Reached when no item has any weight, so the list must not be empty.
    return list.front();
}

const SPKDungeonAssembler::TileList& SPKDungeonAssembler::TilesFor(TilesetFlagType flagType) const {
    // Throws for a flag that Initialize has not entered.
    return m_metadataLookupTable.at(flagType);
}

bool SPKDungeonAssembler::HasMetadataForRoomType(TilesetFlagType flagType, int roomType) const {
    return std::ranges::any_of(TilesFor(flagType),
                               [roomType](const auto& tile) { return IsMeantFor(*tile.second, roomType); });
}

// Gives -1 only for an empty list. If no tile is meant for the room type, the first one comes back
// all the same; HasMetadataForRoomType can tell beforehand.
int SPKDungeonAssembler::GetIndexFromTupleArray(const CellData* current, const TileList& list, int roomTypeIndex) {
    if (list.empty()) return -1;
    auto weightOf = [roomTypeIndex](const auto& tile) {
        return IsMeantFor(*tile.second, roomTypeIndex) ? tile.second->weight : 0;
    };
    return ChooseByWeight(list, current->UniqueHash(), weightOf).first;
}

const TileIndexVariant& SPKDungeonAssembler::GetIndexFromTileArray(const CellData* current,
                                                                   const std::vector<TileIndexVariant>& list) {
    // The list must have at least one tile. The same cell gets the same tile each time, as long as
    // the list stays the same.
    return ChooseByWeight(list, current->UniqueHash(), [](const TileIndexVariant& tile) { return tile.likelihood; });
}

TilesetIndexMetadata* SPKDungeonAssembler::GetMetadataFromTupleArray(const TileList& list, int roomTypeIndex,
                                                                     int& index) {
    index = -1;
    if (list.empty()) return nullptr;
    auto weightOf = [roomTypeIndex](const auto& tile) {
        // Unlike in GetIndexFromTupleArray, a first subtype of -1 fits every room.
        bool isMeant = tile.second->dungeonRoomSubType == -1 || IsMeantFor(*tile.second, roomTypeIndex);
        return isMeant ? tile.second->weight : 0;
    };
    // Takes one draw from the stream, so an additional call changes what later draws give. An
    // empty list takes none.
    const auto& [chosen, metadata] = ChooseByWeight(list, OrvikRandom::GenerationRandomValue(), weightOf);
    index = chosen;
    return metadata;
}

// --- Colours ---

void SPKDungeonAssembler::AssignSpecificColorsToTile(spkTileMap* map, const CellData* cell, int layer, Color bottomLeft,
                                                     Color bottomRight, Color topLeft, Color topRight) {
    if (!map->HasColorChannel()) map->CreateColorChannel();
    // Without this the mesh builder would ignore the channel and leave the layer's tiles black.
    map->data->Layers()[layer]->useColor = true;
    IntVector2 tile = cell->positionInTilemap;
    map->colorChannel->SetTileColorGradient(tile.x, tile.y, bottomLeft, bottomRight, topLeft, topRight);
}

void SPKDungeonAssembler::AssignColorGradientToTile(spkTileMap* map, const CellData* cell, int layer, Color bottom,
                                                    Color top) {
    AssignSpecificColorsToTile(map, cell, layer, bottom, bottom, top, top);
}

void SPKDungeonAssembler::AssignColorOverrideToTile(spkTileMap* map, const CellData* cell, int layer, Color color) {
    AssignColorGradientToTile(map, cell, layer, color, color);
}

void SPKDungeonAssembler::AssignHeights(const TileSite& site, float bottomLeft, float bottomRight, float topLeft,
                                        float topRight) {
    // Green carries the height and blue is 1, the same form that animated tiles on face walls use.
    auto height = [](float value) { return Color(0, value, 1, 1); };
    AssignSpecificColorsToTile(site.map, site.cell, MapLayer::collisionLayerIndex, height(bottomLeft),
                               height(bottomRight), height(topLeft), height(topRight));
}
