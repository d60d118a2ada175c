/*
 * Draws the dungeon's rooms onto the minimap's tilemap and keeps the icons that hint at rooms not
 * yet entered. A reveal runs as a routine: it waits until the map may be drawn, collects the
 * room's cells, lays floor and exits, then walls, then hints and icons. Drawing only writes tiles;
 * m_shouldBuildTilemap then asks for a rebuild. Reveals share m_revealProcessedMap and
 * cachedAllCells, so one drawing pass must end before another begins. Methods for many rooms start
 * a routine for each room and ask for one rebuild a frame later.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Camera.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "ui/Minimap.h"

using VisibilityStatus = RoomHandler::VisibilityStatus;

namespace {
// Sprites of the map's tiles, which NamedTileGrid doesn't find.
constexpr int kFloorTile = 49, kCurrentFloorTile = 50, kNoTile = -1;
// The values index the tilemap's layers. With two of them an exit cell can carry a wall tile on
// kFloors and its door piece on kExits at once.
enum MapLayer { kFloors, kExits };

const DungeonData& Floor() { return *GameManager::Instance()->Dungeon()->data; }

bool IsSomebodyIn(const RoomHandler* room) {
    return std::ranges::any_of(PlayersHere(), [=](const PlayerController* p) { return p->CurrentRoom() == room; });
}

bool IsShutBehind(const DungeonDoorController& door) { return door.OneWayDoor && door.IsSealed(); }
}  // namespace

void Minimap::ProcessedCells::Begin(int width, int height) {
    m_width = width;
    m_height = height;
    m_isProcessed.assign(width * height, false);
}
bool Minimap::ProcessedCells::IsInside(IntVector2 cell) const {
    return cell.x >= 0 && cell.y >= 0 && cell.x < m_width && cell.y < m_height;
}
// Marks a cell and tells whether that was new. A cell outside the grid yields false just as a
// repeated one does, so callers may step over the floor's edge and skip both cases with one test.
bool Minimap::ProcessedCells::Add(IntVector2 cell) {
    if (!IsInside(cell)) return false;
    // auto has to refer into the grid here, as the proxy of a vector of bool does. A plain copy
    // would take the mark and leave the grid unchanged.
    auto isProcessed = m_isProcessed[cell.y * m_width + cell.x];
    const bool isNew = !isProcessed;
    isProcessed = true;
    return isNew;
}

// --- The floor's grid ---

void Minimap::InitializeMinimap(DungeonData* data) {
    constexpr Color kTint(1, 1, 1, 0.75f);
    constexpr float kCameraDistance = 5;
    if (PreventMinimap()) return;
    const int width = data->Width(), height = data->Height();
    SPKDungeonAssembler::RuntimeResizeTileMap(tilemap, width, height, tilemap->partitionSizeX, tilemap->partitionSizeY);
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y) AssignColorToTile(x, y, kFloors, kTint, tilemap);
    tilemap->ForceBuild();
    // The camera looks at the middle of the floor: with 100 by 80 cells it stands 50 cells right
    // of the map's origin, 40 above it and 5 in front.
    m_cameraBasePosition = tilemap->transform()->Position() +
                           Vector3(IntVector2(width, height).ToVector2() * (kCellSize / 2)) +
                           Vector3(0, 0, -kCameraDistance);
    cameraRef->transform()->SetPosition(m_cameraBasePosition);
}

void Minimap::AssignColorToTile(int ix, int iy, int layer, Color color, spkTileMap* map) {
    if (!map->HasColorChannel()) map->CreateColorChannel();
    map->data->Layers()[layer]->useColor = true;
    map->colorChannel->SetColor(ix, iy, color);
}

// --- One room ---

void Minimap::RevealMinimapRoom(RoomHandler* revealedRoom, bool force, bool doBuild, bool isCurrentRoom) {
    if (!revealedRoom->OverrideTilemap)
        StartRoutine(RevealMinimapRoomInternal(revealedRoom, force, doBuild, isCurrentRoom));
}

void Minimap::DeflagPreviousRoom(RoomHandler* previousRoom) {
    // Redraws the room with plain floor tiles instead of the current room's. Without force the
    // routine draws only a room that is CURRENT, which one just left need not be.
    if (!PreventMinimap()) RevealMinimapRoom(previousRoom, true, true, false);
}

Routine Minimap::RevealMinimapRoomInternal(Ref<RoomHandler> revealedRoom, bool force, bool doBuild,
                                           bool isCurrentRoom) {
    // Set before the first wait, so that DrawUnknownRoomSquare passes over this room while its
    // drawing is still pending.
    revealedRoom->SetRevealedOnMap(true);
    co_await NextFrame();
    HandleInitialization();
    // Who enters is often spoken to at once.
    while (!force && TemporarilyPreventMinimap.Value() && revealedRoom &&
           revealedRoom->visibility() == VisibilityStatus::CURRENT)
        co_await NextFrame();
    if (!revealedRoom || PreventMinimap() || (revealedRoom->visibility() != VisibilityStatus::CURRENT && !force))
        co_return;

    // From here to ShowIcons nothing waits. Several reveals can be under way at once and use the
    // same members, so a co_await in between would let one overwrite the cells and marks of
    // another.
    m_revealProcessedMap.Begin(Floor().Width(), Floor().Height());
    cachedAllCells.clear();
    revealedRoom->GetCellsAndAllConnectedExitsSlow(cachedAllCells, false);
    // Of a room that nobody has entered only the outline shows.
    const bool isOutline = revealedRoom->visibility() == VisibilityStatus::OBSCURED;
    DrawFloor(*revealedRoom, isOutline ? kNoTile : isCurrentRoom ? kCurrentFloorTile : kFloorTile);
    DrawWalls(*revealedRoom);
    if (!force) HintAtNeighbors(revealedRoom);
    ShowIcons(revealedRoom);
    co_await NextFrame();
    if (doBuild) m_shouldBuildTilemap = true;
}

void Minimap::DrawFloor(const RoomHandler& room, int floorTile) {
    for (IntVector2 position : cachedAllCells) {
        const CellData* cell = Floor()[position];
        // These cells stay unmarked, as exits do, so DrawWalls still meets them beside the floor
        // and can draw them as walls. That keeps secret rooms and mimics' hideouts from showing.
        if (!cell || cell->isSecretRoomCell || cell->isWallMimicHideout) continue;
        if (cell->isExitCell) {
            DrawExit(*cell);
        } else {
            m_revealProcessedMap.Add(position);
            tilemap->SetTile(position.x, position.y, kFloors, floorTile);
        }
    }
}

void Minimap::DrawExit(const CellData& cell) {
    const DungeonDoorController* door = cell.exitDoor;
    const bool isShut = door && (door->isLocked || IsShutBehind(*door));
    std::array<bool, 8> walls;
    for (int i = 0; i < 8; ++i) walls[i] = Floor().isWall(cell.position + IntVector2::CardinalsAndOrdinals()[i]);
    const TileIndexGrid& tiles = isShut ? *redIndexGrid : *darkIndexGrid;
    tilemap->SetTile(cell.position.x, cell.position.y, kExits, tiles.GetIndexGivenEightSides(walls));
}

void Minimap::DrawWalls(const RoomHandler& room) {
    for (IntVector2 position : cachedAllCells) {
        for (IntVector2 direction : IntVector2::CardinalsAndOrdinals()) {
            const IntVector2 beside = position + direction;
            // Add refuses the floor cells marked by DrawFloor, cells already met from another
            // side, and cells outside the floor. So the lookup below stays in bounds, and a wall
            // is drawn at most once in a reveal.
            if (!m_revealProcessedMap.Add(beside)) continue;
            const CellData* cell = Floor()[beside];
            if (cell && (cell->isWallMimicHideout || cell->type == CellType::WALL || cell->isExitCell ||
                         cell->isSecretRoomCell))
                DrawWall(room, *cell);
        }
    }
}

void Minimap::DrawWall(const RoomHandler& room, const CellData& cell) {
    const CellNeighbors neighbors = Floor().GetCellNeighbors(&cell, true);
    // The next room keeps its own wall.
    if (std::ranges::any_of(neighbors, [&](const CellData* beside) {
            // Exit cells of another room are exempt, so they alone don't keep the wall beside a
            // passage from being drawn.
            return beside && beside->type == CellType::FLOOR && beside->parentRoom != &room && !beside->isExitCell;
        }))
        return;
    auto isOpen = [](const CellData* beside) {
        // Exits and mimics' hideouts count as closed, like walls, so the border runs on past them
        // without a gap. A missing neighbor is closed as well.
        return beside && beside->type != CellType::WALL && !beside->isExitCell && !beside->isWallMimicHideout;
    };
    const bool isOutline = room.visibility() == VisibilityStatus::OBSCURED;
    const TileIndexGrid& tiles = isOutline ? *CurrentRoomBorderIndexGrid : *indexGrid;
    tilemap->SetTile(cell.position.x, cell.position.y, kFloors, tiles.GetIndexGivenSides(neighbors.cells, isOpen));
}

void Minimap::ShowIcons(RoomHandler* room) {
    ForgetUnknownIcon(room);
    if (const std::vector<Ref<GameObject>>* icons = roomToIconsMap.Find(room))
        for (GameObject* icon : *icons)
            if (icon) icon->SetActive(true);
    if (const Ref<GameObject>* icon = roomToTeleportIconMap.Find(room)) {
        (*icon)->SetActive(true);
        UpdateTeleporterIconForRoom(room);
    }
}

void Minimap::ForgetUnknownIcon(RoomHandler* room) {
    const Ref<GameObject>* icon = roomToUnknownIconMap.Find(room);
    if (!icon) return;
    if (*icon) (*icon)->Destroy();
    roomToUnknownIconMap.Remove(room);
}

// --- Where ways lead ---

void Minimap::HintAtNeighbors(RoomHandler* room) {
    for (RoomHandler* adjacent : std::vector(room->connectedRooms)) {
        if (adjacent->visibility() != VisibilityStatus::OBSCURED) continue;
        const RuntimeExitDefinition* exit = room->GetExitDefinitionForConnectedRoom(adjacent);
        const DungeonDoorController* door = exit ? exit->linkedDoor.Get() : nullptr;
        // A locked door gives a red square with a lock, a sealed one-way door a red square with
        // the blocked icon, and any other way a plain square with the unknown icon, unless the
        // room brings an icon of its own.
        const bool isLocked = door && door->isLocked, isShut = door && (isLocked || IsShutBehind(*door));
        DrawUnknownRoomSquare(room, adjacent, true, isShut ? redIndexGrid->centerIndices.GetIndexByWeight() : kNoTile,
                              isLocked);
    }
}

void Minimap::DrawUnknownRoomSquare(RoomHandler* current, RoomHandler* adjacent, bool doBuild, int overrideCellIndex,
                                    bool isLockedDoor) {
    if (PreventMinimap() || adjacent->IsSecretRoom() || adjacent->RevealedOnMap()) return;
    const RuntimeExitDefinition* exit = adjacent->GetExitDefinitionForConnectedRoom(current);
    const IntVector2 cell = exit ? adjacent->GetCellAdjacentToExit(exit) : IntVector2();
    // A zero cell stands for no place to draw at. As a missing exit also gives zero, exit can't be
    // null below this line.
    if (cell == IntVector2()) return;
    // The square is 4 by 4 and reaches further right and up: cell (10, 20) fills x from 9 to 12
    // and y from 19 to 22. What lies beyond the floor is left out.
    for (int x = cell.x - 1; x <= cell.x + 2; ++x)
        for (int y = cell.y - 1; y <= cell.y + 2; ++y)
            if (Floor().CheckInBounds(x, y))
                tilemap->SetTile(x, y, kFloors, overrideCellIndex == kNoTile ? kFloorTile : overrideCellIndex);

    constexpr IntVector2 kLeft(-1, 0), kBelow(0, -1);
    const RuntimePrototypeRoomData* prototype = adjacent->area->runtimePrototypeData;
    if (!adjacent->area->IsProceduralRoom && prototype && prototype->associatedMinimapIcon) {
        const RuntimeRoomExitData* own = exit->upstreamRoom == adjacent ? exit->upstreamExit : exit->downstreamExit;
        const IntVector2 outward =
            own ? DungeonData::GetIntVector2FromDirection(own->referencedExit->exitDirection) : IntVector2();
        AddUnknownIcon(adjacent, prototype->associatedMinimapIcon, cell + kLeft);
        // The lock is moved clear of the room's icon along the exit's direction. For cell (10, 20)
        // and outward (0, 1) it stands at (10, 25); with no exit data outward is zero, which gives
        // (10, 19).
        if (isLockedDoor) AddUnknownIcon(adjacent, "Minimap_Locked_Icon", cell + kBelow + outward * 6);
    } else if (isLockedDoor) {
        AddUnknownIcon(adjacent, "Minimap_Locked_Icon", cell + kBelow);
    } else {
        AddUnknownIcon(adjacent, overrideCellIndex == kNoTile ? "Minimap_Unknown_Icon" : "Minimap_Blocked_Icon",
                       cell + kLeft);
    }
}

void Minimap::AddUnknownIcon(RoomHandler* room, const char* iconName, IntVector2 cell) {
    AddUnknownIcon(room, OrvikResources::Load(iconName), cell);
}

void Minimap::AddUnknownIcon(RoomHandler* room, const GameObject* icon, IntVector2 cell) {
    // Tested before the map is touched, since operator[] would leave an empty entry for the room.
    if (!icon) return;
    Ref<GameObject>& first = roomToUnknownIconMap[room];
    GameObject* copy = GameObject::Instantiate(icon, transform());
    copy->transform()->SetPosition(PlaceOf(cell));
    // The map holds only the room's first icon. Later ones hang below it, so destroying the first
    // takes them along.
    if (first)
        copy->transform()->SetParent(first->transform());
    else
        first = copy;
}

// --- Many rooms ---

void Minimap::RevealAllRooms(bool revealSecretRooms) {
    if (PreventMinimap()) return;
    const std::vector<Ref<RoomHandler>>& rooms = Floor().rooms;
    for (RoomHandler* room : rooms) {
        const bool isSecret = room->area->PrototypeRoomCategory == PrototypeDungeonRoom::RoomCategory::SECRET;
        if (room->connectedRooms.empty() || (isSecret && !revealSecretRooms)) continue;
        // Visibility stays as it was, so a room that is still OBSCURED appears as an outline only.
        room->SetRevealedOnMap(true);
        RevealMinimapRoom(room, true, false, IsSomebodyIn(room));
    }
    for (RoomHandler* room : rooms)
        if (!room->connectedRooms.empty()) ForgetUnknownIcon(room);
    roomToUnknownIconMap.Clear();
    StartRoutine(DelayedMarkDirty());
}

void Minimap::ShowAllRoom() {
    for (RoomHandler* room : Floor().rooms) RevealAsVisited(room);
    StartRoutine(DelayedMarkDirty());
}

void Minimap::RevealRoomsBySaveData(const std::vector<bool>& visitedData) {
    const std::vector<Ref<RoomHandler>>& rooms = Floor().rooms;
    // Entries belong to rooms by index, and a surplus on either side is ignored: 12 rooms with 10
    // entries restore at most the first 10.
    for (size_t i = 0; i < std::min(rooms.size(), visitedData.size()); ++i)
        if (visitedData[i]) RevealAsVisited(rooms[i]);
    StartRoutine(DelayedMarkDirty());
}

void Minimap::RevealAsVisited(RoomHandler* room) {
    // Visibility has to change before the reveal, which would draw an OBSCURED room as a mere
    // outline.
    if (!room->IsVisible()) room->SetVisibility(VisibilityStatus::VISITED);  // that of a player isn't left yet
    room->SetRevealedOnMap(true);
    RevealMinimapRoom(room, true, false, IsSomebodyIn(room));
}

Routine Minimap::DelayedMarkDirty() {
    // The reveals also wait a frame before they write tiles, so a flag set at once would ask for a
    // rebuild too early.
    co_await NextFrame();
    m_shouldBuildTilemap = true;
}
