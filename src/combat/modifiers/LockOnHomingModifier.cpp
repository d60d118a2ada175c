/*
 * Bends one projectile's flight towards one enemy through a handler on the projectile's
 * ModifyVelocity event. WhenStarted settles both references, and whatever the Assign methods set
 * before it runs takes precedence over the defaults. The handler then turns each incoming velocity
 * until WhenDestroyed takes it off.
 */
#include "combat/modifiers/LockOnHomingModifier.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/shots/Projectile.h"
#include "render/spkBaseSprite.h"

CLASS(LockOnHomingModifier, OrvikBehaviour, HomingRadius, AngularVelocity, LockOnVFX);

void LockOnHomingModifier::AssignProjectile(Projectile* source) { m_projectile = source; }
void LockOnHomingModifier::AssignTargetManually(AIActor* enemy) { lockOnTarget = enemy; }

void LockOnHomingModifier::WhenStarted() {
    if (!m_projectile) m_projectile = projectile();
    if (!m_projectile) return;
    const Gun* gun = m_projectile->PossibleSourceGun;
    // With neither an assigned target nor a gun the handler is still added, and it returns the
    // velocity unchanged.
    if (!lockOnTarget && gun) lockOnTarget = gun->LastLaserSightEnemy;
    m_projectile->ModifyVelocity.Add<&LockOnHomingModifier::ModifyVelocity>(this);
}
void LockOnHomingModifier::WhenDestroyed() {
    if (m_projectile) m_projectile->ModifyVelocity.Remove<&LockOnHomingModifier::ModifyVelocity>(this);
    OrvikBehaviour::WhenDestroyed();
}

Vector2 LockOnHomingModifier::ModifyVelocity(Vector2 inVel) {
    if (!lockOnTarget) return inVel;
    Vector2 place = sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
    return HomingModifier::Steer(*m_projectile, inVel, lockOnTarget->CenterPosition() - place, HomingRadius,
                                 AngularVelocity);
}
