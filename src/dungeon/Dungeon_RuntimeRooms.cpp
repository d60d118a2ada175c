/*
 * Adds rooms to a floor that already exists: one from a prototype, a cluster of joined prototypes,
 * bare floor, or a copy of a part of the floor. Each way widens the grid to the right, makes fresh
 * cells there and adds the rooms to data->rooms. Except for bare floor, the rooms then get a
 * tilemap, which is filled, moved over the cells and set as OverrideTilemap. Order matters: the
 * base is taken before the grid grows, and cells must exist before tiles are built from them.
 */
#include "ai/Pathfinder.h"
#include "core/OrvikRandom.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/SPKInteriorDecorator.h"
#include "dungeon/tiles/spkTileMap.h"
#include "run/OrvikResources.h"
#include "run/RunKeeper.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// New rooms come to the right of all that there is. Their tiles are maps of their own, which reach a little beyond
// them.

static constexpr int kMargin = 6, kTileMargin = 3;
// Tile (0, 0) of a map made for prototypes lies this far left of and below the rooms, so a lone
// room's base cell is tile (3, 3).
static constexpr IntVector2 kTileCorner{kTileMargin, kTileMargin};

static IntVector2 SizeOf(const PrototypeDungeonRoom* prototype) { return {prototype->Width(), prototype->Height()}; }

// The end is excluded on both axes, so a range whose end isn't above its start does nothing.
template <class Action>
static void ForEachPosition(IntVector2 first, IntVector2 end, const Action& action) {
    for (int x = first.x; x < end.x; ++x)
        for (int y = first.y; y < end.y; ++y) action(IntVector2(x, y));
}

// --- The parts of all of them ---

void Dungeon::GrowGrid(int width, int height) {
    // The width is the new total, not what is added. The height never shrinks, or a low new room
    // would cut off cells of the older ones.
    height = std::max(Height(), height);
    data->cellData = OrvikUtility::MultidimensionalArrayResize(std::move(data->cellData), width, height);
}

Ref<RoomHandler> Dungeon::MakeRuntimeRoom(IntVector2 basePosition, IntVector2 dimensions,
                                          PrototypeDungeonRoom* prototype) {
    auto area = New<CellArea>(basePosition, dimensions, 0);
    if (prototype) area->SetPrototypeRoom(prototype);
    return New<RoomHandler>(area);
}

// Puts a wall cell in place of whatever was at the position, which must lie inside the grown grid.
// Border cells belong to the room as well, with distance 0.
CellData& Dungeon::MakeRuntimeCell(IntVector2 position, RoomHandler* room, IntVector2 positionInTilemap) {
    auto cell = New<CellData>(position, CellType::WALL);
    cell->positionInTilemap = positionInTilemap;
    cell->parentArea = room->area;
    cell->parentRoom = cell->nearestRoom = room;
    cell->distanceFromNearestRoom = 0;
    return *(data->cellData[position.x][position.y] = cell);
}

void Dungeon::LightRuntimeRoom(RoomHandler* room, DungeonDataLightGenerationStyle lightStyle) {
    const GameObject* lights = FindObject("_Lights");
    data->GenerateLightsForRoom(decoSettings, room, lights ? lights->transform() : nullptr, lightStyle);
}

spkTileMap* Dungeon::MakeRuntimeTilemap(IntVector2 size, int partitionHeight) const {
    auto* map = GameObject::Instantiate(OrvikResources::Load("RuntimeTileMap"))->GetComponent<spkTileMap>();
    // The same tile data as the main map, so that a raw tile means the same in both; CopyTile
    // relies on that.
    map->data = m_tilemap->data;
    map->spriteCollection = tileIndices.dungeonCollection;
    map->ForceBuild();
    SPKDungeonAssembler::RuntimeResizeTileMap(map, size.x, size.y, m_tilemap->partitionSizeX, partitionHeight);
    return map;
}

