/*
 * Describes the passage between two rooms: its cells, directions, reference points, visibility and
 * the decoration around it. The upstream and the downstream side have their own cells and exit
 * data, and the methods that take a room choose the side by comparing it with the two rooms. An
 * exit may be missing on one side, and several methods then fall back on the other. Visibility
 * asks IsVisibleFromRoom for the players' rooms, while ProcessExitDecorables and
 * ProcessWestvrelData change the floor around the mouths.
 */
#include "dungeon/rooms/RuntimeExitDefinition.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(RuntimeExitDefinition, Object);

using enum DungeonDataDirection;

// Null for a room that is neither of the two, so the caller must check. The pointer leads into
// this object and is good only as long as it lives.
const RuntimeExitDefinition::Cells* RuntimeExitDefinition::GetCellsForRoom(const RoomHandler* room) const {
    return room == upstreamRoom ? &m_upstreamCells : room == downstreamRoom ? &m_downstreamCells : nullptr;
}

const RuntimeExitDefinition::Cells* RuntimeExitDefinition::GetCellsForOtherRoom(const RoomHandler* room) const {
    return room == upstreamRoom ? &m_downstreamCells : room == downstreamRoom ? &m_upstreamCells : nullptr;
}

// IntermediaryCells aren't asked, so a cell that lies only there gives false, although
// RemovePosition clears it from there too.
bool RuntimeExitDefinition::ContainsPosition(IntVector2 cell) const {
    return m_upstreamCells.Contains(cell) || m_downstreamCells.Contains(cell);
}

void RuntimeExitDefinition::RemovePosition(IntVector2 cell) {
    m_upstreamCells.Remove(cell);
    m_downstreamCells.Remove(cell);
    IntermediaryCells.Remove(cell);
}

// --- Directions and places ---

DungeonDataDirection RuntimeExitDefinition::GetDirectionFromRoom(const RoomHandler* room) const {
    if (room != upstreamRoom && room != downstreamRoom) {
        Log::Error("This should never happen.");
        // Matches none of the four directions, so GetExitLine ends in its own error branch with
        // it.
        return DungeonDataDirection(-1);
    }
    const RuntimeRoomExitData* own = room == upstreamRoom ? upstreamExit : downstreamExit;
    const RuntimeRoomExitData* other = room == upstreamRoom ? downstreamExit : upstreamExit;
    if (own) return own->referencedExit->exitDirection;
    // A side without exit data looks the opposite way to the other: if that exit goes NORTH, this
    // is SOUTH. At least one of the two must therefore be there.
    return DungeonData::InvertDirection(other->referencedExit->exitDirection);
}

void RuntimeExitDefinition::GetExitLine(const RoomHandler* room, Vector2& p1, Vector2& p2) const {
    constexpr float kWidth = 2;
    // A cell's position is its lower left corner, so NORTH and EAST add one to reach the far edge.
    // From cell (10, 5) the line runs (10, 6) to (12, 6) for NORTH, (11, 5) to (11, 7) for EAST
    // and (10, 5) to (12, 5) for SOUTH.
    p1 = room->GetCellAdjacentToExit(this).ToVector2();
    DungeonDataDirection direction = GetDirectionFromRoom(room);
    if (direction == NORTH) p1 += Vector2::Up();
    if (direction == EAST) p1 += Vector2::Right();
    if (direction == NORTH || direction == SOUTH) {
        p2 = p1 + Vector2(kWidth, 0);
    } else if (direction == EAST || direction == WEST) {
        p2 = p1 + Vector2(0, kWidth);
    } else {
        Log::Error("This should never happen.");
        p2 = {};
    }
}

IntVector2 RuntimeExitDefinition::GetLinearMidpoint(const RoomHandler* room) const {
    if (room != upstreamRoom && room != downstreamRoom) {
        Log::Error("SHOULD NEVER OCCUR. LIGHTING PLACEMENT ERROR.");
        return {};
    }
    const RuntimeRoomExitData* own = room == upstreamRoom ? upstreamExit : downstreamExit;
    const RuntimeRoomExitData* other = room == upstreamRoom ? downstreamExit : upstreamExit;
    // The room's own exit must exist here; only the other may be missing.
    if (own->jointedExit || !other) return own->ExitOrigin() - IntVector2::One();
    // Halves the length of both exits together, rounded down: 4 and 7 give 5, counted along this
    // room's exit.
    int halfway = (own->TotalExitLength() + other->TotalExitLength()) / 2;
    return own->referencedExit->GetExitOrigin(halfway) - IntVector2::One();
}

