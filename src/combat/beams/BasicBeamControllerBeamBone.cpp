/*
 * Steers a single point of a beam towards enemies: a helper picks the target from the room that
 * the point is in, and the homing step turns the point's velocity by a limited angle, leaving it
 * to the caller to move the point.
 */
#include "combat/beams/BasicBeamControllerBeamBone.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

// The nearest one; of several at nearly the same distance the first.
static AIActor* FindTarget(Vector2 position, const SpeculativeRigidbody* ignoreRigidbody, float& bestDistance) {
    constexpr float kNearerBy = 0.5f;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    IntVector2 cell = ToIntVector2(position);
    // Here bestDistance is left unset, so a caller has to test the returned pointer before it
    // reads the distance.
    if (!dungeon || !dungeon->data->CheckInBoundsAndValid(cell)) return nullptr;
    const RoomHandler* room = dungeon->data->GetAbsoluteRoomFromPosition(cell);
    AIActor* best = nullptr;
    bestDistance = Mathf::Infinity;
    if (!room) return best;
    for (AIActor* enemy : room->ActiveEnemies()) {
        if (!enemy || !enemy->healthHaver() || enemy->healthHaver()->IsDead() || !IsTargetOfAllies(*enemy)) continue;
        if (ignoreRigidbody && enemy->specRigidbody() == ignoreRigidbody) continue;
        float distance = Vector2::Distance(position, enemy->CenterPosition());
        // With a best of 5, an enemy at 4.6 is passed over and one at 4.4 wins.
        if (distance >= bestDistance - kNearerBy) continue;
        best = enemy;
        bestDistance = distance;
    }
    return best;
}

void BasicBeamControllerBeamBone::ApplyHoming(SpeculativeRigidbody* ignoreRigidbody, float overrideDeltaTime) {
    if (HomingRadius == 0 || HomingAngularVelocity == 0) return;
    float distance;
    AIActor* enemy = FindTarget(Position, ignoreRigidbody, distance);
    if (!enemy || distance >= HomingRadius) return;
    float deltaTime = overrideDeltaTime >= 0 ? overrideDeltaTime : OrvikTime::DeltaTime();
    // The pull grows from nothing at the rim of the radius to the full rate at the enemy: radius
    // 10, distance 4, 180 degrees a second and 0.02 seconds give 0.6 * 180 * 0.02 = 2.16 degrees.
    float maxTurn = (1 - distance / HomingRadius) * HomingAngularVelocity * deltaTime;
    float angle = Mathf::MoveTowardsAngle(ToAngle(Velocity), ToAngle(enemy->CenterPosition() - Position), maxTurn);
    Velocity = Rotate({Velocity.Magnitude(), 0}, angle);
    if (enemy != HomingTarget) HomingDampenMotion = true;
    HomingTarget = enemy;
}