void Dungeon::BuildRuntimeTiles(spkTileMap* map, IntVector2 first, IntVector2 end) {
    ForEachPosition(first, end,
                    [&](IntVector2 cell) { m_assembler->BuildTileIndicesForCell(this, map, cell.x, cell.y); });
}

// The corner is where tile (0, 0) stands in the world. It must fit the offset used for
// positionInTilemap, or the picture is shifted against the cells.
void Dungeon::ShowRuntimeTilemap(spkTileMap* map, IntVector2 corner) {
    map->renderData->transform()->SetPosition(corner.ToVector3());
    RebuildTilemap(map);
}

// Comes last, once cells, tiles and data->rooms are complete. Pathfinder and RunKeeper may be
// missing and are then passed over.
void Dungeon::FinishRuntimeRooms(std::span<RoomHandler* const> rooms, spkTileMap* map, IntVector2 corner,
                                 IntVector2 size) {
    if (Pathfinder* pathfinder = Pathfinder::Instance())
        pathfinder->InitializeRegion(data, corner - kTileCorner, size + kTileCorner);
    for (RoomHandler* room : rooms) {
        room->OverrideTilemap = map;
        room->PostGenerationCleanup();
    }
    // The grid has grown by now; each way of adding rooms makes this call after its cells are in
    // place.
    DeadlyDeadlyGoopManager::ReinitializeData();
    PlacedThing::NumberDugRooms(rooms);
    if (auto* keeper = GetComponent<RunKeeper>()) keeper->NoteDugRooms(rooms);
}

// --- A room of a prototype ---

RoomHandler* Dungeon::AddRuntimeRoom(PrototypeDungeonRoom* prototype,
                                     const std::function<void(RoomHandler*)>& postProcessCellData,
                                     DungeonDataLightGenerationStyle lightStyle) {
    constexpr IntVector2 kBorder(kMargin, kMargin);
    // Taken while Width() is still the old one. On a floor 100 wide, a room of 20 by 10 gets its
    // base at (106, 6) and the new width is 100 + 20 + 12 = 132; the border fills columns 100 to
    // 105 and 126 to 131.
    IntVector2 size = SizeOf(prototype), base(Width() + kMargin, kMargin);
    GrowGrid(Width() + size.x + 2 * kMargin, size.y + 2 * kMargin);
    Ref<RoomHandler> room = MakeRuntimeRoom(base, size, prototype);
    std::vector<CellData*> cells;
    // The outermost border cell gets the tilemap position (-3, -3), off the map, which reaches
    // only 3 beyond the room.
    ForEachPosition(base - kBorder, base + size + kBorder,
                    [&](IntVector2 cell) { cells.push_back(&MakeRuntimeCell(cell, room, cell - base + kTileCorner)); });
    room->WriteRoomData(data);
    // Set after WriteRoomData, so that what it writes can't undo this; the border is included.
    for (CellData* cell : cells) cell->breakable = true;
    data->rooms.push_back(room);

    spkTileMap* map = MakeRuntimeTilemap(size + kTileCorner * 2, m_tilemap->partitionSizeY);
    LightRuntimeRoom(room, lightStyle);
    // Runs before the tiles are built, so that changes it makes to the cells show in them.
    if (postProcessCellData) postProcessCellData(room);
    BuildRuntimeTiles(map, base - kTileCorner, base + size + kTileCorner);
    ShowRuntimeTilemap(map, base - kTileCorner);
    FinishRuntimeRooms(std::array{room.Get()}, map, base, size);
    return room;
}

// --- Several, joined in a chain ---

