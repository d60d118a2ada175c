/*
 * Keeps the cells of an exit between two rooms, split into an upstream, a downstream and an
 * intermediary set. The lookups pick a set by comparing the given room with upstreamRoom and
 * downstreamRoom, and RemovePosition keeps the three sets in step when a cell drops out. The
 * geometry, visibility and door methods go straight to NotBuiltYet.
 */
#include "dungeon/RuntimeExitDefinition.h"

#include "dungeon/RoomHandler.h"

CLASS(RuntimeExitDefinition, Object);

// Gives null for a room at neither end, so callers must check. The pointer leads to the exit's own
// set: it is valid as long as the exit is, and later removals show through it.
const RuntimeExitDefinition::Cells* RuntimeExitDefinition::GetCellsForRoom(const RoomHandler* room) const {
    return room == upstreamRoom ? &m_upstreamCells : room == downstreamRoom ? &m_downstreamCells : nullptr;
}

// The mirror image of GetCellsForRoom: asking with the upstream room yields the downstream cells
// and the other way round, and a room at neither end again yields null.
const RuntimeExitDefinition::Cells* RuntimeExitDefinition::GetCellsForOtherRoom(const RoomHandler* room) const {
    return room == upstreamRoom ? &m_downstreamCells : room == downstreamRoom ? &m_upstreamCells : nullptr;
}

// Asks the two room-side sets; a cell that is just in IntermediaryCells gives false.
bool RuntimeExitDefinition::ContainsPosition(IntVector2 cell) const {
    return m_upstreamCells.Contains(cell) || m_downstreamCells.Contains(cell);
}

// A cell may be in more than one set, so it is taken out of all three; otherwise ContainsPosition
// or a lookup could still find it.
void RuntimeExitDefinition::RemovePosition(IntVector2 cell) {
    m_upstreamCells.Remove(cell);
    m_downstreamCells.Remove(cell);
    IntermediaryCells.Remove(cell);
}

DungeonDataDirection RuntimeExitDefinition::GetDirectionFromRoom(const RoomHandler* room) const {
    return NotBuiltYet();
}
void RuntimeExitDefinition::GetExitLine(const RoomHandler* room, Vector2& p1, Vector2& p2) const { NotBuiltYet(); }
IntVector2 RuntimeExitDefinition::GetLinearMidpoint(const RoomHandler* room) const { return NotBuiltYet(); }
IntVector2 RuntimeExitDefinition::GetUpstreamBasePosition() const { return NotBuiltYet(); }
IntVector2 RuntimeExitDefinition::GetDownstreamBasePosition() const { return NotBuiltYet(); }
IntVector2 RuntimeExitDefinition::GetUpstreamNearDoorPosition() const { return NotBuiltYet(); }
IntVector2 RuntimeExitDefinition::GetDownstreamNearDoorPosition() const { return NotBuiltYet(); }
RoomHandlerVisibilityStatus RuntimeExitDefinition::Visibility() const { return NotBuiltYet(); }
bool RuntimeExitDefinition::IsVisibleFromRoom(const RoomHandler* room) const { return NotBuiltYet(); }
void RuntimeExitDefinition::GenerateDoorsForExit(DungeonData* dungeonData, Transform* doorParentTransform) {
    NotBuiltYet();
}
void RuntimeExitDefinition::GenerateSecretRoomBlocker(DungeonData* dungeonData, SecretRoomManager* secretManager,
                                                      SecretRoomDoorBeer* secretDoor, Transform* parentTransform) {
    NotBuiltYet();
}
void RuntimeExitDefinition::GenerateWarpWingPortals() { NotBuiltYet(); }
void RuntimeExitDefinition::ProcessExitDecorables() { NotBuiltYet(); }
void RuntimeExitDefinition::ProcessWestvrelData() { NotBuiltYet(); }
void RuntimeExitDefinition::GenerateSubsidiaryDoor(DungeonData* dungeonData, DungeonPlaceable* sourcePlaceable,
                                                   DungeonDoorController* mainDoor, Transform* doorParentTransform) {
    NotBuiltYet();
}
void RuntimeExitDefinition::GeneratePhantomDoorBlocker(DungeonData* dungeonData, DungeonDoorController* mainDoor,
                                                       Transform* doorParentTransform) {
    NotBuiltYet();
}
void RuntimeExitDefinition::GenerateStandaloneRoomBlocker(DungeonData* dungeonData, Transform* parentTransform) {
    NotBuiltYet();
}