// The lowest and the highest cell on both axes.
static std::pair<IntVector2, IntVector2> BoundsOf(const RuntimeExitDefinition::Cells& cells) {
    // Without any cells low stays at the maximum and high at the minimum, so the result has
    // meaning only for a set that isn't empty.
    IntVector2 low = IntVector2::MaxValue(), high = IntVector2::MinValue();
    for (IntVector2 cell : cells) {
        low = IntVector2::Min(low, cell);
        high = IntVector2::Max(high, cell);
    }
    return {low, high};
}

// For cells with x from 4 to 5 and y from 10 to 12 this gives (4, 13) for NORTH, just past the top
// row, (5, 10) for EAST and (4, 10) for SOUTH and WEST.
static IntVector2 BaseOf(const RuntimeExitDefinition::Cells& cells, DungeonDataDirection direction) {
    auto [low, high] = BoundsOf(cells);
    switch (direction) {
        case NORTH: return {low.x, high.y + 1};
        case EAST: return {high.x, low.y};
        case SOUTH:
        case WEST: return low;
        default: return {};
    }
}

static IntVector2 NearestToDoor(const RuntimeExitDefinition::Cells& cells, DungeonDataDirection direction) {
    // The smallest key wins: first the place along the exit's direction, negated for SOUTH and
    // WEST, then the lower coordinate across it. Of (4, 10), (5, 10) and (4, 11), NORTH picks (4,
    // 10) and SOUTH (4, 11).
    auto key = [direction](IntVector2 cell) -> std::pair<int, int> {
        switch (direction) {
            case NORTH: return {cell.y, cell.x};
            case EAST: return {cell.x, cell.y};
            case SOUTH: return {-cell.y, cell.x};
            default: return {-cell.x, cell.y};
        }
    };
    IntVector2 nearest;
    bool isFirst = true;
    // The first cell is taken without a comparison, since nearest holds no real cell yet.
    for (IntVector2 cell : cells)
        if (std::exchange(isFirst, false) || key(cell) < key(nearest)) nearest = cell;
    return nearest;
}

IntVector2 RuntimeExitDefinition::GetUpstreamBasePosition() const {
    // Pairs the cells of one side with the direction of the exit across from it, whereas
    // GetUpstreamNearDoorPosition pairs them with their own exit.
    if (downstreamExit) return BaseOf(m_upstreamCells, downstreamExit->referencedExit->exitDirection);
    return upstreamExit ? BaseOf(m_downstreamCells, upstreamExit->referencedExit->exitDirection) : IntVector2();
}

IntVector2 RuntimeExitDefinition::GetDownstreamBasePosition() const {
    // With a procedural upstream room, or no upstream exit, one position serves both sides.
    if (upstreamRoom->area->IsProceduralRoom || !upstreamExit) return GetUpstreamBasePosition();
    return BaseOf(m_downstreamCells, upstreamExit->referencedExit->exitDirection);
}

IntVector2 RuntimeExitDefinition::GetUpstreamNearDoorPosition() const {
    if (upstreamExit) return NearestToDoor(m_upstreamCells, upstreamExit->referencedExit->exitDirection);
    return downstreamExit ? NearestToDoor(m_downstreamCells, downstreamExit->referencedExit->exitDirection)
                          : IntVector2();
}

IntVector2 RuntimeExitDefinition::GetDownstreamNearDoorPosition() const {
    if (upstreamRoom->area->IsProceduralRoom || !downstreamExit) return GetUpstreamNearDoorPosition();
    return NearestToDoor(m_downstreamCells, downstreamExit->referencedExit->exitDirection);
}

// --- Visibility ---

