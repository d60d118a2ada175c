/*
 * Subscribes to its gun's PostProcessProjectile event at the start and overwrites the bounce count
 * on each shot that already has a BounceProjModifier. Other shots stay as they are, since no
 * bouncing is added.
 */
#include "combat/modifiers/PostShootProjectileModifier.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"

CLASS(PostShootProjectileModifier, Component, NumberBouncesToSet);

void PostShootProjectileModifier::WhenStarted() {
    if (auto* gun = GetComponent<Gun>())
        gun->PostProcessProjectile.Add<&PostShootProjectileModifier::PostProcessProjectile>(this);
}

void PostShootProjectileModifier::PostProcessProjectile(Projectile* projectile) {
    if (auto* bouncer = projectile->GetComponent<BounceProjModifier>()) bouncer->numberOfBounces = NumberBouncesToSet;
}
