/*
 * Holds the enemy side of RoomHandler: who is registered, queries on the active ones, and
 * additions to the room. The queries are const and hand out plain AIActor pointers or lists.
 * GetActiveEnemies comes in two forms, one that returns a list of its own and one that takes the
 * caller's, which lets a caller reuse one list. The nearest-enemy searches take the distance by
 * reference, so a caller needs a variable for it even when it wants the enemy alone. A goal
 * position for an added enemy is optional and can be left out with std::nullopt.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::RegisterEnemy(AIActor* enemy) { NotBuiltYet(); }

void RoomHandler::DeregisterEnemy(AIActor* enemy, bool suppressClearChecks) { NotBuiltYet(); }

RoomHandler::EnemyList RoomHandler::GetActiveEnemies(ActiveEnemyType type) const { return NotBuiltYet(); }

void RoomHandler::GetActiveEnemies(ActiveEnemyType type, EnemyList& outList) const { NotBuiltYet(); }

int RoomHandler::GetActiveEnemiesCount(ActiveEnemyType type) const { return NotBuiltYet(); }

bool RoomHandler::HasActiveEnemies(ActiveEnemyType type) const { return NotBuiltYet(); }

bool RoomHandler::HaveBoss() const { return NotBuiltYet(); }

bool RoomHandler::HasOtherBoss(const AIActor* boss) const { return NotBuiltYet(); }

AIActor* RoomHandler::GetToughestEnemy() const { return NotBuiltYet(); }

AIActor* RoomHandler::GetRandomActiveEnemy(bool allowHarmless) const { return NotBuiltYet(); }

AIActor* RoomHandler::GetNearestEnemy(Vector2 position, float& nearestDistance, bool includeBosses,
                                      bool excludeDying) const {
    return NotBuiltYet();
}

AIActor* RoomHandler::GetNearestEnemyInDirection(Vector2 position, Vector2 direction, float angleTolerance,
                                                 float& nearestDistance, bool includeBosses,
                                                 const AIActor* excludeActor) const {
    return NotBuiltYet();
}

void RoomHandler::ApplyActionToNearbyEnemies(Vector2 position, float radius,
                                             const std::function<void(AIActor* enemy, float distance)>& action) const {
    NotBuiltYet();
}

void RoomHandler::AddSpecificEnemyToRoomProcedurally(const std::string& enemyGuid, bool reinforcementSpawn,
                                                     std::optional<Vector2> goalPosition) {
    NotBuiltYet();
}

bool RoomHandler::AddMysteriousBulletManToRoom() { return NotBuiltYet(); }

void RoomHandler::ResetEnemyHPPercentage() { NotBuiltYet(); }

void RoomHandler::CheckHaveEnemy() { NotBuiltYet(); }

void RoomHandler::NotifyPlayerRoomCleared() { NotBuiltYet(); }

void RoomHandler::CheckEnemyHPPercentageEvents() { NotBuiltYet(); }
