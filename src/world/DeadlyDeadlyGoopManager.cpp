/*
 * Lists the goop manager's two fields and holds the bodies behind its header. The calls come in
 * two sorts: those of one manager, which concern its own kind of goop, and static ones, which have
 * no manager and concern every kind.
 */
#include "world/DeadlyDeadlyGoopManager.h"

CLASS(DeadlyDeadlyGoopManager, Component, goopDefinition, goopDepth);

// Static, since the caller has only a definition and wants the manager that goes with it.
DeadlyDeadlyGoopManager* DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GoopDefinition* goopDef) {
    return NotBuiltYet();
}
void DeadlyDeadlyGoopManager::ClearPerLevelData() { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ReinitializeData() { NotBuiltYet(); }
// Callers may leave out the last three arguments; sourceID and sourceFrameCount are then -1, which
// stands for none given.
void DeadlyDeadlyGoopManager::AddGoopCircle(Vector2 center, float radius, int sourceID, bool suppressSplashes,
                                            int sourceFrameCount) {
    NotBuiltYet();
}
void DeadlyDeadlyGoopManager::AddGoopRing(Vector2 center, float minRadius, float maxRadius, int sourceID,
                                          bool suppressSplashes, int sourceFrameCount) {
    NotBuiltYet();
}
void DeadlyDeadlyGoopManager::AddGoopLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::AddGoopRect(Vector2 min, Vector2 max) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::AddGoopPoints(const std::vector<Vector2>& points, float radius, Vector2 excludeCenter,
                                            float excludeRadius) {
    NotBuiltYet();
}
void DeadlyDeadlyGoopManager::TimedAddGoopCircle(Vector2 center, float radius, float duration, bool suppressSplashes) {
    NotBuiltYet();
}
void DeadlyDeadlyGoopManager::TimedAddGoopLine(Vector2 p1, Vector2 p2, float radius, float duration) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::TimedAddGoopRect(Vector2 min, Vector2 max, float duration) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::TimedAddGoopArc(Vector2 origin, float radius, float arcDegrees, Vector2 direction,
                                              float duration, const AnimationCurve& goopCurve) {
    NotBuiltYet();
}
// For this manager's kind alone, unlike the two static calls after it.
void DeadlyDeadlyGoopManager::RemoveGoopCircle(Vector2 center, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(Vector2 centerPosition, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ForceClearGoopsInCell(IntVector2 cellPos) { NotBuiltYet(); }
bool DeadlyDeadlyGoopManager::IsPositionInGoop(Vector2 position) const { return NotBuiltYet(); }
bool DeadlyDeadlyGoopManager::IsPositionOnFire(Vector2 position) const { return NotBuiltYet(); }
bool DeadlyDeadlyGoopManager::IsPositionFrozen(Vector2 position) const { return NotBuiltYet(); }
int DeadlyDeadlyGoopManager::CountGoopCircle(Vector2 center, float radius) const { return NotBuiltYet(); }
// Static and for every kind, whereas CountGoopCircle asks one manager; the names are close, so
// check which is meant.
int DeadlyDeadlyGoopManager::CountGoopsInRadius(Vector2 centerPosition, float radius) { return NotBuiltYet(); }
// The id is the only handle to the circle: the caller has to keep it for moving the circle and for
// taking it away.
int DeadlyDeadlyGoopManager::RegisterUngoopableCircle(Vector2 center, float radius) { return NotBuiltYet(); }
void DeadlyDeadlyGoopManager::UpdateUngoopableCircle(int id, Vector2 center, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::DeregisterUngoopableCircle(int id) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::IgniteGoopCircle(Vector2 center, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::FreezeGoopCircle(Vector2 center, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ElectrifyGoopCircle(Vector2 center, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::IgniteGoopLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::FreezeGoopLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ElectrifyGoopLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
// From here the plural in Goops marks the static calls. IgniteGoopCircle needs a manager,
// IgniteGoopsCircle doesn't, and with the same arguments both compile inside this class, so a
// missing letter goes unnoticed.
void DeadlyDeadlyGoopManager::IgniteGoopsCircle(Vector2 position, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::FreezeGoopsCircle(Vector2 position, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::IgniteGoopsLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::FreezeGoopsLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ElectrifyGoopsLine(Vector2 p1, Vector2 p2, float radius) { NotBuiltYet(); }
bool DeadlyDeadlyGoopManager::ProcessGameActor(GameActor* actor) { return NotBuiltYet(); }
void DeadlyDeadlyGoopManager::ProcessProjectile(Projectile* p) { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::WhenCreated() { NotBuiltYet(); }
void DeadlyDeadlyGoopManager::EachFrameLate() { NotBuiltYet(); }
