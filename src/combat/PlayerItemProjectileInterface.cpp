#include "combat/PlayerItemProjectileInterface.h"

RECORD(PlayerItemProjectileInterface, UseCurrentGunProjectile, SpecifiedProjectile);

Projectile* PlayerItemProjectileInterface::GetProjectile(PlayerController* targetPlayer) const { return NotBuiltYet(); }
