/*
 * Lists the radius and turning speed for the CLASS macro and lets a caller set the projectile to
 * be steered.
 */
#include "combat/HomingModifier.h"

#include "combat/Projectile.h"

CLASS(HomingModifier, OrvikBehaviour, HomingRadius, AngularVelocity);

// The last call wins. The projectile is not among the fields in the CLASS list above.
void HomingModifier::AssignProjectile(Projectile* source) { m_projectile = source; }