bool RuntimeExitDefinition::IsVisibleFromRoom(const RoomHandler* room) const {
    // Comes before the test of the room, so with textured occlusion even a room that isn't joined
    // here gets true.
    if (Pixelator* pixelator = Pixelator::Instance(); pixelator && pixelator->UseTexturedOcclusion) return true;
    const bool isUpstream = room == upstreamRoom;
    if (!isUpstream && room != downstreamRoom) return false;
    if (!linkedDoor) {
        const SecretRoomManager* secret = (isUpstream ? downstreamRoom : upstreamRoom)->secretRoomManager;
        // Without a door, a secret room on the far side decides by being open. Otherwise the
        // passage shows from the downstream room only, so just one side claims it.
        return secret ? secret->IsOpen() : !isUpstream;
    }
    const bool isDoorOpen = linkedDoor->IsOpenForVisibilityTest();
    const bool isDoorUpstream = m_upstreamCells.Contains(ToIntVector2(linkedDoor->transform()->Position()));
    const DungeonDoorSubsidiaryBlocker* blocker = linkedDoor->subsidiaryBlocker;
    const DungeonDoorController* subDoor = linkedDoor->subsidiaryDoor;
    if (!blocker && !subDoor) {
        const Cells& ownCells = isUpstream ? m_upstreamCells : m_downstreamCells;
        // A lone closed door hides the passage from the side whose cells it stands in; the other
        // side still sees it.
        return isDoorOpen || !ownCells.Contains(ToIntVector2(linkedDoor->transform()->Position()));
    }
    // The barrier on this side decides.
    const bool isOtherOpen = (blocker && !blocker->isSealed) || (subDoor && subDoor->IsOpenForVisibilityTest());
    // If the door stands upstream and is open while the blocker is sealed, the upstream room sees
    // the passage and the downstream room doesn't.
    return isUpstream == isDoorUpstream ? isDoorOpen : isOtherOpen;
}

RoomHandlerVisibilityStatus RuntimeExitDefinition::Visibility() const {
    // Whoever stands in the occluder cells sees the exit whatever room he counts as being in. One
    // such player is enough for CURRENT.
    const auto isSeenBy = [this](const PlayerController* player) {
        return ExitOccluderCells.Contains(ToIntVector2(player->transform()->Position())) ||
               IsVisibleFromRoom(player->CurrentRoom());
    };
    return std::ranges::any_of(PlayersHere(), isSeenBy) ? RoomHandlerVisibilityStatus::CURRENT
                                                        : RoomHandlerVisibilityStatus::OBSCURED;
}

// --- Decoration ---

// Beside the mouth of the exit, what tells of the room behind it.
static void PlaceExitDecorables(const RoomHandler* targetRoom, const RuntimeRoomExitData* targetExit,
                                RoomHandler* otherRoom) {
    constexpr int kIntoRoom = 3;
    if (!otherRoom) return;
    const CellArea& other = *otherRoom->area;
    // Set before the checks below, so the room keeps its lantern even if nothing is placed at this
    // exit. A decoration from the prototype still goes before it.
    if (other.PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SPECIAL &&
        other.PrototypeRoomSpecialSubcategory == PrototypeDungeonRoomRoomSpecialSubCategory::WEIRD_SHOP)
        otherRoom->OptionalDoorTopDecorable = ResourceCache::Acquire("Global Prefabs/Purple_Lantern");
    if (!targetExit || !targetRoom || targetRoom->IsSecretRoom() || otherRoom->IsSecretRoom() || !other.prototypeRoom())
        return;
    GameObject* decoration = other.prototypeRoom()->doorTopDecorable;
    if (!decoration) decoration = otherRoom->OptionalDoorTopDecorable;
    if (!decoration) return;

    DungeonDataDirection direction = targetExit->referencedExit->exitDirection;
    // Turns the exit's origin into a floor position and steps three cells back into the room; the
    // offsets count from there. For a NORTH exit at y 20 the base is at 17, and 3.5 more gives
    // 20.5, before the prefab's own position is added.
    IntVector2 base = targetExit->referencedExit->GetExitOrigin(0) - IntVector2::One() +
                      targetRoom->area->basePosition - DungeonData::GetIntVector2FromDirection(direction) * kIntoRoom;
    Vector2 first, second;
    switch (direction) {
        case NORTH: first = {-1.5f, 3.5f}, second = {2.5f, 3.5f}; break;
        case EAST: first = {1.5f, 2.75f}, second = {3.5f, 2.75f}; break;  // on the wall behind the way
        case SOUTH: first = {-1.5f, 0.5f}, second = {2.5f, 0.5f}; break;
        case WEST: first = {-1.5f, 2.75f}, second = {-3.5f, 2.75f}; break;
        default: break;
    }
    auto place = [&](Vector2 offset) {
        GameObject::Instantiate(decoration, Vector3(base.ToVector2() + offset) + decoration->transform()->Position());
    };
    // Two separate draws: 40% get only the first place, 80% of the other 60%, so 48%, only the
    // second, and the last 12% both.
    if (Random::Value() < 0.4f) return place(first);
    if (Random::Value() < 0.8f) return place(second);
    place(first);
    place(second);
}