std::vector<RoomHandler*> Dungeon::AddRuntimeRoomCluster(std::span<PrototypeDungeonRoom* const> prototypes,
                                                         std::span<const IntVector2> basePositions,
                                                         const std::function<void(RoomHandler*)>& postProcessCellData,
                                                         DungeonDataLightGenerationStyle lightStyle) {
    constexpr IntVector2 kBorder(kMargin, kMargin);
    if (prototypes.size() != basePositions.size()) {
        Log::Error("Attempting to add a malformed room cluster at runtime!");
        return {};
    }
    if (prototypes.empty()) return {};
    IntVector2 low = IntVector2::MaxValue(), high = IntVector2::MinValue();
    for (size_t i = 0; i < prototypes.size(); ++i) {
        low = IntVector2::Min(low, basePositions[i]);
        high = IntVector2::Max(high, basePositions[i] + SizeOf(prototypes[i]));
    }
    // Only the places relative to each other matter: with (10, 10) for an 8 by 8 room and (20, 12)
    // for a 6 by 6 one, low is (10, 10), the extent is (16, 8), and the second base is origin +
    // (10, 2).
    IntVector2 extent = high - low, origin(Width() + kMargin, kMargin);
    GrowGrid(Width() + extent.x + 2 * kMargin, extent.y + 2 * kMargin);

    std::vector<RoomHandler*> rooms;
    for (size_t i = 0; i < prototypes.size(); ++i) {
        IntVector2 size = SizeOf(prototypes[i]), base = origin + basePositions[i] - low;
        Ref<RoomHandler> room = MakeRuntimeRoom(base, size, prototypes[i]);
        // The room's own area is always made anew, even over a border laid by an earlier
        // neighbour. Tilemap positions count from the origin of the cluster, as its rooms share
        // one map.
        ForEachPosition(base - kBorder, base + size + kBorder, [&](IntVector2 cell) {
            // Its border leaves the neighbours alone.
            if (cell.IsWithin(base, base + size - IntVector2::One()) || !(*data)[cell])
                MakeRuntimeCell(cell, room, cell - origin + kTileCorner);
        });
        data->rooms.push_back(room);
        rooms.push_back(room);
    }
    // A room is entered by its exit 0 and left by exit 1, but the first one is left by exit 0. So
    // a prototype in the middle needs two exits, or at() fails.
    for (size_t i = 0; i + 1 < rooms.size(); ++i)
        ConnectClusteredRuntimeRooms(rooms[i], rooms[i + 1], prototypes[i], prototypes[i + 1], i == 0 ? 0 : 1, 0);
    // All links are made by now, so no room is written with a neighbour still missing.
    for (RoomHandler* room : rooms) {
        room->WriteRoomData(data);
        LightRuntimeRoom(room, lightStyle);
        if (postProcessCellData) postProcessCellData(room);
        if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET) room->BuildSecretRoomCover();
    }

    spkTileMap* map = MakeRuntimeTilemap(extent + kTileCorner * 2, m_tilemap->partitionSizeY);
    map->gameObject()->SetName("RuntimeTilemap_" + OrvikRandom::GenerationRandomGUID());
    map->renderData->SetName(map->gameObject()->Name() + " Render Data");
    for (const RoomHandler* room : rooms) {
        IntVector2 base = room->area->basePosition;
        BuildRuntimeTiles(map, base - kTileCorner, base + room->area->dimensions + IntVector2(kTileMargin, 5));
    }
    ShowRuntimeTilemap(map, origin - kTileCorner);
    // A separate round, so that the tiles of the whole cluster are built before any light
    // decoration is placed.
    for (RoomHandler* room : rooms) {
        IntVector2 base = room->area->basePosition;
        ForEachPosition(base, base + room->area->dimensions + IntVector2(0, 2), [&](IntVector2 position) {
            if (CellData* cell = (*data)[position])
                SPKInteriorDecorator::PlaceLightDecorationForCell(this, map, cell, position);
        });
    }
    FinishRuntimeRooms(rooms, map, origin, extent);
    return rooms;
}

