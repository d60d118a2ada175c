/*
 * Works out which map cells a passage covers and where its doors stand, and later gives those
 * cells the look of the rooms. The constructor puts the two ends in order and runs FindCells,
 * which settles the door cells first, because the walk along each exit changes sides at the door.
 * Junctions, secret rooms and warp wings then adjust the sets, and occluders come last, as they
 * are built from the finished ones. StampCellVisualTypes reads the same sets at a later step of
 * building the floor.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/GameManager.h"

using enum DungeonDataDirection;

// A missing exit faces no direction, so null may be passed.
static bool Faces(const RuntimeRoomExitData* exit, DungeonDataDirection direction) {
    return exit && exit->referencedExit->exitDirection == direction;
}
static bool FacesSideways(const RuntimeRoomExitData* exit) { return Faces(exit, EAST) || Faces(exit, WEST); }

static bool IsSecret(const RoomHandler* room) {
    return room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET &&
           !room->area->IsProceduralRoom;
}

RuntimeExitDefinition::RuntimeExitDefinition(RuntimeRoomExitData* uExit, RuntimeRoomExitData* dExit,
                                             RoomHandler* upstream, RoomHandler* downstream)
    : upstreamExit(uExit), downstreamExit(dExit), upstreamRoom(upstream), downstreamRoom(downstream) {
    // Tests the parameters but swaps the members, so from here on only the members tell which end
    // is upstream. Distances of 5 upstream and 3 downstream cause a swap; equal distances, or a
    // procedural room downstream, keep the caller's order.
    if (downstream->distanceFromEntrance < upstream->distanceFromEntrance && !downstream->area->IsProceduralRoom) {
        std::swap(upstreamExit, downstreamExit);
        std::swap(upstreamRoom, downstreamRoom);
    }
    if (upstream->IsOnCriticalPath && downstream->IsOnCriticalPath) {
        isCriticalPath = true;
        for (RuntimeRoomExitData* exit : {uExit, dExit})
            if (exit) exit->isCriticalPath = true;
    }
    // Must follow the swap, since FindCells reads the members.
    FindCells(*GameManager::Instance()->Dungeon()->data);
}

// --- Cells ---

void RuntimeExitDefinition::FindCells(const DungeonData& dungeonData) {
    IntVector2 door = GetDoorPositionForExit(upstreamExit, upstreamRoom);
    std::optional<IntVector2> subDoor;
    // Stays empty for short straight passages, and WalkExit then adds nothing to
    // IntermediaryCells.
    if (RequiresSubDoor()) subDoor = GetSubDoorPositionForExit(upstreamExit, upstreamRoom);
    if (upstreamExit)
        WalkExit(dungeonData, *upstreamExit, *upstreamRoom, m_upstreamCells, m_downstreamCells, door, subDoor);
    if (downstreamExit) {
        // Walks from the other end with the sides exchanged. If the door is at this end, the first
        // walk never met it and left its cells upstream, while this one turns to the upstream set
        // just after the door.
        WalkExit(dungeonData, *downstreamExit, *downstreamRoom, m_downstreamCells, m_upstreamCells, door, subDoor);
        if (upstreamExit) AddJunction(*upstreamExit, *upstreamRoom, m_upstreamCells);
        AddJunction(*downstreamExit, *downstreamRoom, m_downstreamCells);
    }
    if (IsSecret(upstreamRoom) || IsSecret(downstreamRoom)) JoinSecretRoom(dungeonData);
    bool isWarpWing =
        (upstreamExit && upstreamExit->isWarpWingStart) || (downstreamExit && downstreamExit->isWarpWingStart);
    // Fills the box around the upstream cells: (3,4) and (5,6) give the 9 cells from x 3 to 5 and
    // y 4 to 6. The bounds are taken first, so the set doesn't grow while it is walked.
    if (isWarpWing && !m_upstreamCells.IsEmpty()) {
        IntVector2 low = IntVector2::MaxValue(), high = IntVector2::MinValue();
        for (IntVector2 cell : m_upstreamCells) {
            low = IntVector2::Min(low, cell);
            high = IntVector2::Max(high, cell);
        }
        for (int x = low.x; x <= high.x; ++x)
            for (int y = low.y; y <= high.y; ++y) m_upstreamCells.Add({x, y});
    }
    FindOccluders(dungeonData);
}

void RuntimeExitDefinition::WalkExit(const DungeonData& dungeonData, const RuntimeRoomExitData& exit,
                                     const RoomHandler& room, Cells& ownCells, Cells& otherCells, IntVector2 door,
                                     std::optional<IntVector2> subDoor) {
    constexpr int kRowsSharedWithRoom = 3;
    const CellArea& target = *downstreamRoom->area;
    // A jointed exit of length 5 that faces north gives 6 rows, or 5 again when the downstream
    // room is procedural without cells and the upstream exit doesn't face east.
    int rows = exit.TotalExitLength();
    if (exit.jointedExit && !Faces(&exit, WEST)) ++rows;
    if (!target.prototypeRoom() && target.IsProceduralRoom && target.proceduralCells.empty() &&
        !Faces(upstreamExit, EAST))
        --rows;

    IntVector2 step = DungeonData::GetIntVector2FromDirection(exit.referencedExit->exitDirection);
    // Contained cells count from 1, so (1,1) lands on the room's base position.
    IntVector2 origin = room.area->basePosition - IntVector2::One();
    bool isDoorFound = false, isSubDoorFound = false;
    for (int i = 0; i < rows; ++i) {
        // Chosen once per row, before the door is looked for, so the row with the door stays whole
        // on the near side. With the door in row 0, rows 1 and up go to otherCells.
        Cells& side = isDoorFound ? otherCells : ownCells;
        for (Vector2 point : exit.referencedExit->containedCells) {
            IntVector2 position = ToIntVector2(point, VectorConversions::Round) + origin + step * i;
            isDoorFound |= position == door;
            isSubDoorFound |= position == subDoor;
            // Tested cell by cell, from whichever door is met first to the end of this walk. The
            // walk from the other end supplies the rest of the stretch.
            if (subDoor && (isDoorFound || isSubDoorFound)) IntermediaryCells.Add(position);
            side.Add(position);
            if (i >= kRowsSharedWithRoom) continue;
            if (CellData* cell = dungeonData[position]) {
                cell->occlusionData.sharedRoomAndExitCell = true;
            } else if (&exit == downstreamExit && !dungeonData.CheckInBounds(position)) {
                Log::Message("{0} is out of bounds for {1} | {2}", position.ToString(),
                             upstreamRoom->area->PrototypeRoomName, downstreamRoom->area->PrototypeRoomName);
                Log::Message("{0}|{1}", upstreamRoom->area->basePosition.ToString(),
                             downstreamRoom->area->basePosition.ToString());
            }
        }
    }
}

// Where the two corridors meet.
void RuntimeExitDefinition::AddJunction(const RuntimeRoomExitData& exit, const RoomHandler& room, Cells& cells) {
    IntVector2 junction = room.area->basePosition + exit.ExitOrigin() - IntVector2::One();
    // Both exits are looked at, so the shift is the same for either end: one facing east and one
    // facing north move the junction by one cell each way.
    if (Faces(upstreamExit, EAST) || Faces(downstreamExit, EAST)) junction += IntVector2::Right();
    if (Faces(upstreamExit, NORTH) || Faces(downstreamExit, NORTH)) junction += IntVector2::Up();
    // A cell that a walk has found keeps its side. A new one also counts as lying between the
    // doors, even where there is no second door.
    if (ContainsPosition(junction) || IntermediaryCells.Contains(junction)) return;
    cells.Add(junction);
    IntermediaryCells.Add(junction);
}

// The passage to a secret room has no door, but belongs to the room before it.
void RuntimeExitDefinition::JoinSecretRoom(const DungeonData& dungeonData) {
    for (const Cells* cells : {&m_upstreamCells, &m_downstreamCells}) {
        for (IntVector2 position : *cells) {
            CellData* cell = dungeonData[position];
            if (!cell) continue;
            cell->occlusionData.sharedRoomAndExitCell = true;
            cell->parentRoom = upstreamRoom;
            cell->parentArea = upstreamRoom->area;
        }
    }
    // With no door to mark the border, the touching pairs of cells on the two sides stand for it.
    // A neighbor that is in both sets is skipped.
    for (IntVector2 position : m_downstreamCells) {
        for (IntVector2 step : IntVector2::Cardinals()) {
            IntVector2 neighbor = position + step;
            if (m_downstreamCells.Contains(neighbor) || !m_upstreamCells.Contains(neighbor)) continue;
            IntermediaryCells.Add(neighbor);
            IntermediaryCells.Add(position);
        }
    }
}

// Also the faces of the walls above corridors to the side.
void RuntimeExitDefinition::FindOccluders(const DungeonData& dungeonData) {
    for (const Cells* cells : {&m_upstreamCells, &m_downstreamCells, &IntermediaryCells})
        for (IntVector2 cell : *cells) ExitOccluderCells.Add(cell);
    // Kept apart until the loop is done: faces added at once would change the set being walked and
    // count as passage themselves.
    std::vector<IntVector2> faces;
    auto isPassage = [this](IntVector2 cell) { return ExitOccluderCells.Contains(cell); };
    for (IntVector2 cell : ExitOccluderCells) {
        // Picks cells with passage two cells to one side, or directly on both sides. A corridor
        // with only the columns 10 and 11 has none; with (12,5) in the passage, (10,5) adds (10,6)
        // and (10,7).
        if (!isPassage(cell + IntVector2(2, 0)) && !isPassage(cell - IntVector2(2, 0)) &&
            !(isPassage(cell + IntVector2::Left()) && isPassage(cell + IntVector2::Right())))
            continue;
        faces.push_back(cell + IntVector2(0, 1));
        faces.push_back(cell + IntVector2(0, 2));
    }
    for (IntVector2 face : faces) ExitOccluderCells.Add(face);
    for (IntVector2 position : ExitOccluderCells)
        if (CellData* cell = dungeonData[position]) cell->occlusionData.occlusionParentDefintion = this;
}

// --- Places of doors ---

// Just outside the room's wall.
static IntVector2 CellBefore(const PrototypeRoomExit& exit, const RoomHandler& room) {
    // For a room at (20,30) with a north exit attached at (4,9), this gives (4,9) - (1,1) + (0,1)
    // + (20,30) = (23,39).
    return exit.GetExitAttachPoint() - IntVector2::One() + DungeonData::GetIntVector2FromDirection(exit.exitDirection) +
           room.area->basePosition;
}

static const RoomHandler* RoomBehind(const RuntimeRoomExitData& exit, const RoomHandler& owner) {
    const Ref<RoomHandler>* room = owner.connectedRoomsByExit.Find(exit.referencedExit);
    return room ? room->Get() : nullptr;
}

// At the other end of the passage.
static IntVector2 FarCellBefore(const RuntimeRoomExitData& exit, const RoomHandler& owner) {
    // Needs a linked exit and a room recorded behind it.
    return CellBefore(*exit.linkedExit->referencedExit, *RoomBehind(exit, owner));
}

IntVector2 RuntimeExitDefinition::GetDoorPositionForExit(const RuntimeRoomExitData* exit, const RoomHandler* owner,
                                                         bool overrideSecretRoomHandling) const {
    if (!exit) {
        Log::Error("THIS EXIT ISN'T REAL. IT ISNT REAAAALLLLLLL: {0}", owner->area->PrototypeRoomName);
        return {};
    }
    if (exit->linkedExit) {
        // With one secret room, both ends name the same cell, at the mouth of the room that isn't
        // secret.
        if (!overrideSecretRoomHandling) {
            if (IsSecret(owner)) return FarCellBefore(*exit, *owner);
            if (IsSecret(RoomBehind(*exit, *owner))) return CellBefore(*exit->referencedExit, *owner);
        }
        if (!exit->oneWayDoor && exit->jointedExit && FacesSideways(exit)) return FarCellBefore(*exit, *owner);
    }
    return CellBefore(*exit->referencedExit, *owner);
}

bool RuntimeExitDefinition::RequiresSubDoor() const {
    // Lengths of 4 and 3 make 7 and need no second door; 4 and 4 do.
    return upstreamExit && downstreamExit &&
           (upstreamExit->jointedExit ||
            upstreamExit->TotalExitLength() + downstreamExit->TotalExitLength() > SUBDOOR_CORRIDOR_THRESHOLD);
}

IntVector2 RuntimeExitDefinition::GetSubDoorPositionForExit(const RuntimeRoomExitData* exit,
                                                            const RoomHandler* owner) const {
    const RuntimeRoomExitData* linked = exit->linkedExit;
    // Picks the end that GetDoorPositionForExit leaves free, so the two must change together. A
    // sideways jointed exit has its main door at the far end and the second one here, unless the
    // door is one-way.
    if (exit->jointedExit) {
        bool isNear = !linked || (!exit->oneWayDoor && FacesSideways(exit));
        return isNear ? CellBefore(*exit->referencedExit, *owner) : FarCellBefore(*exit, *owner);
    }
    // MaxValue means that there is no second place, which GeneratePhantomDoorBlocker tests for.
    if (!linked || exit->TotalExitLength() + linked->TotalExitLength() <= SUBDOOR_CORRIDOR_THRESHOLD)
        return IntVector2::MaxValue();
    return FarCellBefore(*exit, *owner);
}

DungeonDataDirection RuntimeExitDefinition::GetSubsidiaryDoorDirection() const {
    // The same test as for the position, so that the door is turned to suit the corridor at its
    // end. Both exits must exist.
    bool isUpstream = upstreamExit->jointedExit && !upstreamExit->oneWayDoor && FacesSideways(upstreamExit);
    return (isUpstream ? upstreamExit : downstreamExit)->referencedExit->exitDirection;
}

// --- Looks ---

void RuntimeExitDefinition::StampCellVisualTypes(DungeonData* dungeonData) {
    bool isWarpWing =
        (upstreamExit && upstreamExit->isWarpWingStart) || (downstreamExit && downstreamExit->isWarpWingStart);
    // Has to come before the stamping, because the step for wall doors empties the cell sets.
    if (isWarpWing && GameManager::Instance()->Dungeon()->UsesWallWarpWingDoors) GenerateWarpWingPortals();

    auto stamp = [dungeonData](IntVector2 position, int visualType, bool onlyWalls = true) {
        CellData* cell = (*dungeonData)[position];
        if (cell && (!onlyWalls || cell->type == CellType::WALL)) cell->cellVisualData.roomVisualTypeIndex = visualType;
    };
    // For a cell (10,5), a sideways exit also stamps walls at y 6 to 8, while another with height
    // 2 stamps (9,7) and (11,7) whatever their type.
    auto stampSide = [&](const RuntimeRoomExitData* exit, const Cells& cells, int visualType, int height) {
        for (IntVector2 cell : cells) {
            stamp(cell, visualType, false);
            if (FacesSideways(exit)) {
                for (int y = 1; y <= 3; ++y) stamp(cell + IntVector2(0, y), visualType);
            } else {
                for (int x : {-1, 1}) stamp(cell + IntVector2(x, height), visualType, false);
            }
        }
    };
    if (upstreamExit) stampSide(upstreamExit, m_upstreamCells, upstreamRoom->RoomVisualSubtype, 2);
    if (downstreamRoom && downstreamExit)
        stampSide(downstreamExit, upstreamRoom == downstreamRoom ? m_upstreamCells : m_downstreamCells,
                  downstreamRoom->RoomVisualSubtype, 1);

    bool isFromSouth =
        upstreamExit && upstreamExit->jointedExit && (Faces(upstreamExit, SOUTH) || Faces(downstreamExit, SOUTH));
    // Comes last, so the upstream look wins where the areas overlap. Around (10,5) it reaches
    // walls at y 7 and 8, or 5 to 8 from the south; columns 9 and 11 join in only if the cell
    // right beside (10,5) is a wall.
    for (IntVector2 cell : IntermediaryCells) {
        stamp(cell, upstreamRoom->RoomVisualSubtype, false);
        for (int x = -1; x <= 1; ++x) {
            if (x != 0 && dungeonData->GetCellTypeSafe(cell + IntVector2(x, 0)) != CellType::WALL) continue;
            for (int y = isFromSouth ? 0 : 2; y <= 3; ++y)
                stamp(cell + IntVector2(x, y), upstreamRoom->RoomVisualSubtype);
        }
    }
}
