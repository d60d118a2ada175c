/*
 * Hands the CLASS macro the doer's base, OrvikBehaviour, and its data fields: four animation names
 * and the synergy override.
 */
#include "combat/ShootProjectileOnGunfireDoer.h"

#include "items/CustomSynergyType.h"
CLASS(ShootProjectileOnGunfireDoer, OrvikBehaviour, inAnimation, fireAnimation, idleAnimation, outAnimation,
      HasOverrideSynergy, OverrideSynergy, OverrideSynergyVolley);

void ShootProjectileOnGunfireDoer::Initialize(Gun* sourceGun) { NotBuiltYet(); }
void ShootProjectileOnGunfireDoer::Deactivate() { NotBuiltYet(); }