void Dungeon::ConnectClusteredRuntimeRooms(RoomHandler* first, RoomHandler* second,
                                           PrototypeDungeonRoom* firstPrototype, PrototypeDungeonRoom* secondPrototype,
                                           int firstRoomExitIndex, int secondRoomExitIndex) {
    constexpr int kAdditionalLength = 3;
    // New exit data for each link, so the links and the added length aren't kept in the prototype,
    // which other rooms may share.
    auto firstExit = New<RuntimeRoomExitData>(firstPrototype->exitData.exits.at(firstRoomExitIndex));
    auto secondExit = New<RuntimeRoomExitData>(secondPrototype->exitData.exits.at(secondRoomExitIndex));
    first->RegisterConnectedRoom(second, firstExit);
    second->RegisterConnectedRoom(first, secondExit);
    first->childRooms.push_back(second);
    second->parentRoom = first;
    firstExit->linkedExit = secondExit;
    secondExit->linkedExit = firstExit;
    firstExit->additionalExitLength = secondExit->additionalExitLength = kAdditionalLength;
}

// --- Bare floor, whose looks come from a template ---

RoomHandler* Dungeon::AddRuntimeRoom(IntVector2 dimensions, GameObject* roomPrefab) {
    constexpr int kArenaMargin = 10;
    // The margin lies only to the left and below: with a width of 100 and 30 by 20 cells, the base
    // is (110, 10), the new width is 140, and the room ends at the grid's right edge. No cells are
    // made in the margin.
    IntVector2 base(Width() + kArenaMargin, kArenaMargin);
    GrowGrid(Width() + dimensions.x + kArenaMargin, dimensions.y + kArenaMargin);
    Ref<RoomHandler> room = MakeRuntimeRoom(base, dimensions, nullptr);
    ForEachPosition(base, base + dimensions, [&](IntVector2 cell) {
        MakeRuntimeCell(cell, room, cell).type = CellType::FLOOR;
        room->RuntimeStampCellComplex(cell.x, cell.y, CellType::FLOOR, DiagonalWallType::NONE);
    });
    data->rooms.push_back(room);
    GameObject::Instantiate(roomPrefab, base.ToVector3());
    DeadlyDeadlyGoopManager::ReinitializeData();
    return room;
}

// --- A copy of a part of the floor ---

static void CopyTile(const spkTileMap& from, IntVector2 source, spkTileMap& to, IntVector2 target) {
    // Beyond the main map there is nothing to copy, and the target tile stays as it was.
    if (!source.IsWithin({}, {from.width - 1, from.height - 1})) return;
    for (size_t i = 0; i < std::min(from.layers.size(), to.layers.size()); ++i)
        if (!from.layers[i]->IsEmpty())
            to.layers[i]->SetRawTile(target.x, target.y, from.layers[i]->GetRawTile(source.x, source.y));
    int place;
    const ColorChannel::Chunk* colors = from.colorChannel->FindChunkAndCoordinate(source.x, source.y, place);
    if (!colors || colors->colorOverrides.empty()) return;
    const auto& [bottomLeft, bottomRight, topLeft, topRight] = colors->colorOverrides[place];
    to.colorChannel->SetTileColorGradient(target.x, target.y, bottomLeft, bottomRight, topLeft, topRight);
}

// Whether the tiles of a cell show a passage that the copy hasn't got.
static bool ShowsOtherRoom(const DungeonData& data, const CellData& cell, const RoomHandler* sourceRoom) {
    // Walls are judged by cells further down in their column: a face wall at height 10 by the one
    // at 8, a cell of type WALL at 10 by the one at 7.
    auto isExit = [&](int below) {
        const CellData* other = data[cell.position - IntVector2(0, below)];
        return other && other->isExitCell;
    };
    bool isWall = cell.type == CellType::WALL, isFace = cell.IsAnyFaceWall();
    const CellData* below = data[cell.position + IntVector2::Down()];
    return cell.isExitCell || (sourceRoom && cell.parentRoom != sourceRoom) || (isFace && isExit(2)) ||
           (isWall && isExit(3)) ||
           (cell.type == CellType::FLOOR && below && (below->isExitCell || below->GetExitNeighbor())) ||
           ((isFace || isWall) && cell.GetExitNeighbor());
}

