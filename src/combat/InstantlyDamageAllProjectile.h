/*
 * Declares a projectile kind that replaces the base movement step with its own and carries
 * settings for flashes, ambient effects and a radial slow.
 */
#pragma once
#include "combat/Projectile.h"

// Hurts all enemies of the room at once.
class InstantlyDamageAllProjectile : public Projectile {
public:
    bool DoesWhiteFlash = false;
    bool DoesCameraFlash = false;
    bool DoesAmbientVFX = false;
    float AmbientVFXTime = 0;
    Ref<GameObject> AmbientVFX;
    float minTimeBetweenAmbientVFX = 0.1f;
    Ref<GameObject> DamagedEnemyVFX;
    bool DoesRadialSlow = false;
    // This default and the three below match those in RadialSlowInterface: 0, 1, 0.5 and 0.25.
    float RadialSlowInTime = 0;
    float RadialSlowHoldTime = 1;
    float RadialSlowOutTime = 0.5f;
    float RadialSlowTimeModifier = 0.25f;

protected:
    void Move() override;
};
