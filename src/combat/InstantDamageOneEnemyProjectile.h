/*
 * Declares a projectile that overrides Move and carries its own settings for what is seen when it
 * strikes: flashes, a moment of friction, and effects around it and on the enemy.
 */
#pragma once
#include "combat/Projectile.h"

// Hurts one enemy without flying there.
class InstantDamageOneEnemyProjectile : public Projectile {
public:
    // The four switches in this group start as false, so a duration or effect set beside them has
    // its switch still to be turned on.
    bool DoesWhiteFlash = false;
    bool DoesCameraFlash = false;
    bool DoesStickyFriction = false;
    float StickyFrictionDuration = 0.6f;
    bool DoesAmbientVFX = false;
    float AmbientVFXTime = 0;
    Ref<GameObject> AmbientVFX;
    float minTimeBetweenAmbientVFX = 0.1f;
    Ref<GameObject> DamagedEnemyVFX;

protected:
    void Move() override;
};
