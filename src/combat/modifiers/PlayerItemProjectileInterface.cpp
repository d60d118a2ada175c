/*
 * Chooses between the projectile of the player's current gun and a fixed one, which also steps in
 * when the gun, its default module or its projectile is missing.
 */
#include "combat/modifiers/PlayerItemProjectileInterface.h"

#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "player/PlayerController.h"

RECORD(PlayerItemProjectileInterface, UseCurrentGunProjectile, SpecifiedProjectile);

Projectile* PlayerItemProjectileInterface::GetProjectile(PlayerController* targetPlayer) const {
    // The player is only looked at when UseCurrentGunProjectile is set.
    const Gun* gun = UseCurrentGunProjectile ? targetPlayer->CurrentGun() : nullptr;
    Projectile* current = gun && gun->DefaultModule() ? gun->DefaultModule()->GetCurrentProjectile() : nullptr;
    return current ? current : SpecifiedProjectile.Get();
}