RoomHandler* Dungeon::RuntimeDuplicateChunk(IntVector2 basePosition, IntVector2 dimensions, int tilemapExpansion,
                                            RoomHandler* sourceRoom, bool ignoreOtherRoomCells) {
    int margin = tilemapExpansion + kTileMargin;
    IntVector2 border(margin, margin), tileBorder(tilemapExpansion, tilemapExpansion);
    // The shift leads from the copy to its source. With an expansion of 1, a width of 100 and a
    // source at (40, 30), the margin is 4, the base (104, 4) and the shift (-64, 26), so (104, 4)
    // reads (40, 30).
    IntVector2 base(Width() + margin, margin), shift = basePosition - base;
    GrowGrid(Width() + dimensions.x + 2 * margin, dimensions.y + 2 * margin);
    Ref<RoomHandler> room = MakeRuntimeRoom(base, dimensions, nullptr);
    const GameObject* rooms = FindObject("_Rooms");
    room->hierarchyParent =
        GameObject::Create("Room_ChunkDuplicate", rooms ? rooms->transform() : nullptr)->transform();

    // Cells reach 3 further than the tiles on each side. A position becomes plain wall if it has
    // no source, if the source is nearest to another room, or if it is an exit and
    // ignoreOtherRoomCells is set. Without a sourceRoom no cell counts as another room's.
    ForEachPosition(base - border, base + dimensions + border, [&](IntVector2 position) {
        CellData* source = (*data)[position + shift];
        CellData& target = MakeRuntimeCell(position, room, position - base + tileBorder);
        target.occlusionData.overrideOcclusion = true;
        bool isOtherRoom = source && sourceRoom && source->nearestRoom != sourceRoom;
        if (isOtherRoom || (source && ignoreOtherRoomCells && source->isExitCell)) {
            // Nothing will be copied for this cell, so it takes its visual type from the source
            // room here.
            if (sourceRoom) target.cellVisualData.roomVisualTypeIndex = sourceRoom->RoomVisualSubtype;
            source = nullptr;
        }
        room->RuntimeStampCellComplex(position.x, position.y, source ? source->type : CellType::WALL,
                                      DiagonalWallType::NONE);
        if (!source) return;
        target.isExitCell = source->isExitCell;
        target.distanceFromNearestRoom = source->distanceFromNearestRoom;
        target.cellVisualData.CopyFrom(source->cellVisualData);
        if (source->cellVisualData.containsLight && source->cellVisualData.lightObject)
            data->ReplicateLighting(source, &target);
    });
    data->rooms.push_back(room);

    IntVector2 mapSize = dimensions + tileBorder * 2;
    spkTileMap* map = MakeRuntimeTilemap(mapSize, mapSize.y);
    // Needs the cells of the round above. A tile that shows a passage the copy lacks is built
    // afresh from the new cells; the others are taken over as the main map has them now.
    ForEachPosition(base - tileBorder, base + dimensions + tileBorder, [&](IntVector2 position) {
        const CellData* source = (*data)[position + shift];
        if (ignoreOtherRoomCells && source && ShowsOtherRoom(*data, *source, sourceRoom))
            m_assembler->BuildTileIndicesForCell(this, map, position.x, position.y);
        else
            CopyTile(*m_tilemap, position + shift, *map, position - base + tileBorder);
    });
    ShowRuntimeTilemap(map, base - tileBorder);
    // The room gets its map before the cleanup, in the same order as in FinishRuntimeRooms.
    room->OverrideTilemap = map;
    room->PostGenerationCleanup();
    DeadlyDeadlyGoopManager::ReinitializeData();
    return room;
}
