/*
 * Registers the homing settings and stores the projectile and the target that callers hand in.
 */
#include "combat/LockOnHomingModifier.h"

#include "actors/AIActor.h"
#include "combat/Projectile.h"

CLASS(LockOnHomingModifier, OrvikBehaviour, HomingRadius, AngularVelocity, LockOnVFX);

void LockOnHomingModifier::AssignProjectile(Projectile* source) { m_projectile = source; }
// Overwrites whatever target was held before.
void LockOnHomingModifier::AssignTargetManually(AIActor* enemy) { lockOnTarget = enemy; }
