/*
 * Hooks into the PostProcessProjectile event of the gun on the same object and overwrites the
 * bounce count of the projectiles passed to it. Without a gun there it does nothing.
 */
#include "combat/PostShootProjectileModifier.h"

#include "combat/BounceProjModifier.h"
#include "combat/Gun.h"
#include "combat/Projectile.h"

CLASS(PostShootProjectileModifier, Component, NumberBouncesToSet);

void PostShootProjectileModifier::WhenStarted() {
    if (auto* gun = GetComponent<Gun>())
        gun->PostProcessProjectile.Add<&PostShootProjectileModifier::PostProcessProjectile>(this);
}

void PostShootProjectileModifier::PostProcessProjectile(Projectile* projectile) {
    // Sets the count rather than adding to it. A projectile without a BounceProjModifier stays as
    // it is, since none is added here, and the default of 0 takes the bounces away.
    if (auto* bouncer = projectile->GetComponent<BounceProjModifier>()) bouncer->numberOfBounces = NumberBouncesToSet;
}
