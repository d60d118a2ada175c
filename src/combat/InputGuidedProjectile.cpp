/*
 * Steers a projectile towards the point its player aims at, after an optional time of straight
 * flight. Each Move either counts that time or turns the heading a limited step, and in both cases
 * then sets the velocity along the heading. A projectile whose owner is not a player just keeps
 * its direction.
 */
#include "combat/InputGuidedProjectile.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(InputGuidedProjectile, Projectile, trackingSpeed, dumbfireTime);

void InputGuidedProjectile::Move() {
    // With dumbfireTime at 0 it follows from the first frame. With 0.5 and frames of 0.2 seconds,
    // the timer goes to 0.2, 0.4 and 0.6, and the fourth frame is the first to steer.
    if (dumbfireTime > 0 && m_dumbfireTimer < dumbfireTime) {
        m_dumbfireTimer += OrvikTime::DeltaTime();
    } else if (const auto* player = As<PlayerController>(Owner())) {
        Vector2 aim = Vector2(player->unadjustedAimPoint) - specRigidbody()->UnitCenter();
        float heading = transform()->EulerAngles().z;
        // If the aim point lies exactly on the projectile's centre there is no direction to turn
        // to, so the heading stays. Otherwise the default trackingSpeed of 45 allows 0.9 degrees
        // in a frame of 0.02 seconds.
        if (aim != Vector2())
            transform()->SetEulerAngles(
                {0, 0, Mathf::MoveTowardsAngle(heading, ToAngle(aim), trackingSpeed * OrvikTime::DeltaTime())});
    }
    LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * baseData.speed;
}
