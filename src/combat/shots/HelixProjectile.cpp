/*
 * Flies a projectile along a helix path by giving its body the velocity that leads to the path's
 * next point. The path begins at the first frame that has time to move in, and a respawn discards
 * it.
 */
#include "combat/shots/HelixProjectile.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

CLASS(HelixProjectile, Projectile, helixWavelength, helixAmplitude);

void HelixProjectile::OnSpawned() {
    m_path = {};
    Projectile::OnSpawned();
}

void HelixProjectile::Move() {
    float dt = OrvikTime::DeltaTime();
    if (dt <= 0) return;
    if (!m_path.HasBegun()) m_path.Begin(sprite()->WorldCenter(), transform()->Right(), transform()->Up());
    ElapsedTime += dt;
    Vector2 target =
        m_path.Advance(ElapsedTime, baseData.speed, helixWavelength, Inverted ? -helixAmplitude : helixAmplitude);
    // This aims from where the sprite really is, so a deviation is made up in the next step. A gap
    // of 0.1 units in 0.02 s gives 5 units a second.
    Vector2 velocity = (target - sprite()->WorldCenter()) / dt;
    if (shouldRotate) transform()->SetLocalEulerAngles({0, 0, ToAngle(velocity)});
    Direction = velocity.Normalized();
    LastVelocity = specRigidbody()->Velocity = velocity;
}
