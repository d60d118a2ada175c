#include "ai/Pathfinder.h"

#include "ai/Path.h"

CLASS(Pathfinder, Component);

void Pathfinder::WhenCreated() { s_instance = this; }
void Pathfinder::WhenDestroyed() { s_instance = nullptr; }

void Pathfinder::ClearPerLevelData() { NotBuiltYet(); }
void Pathfinder::EachFrame() { NotBuiltYet(); }
void Pathfinder::Initialize(DungeonData* dungeonData) { NotBuiltYet(); }
void Pathfinder::InitializeRegion(DungeonData* dungeonData, IntVector2 basePosition, IntVector2 dimensions) {
    NotBuiltYet();
}
bool Pathfinder::GetPath(IntVector2 start, IntVector2 end, Ref<Path>& path, IntVector2 clearance,
                         CellTypes passableCellTypes, const CellValidator& cellValidator,
                         const ExtraWeightingFunction& extraWeightingFunction, bool canPassOccupied) {
    return NotBuiltYet();
}
void Pathfinder::Smooth(Path* path, Vector2 startPos, Vector2 extents, CellTypes passableCellTypes,
                        bool canPassOccupied, IntVector2 clearance) {
    NotBuiltYet();
}
bool Pathfinder::IsPassable(IntVector2 pos, IntVector2 clearance, CellTypes passableCellTypes, bool canPassOccupied,
                            const CellValidator& cellValidator) const {
    return NotBuiltYet();
}
bool Pathfinder::IsValidPathCell(IntVector2 pos) const { return NotBuiltYet(); }
bool Pathfinder::CellValidator_NoTopWalls(IntVector2 cell) { return NotBuiltYet(); }
void Pathfinder::RegisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom) { NotBuiltYet(); }
void Pathfinder::DeregisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom) { NotBuiltYet(); }
void Pathfinder::FlagRoomAsDirty(RoomHandler* room) { NotBuiltYet(); }
void Pathfinder::TryRecalculateRoomClearances(RoomHandler* room) { NotBuiltYet(); }
void Pathfinder::UpdateActorPath(std::span<const IntVector2> cells) { NotBuiltYet(); }
void Pathfinder::RemoveActorPath(std::span<const IntVector2> cells) { NotBuiltYet(); }
