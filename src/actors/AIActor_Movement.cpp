#include "actors/AIActor.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"

float AIActor::LocalDeltaTime() const {
    float time = OrvikTime::DeltaTime() * LocalTimeScale;
    return IsBlackPhantom() ? time * BlackPhantomProperties.LocalTimeScaleMultiplier : time;
}

Vector2 AIActor::VoluntaryMovementVelocity() const { return NotBuiltYet(); }
Vector2 AIActor::GetPathVelocityContribution() { return NotBuiltYet(); }
bool AIActor::PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd, bool smooth,
                                 const std::function<bool(IntVector2 cell)>& cellValidator,
                                 const std::function<int(IntVector2 lastStep, IntVector2 step)>& extraWeighting,
                                 std::optional<CellTypes> overridePathableTiles, bool canPassOccupied) {
    return NotBuiltYet();
}
void AIActor::FakePathToPosition(Vector2 targetPosition) { NotBuiltYet(); }
void AIActor::SimpleMoveToPosition(Vector2 targetPosition) { NotBuiltYet(); }
void AIActor::ClearPath() { NotBuiltYet(); }
bool AIActor::PathComplete() const { return NotBuiltYet(); }
IntVector2 AIActor::Clearance() const { return NotBuiltYet(); }
IntVector2 AIActor::PathTile() const { return ToIntVector2(specRigidbody()->UnitBottomLeft()); }
Vector3 AIActor::Position() const { return ToVector3ZUp(specRigidbody()->UnitCenter()); }
IntVector2 AIActor::GridPosition() const { return ToIntVector2(specRigidbody()->UnitCenter()); }
IntVector2 AIActor::SpawnGridPosition() const { return ToIntVector2(Vector2(m_spawnPosition)); }
void AIActor::CorrectForWalls() { NotBuiltYet(); }
void AIActor::MoveToSafeSpot(float time) { NotBuiltYet(); }
void AIActor::CompanionWarp(Vector2 targetPosition) { NotBuiltYet(); }
void AIActor::WarpTargetPos(Vector2 targetPosition) { NotBuiltYet(); }
void AIActor::TeleportSomewhere(std::optional<IntVector2> overrideClearance, bool keepClose) { NotBuiltYet(); }
Vector2 AIActor::GetPathTarget() { return NotBuiltYet(); }
bool AIActor::GetNextTargetPosition(Vector2& targetPosition) const { return NotBuiltYet(); }
void AIActor::UpdateUpcomingPathTiles(float time) { NotBuiltYet(); }
