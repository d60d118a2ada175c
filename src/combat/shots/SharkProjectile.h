#pragma once
#include "combat/shots/HuntingProjectile.h"
#include "core/IntVector2.h"

class GoopDefinition;
class Path;

// A shark that hunts enemies through the water that it brings.
class SharkProjectile : public HuntingProjectile {
public:
    VFXPool enemyNotKilledPool;
    Ref<GoopDefinition> waterGoop;
    float goopRadius = 1;
    Ref<GameObject> ParticlesPrefab;  // where somebody is eaten
    bool CanCrossPits = false;        // always in the rooms of bosses

    SharkProjectile() { m_meal = {0.75f, false}; }
    void WhenStarted() override;
    void OnDespawned() override;

protected:
    void Move() override;
    void HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr,
                               bool playProjectileDeathVfx) override;
    bool KeepsSearching() const override;

private:
    Routine AddLowObstacleCollider();
    void PassThroughTables(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                           SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void NoPits(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset, bool& validLocation);
    void ForceBounce(Vector2 normal);
    // The velocity with which it would like to go; zero when no way leads to its target.
    Vector2 FindWay();
    Vector2 GetPathVelocityContribution();
    void LeaveWater();
    void MaybeExplode(Projectile* projectile, SpeculativeRigidbody* enemyRigidbody, bool fatal);

    Ref<Path> m_currentPath;
    float m_pathTimer = 0;
    std::optional<Vector2> m_lastGoopPosition;
};
