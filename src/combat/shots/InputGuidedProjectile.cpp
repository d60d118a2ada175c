/*
 * Lets a player steer a projectile in flight by aiming. It may first fly straight for a set time;
 * after that it turns towards the aim at a limited rate, and its velocity follows the way it
 * faces.
 */
#include "combat/shots/InputGuidedProjectile.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(InputGuidedProjectile, Projectile, trackingSpeed, dumbfireTime);

// The mouse points at a place, all else only into a direction.
Vector2 InputGuidedProjectile::WantedDirection(const PlayerController& shooter, Vector2 place) {
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(shooter.PlayerIDX);
    // Without an input object the aim counts as a direction from the shooter.
    const Vector2 from = input && AimDevice::IsMouse(*input) ? place : shooter.CenterPosition();
    return Vector2(shooter.unadjustedAimPoint) - from;
}

void InputGuidedProjectile::Move() {
    // A dumbfireTime of 0 gives control from the first frame.
    if (dumbfireTime > 0 && m_dumbfireTimer < dumbfireTime) {
        m_dumbfireTimer += OrvikTime::DeltaTime();
    } else if (const auto* player = As<PlayerController>(Owner())) {
        const Vector2 aim = WantedDirection(*player, specRigidbody()->UnitCenter());
        float heading = transform()->EulerAngles().z;
        // With no aim direction the heading stays. At a trackingSpeed of 90, a frame of 0.02 s
        // turns it by at most 1.8 degrees.
        if (aim != Vector2())
            transform()->SetEulerAngles(
                {0, 0, Mathf::MoveTowardsAngle(heading, ToAngle(aim), trackingSpeed * OrvikTime::DeltaTime())});
    }
    // Set in every case, so a projectile whose owner isn't a player flies straight on.
    LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * baseData.speed;
}
