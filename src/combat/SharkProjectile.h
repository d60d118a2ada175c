/*
 * Declares a projectile with its own start, movement and enemy hit effects, and with settings for
 * goop, turning and particles next to the target it currently has.
 */
#pragma once
#include "combat/Projectile.h"

// Forward declarations are enough for this type and the next, as the class holds them only through
// Ref.
class DirectionalAnimation;
class GoopDefinition;

// A shark that hunts enemies through the water that it brings.
class SharkProjectile : public Projectile {
public:
    VFXPool enemyNotKilledPool;
    Ref<DirectionalAnimation> animData;
    Ref<GoopDefinition> waterGoop;
    float goopRadius = 1;
    float angularAcceleration = 10;
    Ref<GameObject> ParticlesPrefab;
    bool CanCrossPits = false;

    Ref<GameActor> CurrentTarget;

    void WhenStarted() override;

protected:
    void Move() override;
    void HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr,
                               bool playProjectileDeathVfx) override;
};
