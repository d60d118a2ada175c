/*
 * Steers a projectile towards an enemy in the room it is in. In each Move it makes sure of a
 * target, turns its heading a limited step towards it, and then sets the velocity along the new
 * heading, so a turn takes effect in the same frame. With no room or no enemy it flies straight
 * on.
 */
#include "combat/HomingProjectile.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(HomingProjectile, Projectile, detectionRange, trackingSpeed, stopTrackingIfLeaveRadius);

void HomingProjectile::Move() {
    Vector2 place = transform()->Position();
    // Dropping the target makes the search below run again in each frame, so the projectile can
    // change to another enemy. Without the flag, it stays with its first one for as long as
    // nearestEnemy is set.
    if (stopTrackingIfLeaveRadius) nearestEnemy = nullptr;
    // The room is looked up just when a target is needed. It may be null, and then the search is
    // left out.
    const RoomHandler* room = nearestEnemy ? nullptr : GetAbsoluteRoom(place);
    if (room) {
        float distance;
        nearestEnemy = room->GetNearestEnemy(place, distance, true, false);
    }
    if (nearestEnemy) {
        float target = ToAngle(Vector2(nearestEnemy->transform()->Position()) - place);
        float heading = transform()->EulerAngles().z;
        // The step is limited by the time passed: a trackingSpeed of 180 and a frame of 0.02
        // seconds allow 3.6 degrees. Only the z angle is kept, as the flight is in the plane.
        transform()->SetEulerAngles(
            {0, 0, Mathf::MoveTowardsAngle(heading, target, trackingSpeed * OrvikTime::DeltaTime())});
    }
    // Must come after the turn, since Right follows the rotation. The speed is always
    // baseData.speed, so turning does not slow the projectile.
    LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * baseData.speed;
}
