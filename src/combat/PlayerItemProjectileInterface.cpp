/*
 * Picks the projectile for a player's item: the one the current gun would fire if that is asked
 * for, or else the specified one.
 */
#include "combat/PlayerItemProjectileInterface.h"

#include "combat/Gun.h"
#include "combat/Projectile.h"
#include "combat/ProjectileModule.h"
#include "player/PlayerController.h"

RECORD(PlayerItemProjectileInterface, UseCurrentGunProjectile, SpecifiedProjectile);

Projectile* PlayerItemProjectileInterface::GetProjectile(PlayerController* targetPlayer) const {
    // The player is read only when UseCurrentGunProjectile is set, so targetPlayer has to be valid
    // in that case.
    const Gun* gun = UseCurrentGunProjectile ? targetPlayer->CurrentGun() : nullptr;
    Projectile* current = gun && gun->DefaultModule() ? gun->DefaultModule()->GetCurrentProjectile() : nullptr;
    // Reached with null when the gun isn't wanted, or when the gun, its default module or its
    // projectile is missing.
    return current ? current : SpecifiedProjectile.Get();
}