void RuntimeExitDefinition::ProcessExitDecorables() {
    // A secret room on either side keeps both mouths bare, so no decoration gives it away.
    for (const RoomHandler* room : {upstreamRoom.Get(), downstreamRoom.Get()})
        if (room &&
            (room->secretRoomManager || room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET))
            return;
    PlaceExitDecorables(upstreamRoom, upstreamExit, downstreamRoom);
    PlaceExitDecorables(downstreamRoom, downstreamExit, upstreamRoom);
}

void RuntimeExitDefinition::ProcessWestvrelData() {
    constexpr int kIntoRoom = 2;
    // The trait is tested first, so the flag is set only on a floor that has it. After that a
    // second call does nothing.
    if (!RunFloor::Current().Has(FloorTrait::Facades) || std::exchange(m_westvrelProcessed, true)) return;
    auto process = [&](const RuntimeRoomExitData* exit, const RoomHandler* room, const RoomHandler* other) {
        // Only a NORTH exit from a room of subtype 0 into one of another subtype counts. The two
        // calls below ask for opposite subtypes, so at most one of them marks anything.
        if (!exit || exit->referencedExit->exitDirection != NORTH || !room || !other || room->RoomVisualSubtype != 0 ||
            other->RoomVisualSubtype == 0)
            return;
        ProcessWestvrelSection(exit->referencedExit->GetExitOrigin(0) - IntVector2::One() + room->area->basePosition -
                                   IntVector2::Up() * kIntoRoom,
                               other->RoomVisualSubtype);
    };
    process(upstreamExit, upstreamRoom, downstreamRoom);
    process(downstreamExit, downstreamRoom, upstreamRoom);
}

// Marks the wall to both sides of an exit in which the look changes.
void RuntimeExitDefinition::ProcessWestvrelSection(IntVector2 exitConnection, int visualType) const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    auto mark = [visualType](CellData& cell) {
        cell.cellVisualData.IsFacewallForInteriorTransition = true;
        cell.cellVisualData.InteriorTransitionIndex = visualType;
    };
    auto markColumn = [&](CellData& lowest) {
        mark(lowest);
        // Climbs from the lower face wall as long as the wall goes on and belongs to one of the
        // two rooms. A cell with nothing in bounds above it ends the climb unmarked.
        for (CellData* cell = data[lowest.position + IntVector2::Up()];
             cell && (cell->IsUpperFacewall() || cell->type == CellType::WALL) &&
             (cell->nearestRoom == upstreamRoom || cell->nearestRoom == downstreamRoom) &&
             data.CheckInBounds(cell->position + IntVector2::Up());
             cell = data[cell->position + IntVector2::Up()])
            mark(*cell);
    };
    // Gives how many were marked.
    auto walk = [&](IntVector2 start, IntVector2 step) {
        int count = 0;
        for (CellData* cell = data[start]; cell && cell->IsLowerFaceWall(); cell = data[cell->position + step]) {
            markColumn(*cell);
            ++count;
        }
        return count;
    };
    // The opening is two cells wide, at x and x + 1, so the walls begin at x - 1 and x + 2.
    IntVector2 left = exitConnection + IntVector2::Left(), right = exitConnection + IntVector2(2, 0);
    int leftCount = walk(left, IntVector2::Left()), rightCount = walk(right, IntVector2::Right());
    if (leftCount + rightCount == 0) return;
    // Marks the row below, from the outermost wall on the left to that on the right and across the
    // opening. With the exit at x 10, 3 walls on the left and 2 on the right, it runs from 7 to
    // 13. A side without walls still gives its first cell, as max keeps the count from going below
    // zero.
    for (int x = left.x - std::max(leftCount - 1, 0); x <= right.x + std::max(rightCount - 1, 0); ++x)
        if (CellData* cell = data.GetCellSafe(x, exitConnection.y - 1)) mark(*cell);
}
