/*
 * Turns a projectile a little each frame towards an enemy in its room, then sends it where it
 * faces. Without an enemy it flies straight on.
 */
#include "combat/shots/HomingProjectile.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(HomingProjectile, Projectile, trackingSpeed, stopTrackingIfLeaveRadius);

void HomingProjectile::Move() {
    Vector2 place = transform()->Position();
    // Forgetting the enemy makes the search below run every frame. Otherwise a found enemy is kept
    // and no other is looked for.
    if (stopTrackingIfLeaveRadius) nearestEnemy = nullptr;
    const RoomHandler* room = nearestEnemy ? nullptr : GetAbsoluteRoom(place);
    if (room) {
        float distance;
        nearestEnemy = room->GetNearestEnemy(place, distance, true, false);
    }
    if (nearestEnemy) {
        // Across the west it takes the long way round.
        float turn =
            ToAngle(Vector2(nearestEnemy->transform()->Position()) - place) - ToAngle(specRigidbody()->Velocity);
        // The speed is in degrees a second: 5 with a frame of 0.02 s allows 0.1 degrees, either
        // way.
        float step = trackingSpeed * OrvikTime::DeltaTime();
        transform()->Rotate(0, 0, Mathf::Clamp(turn, -step, step));
    }
    LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * baseData.speed;
}
