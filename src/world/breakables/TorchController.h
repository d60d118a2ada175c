/*
 * Declares a torch that goes out and lights up again as projectiles and beams strike it, with its
 * effects, animations, goop and shards as public settings.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

class CellData;
class GoopDefinition;
class ShardCluster;
struct CollisionData;

// A torch on a wall. Projectiles make it throw sparks; water puts it out.
class TorchController : public OrvikBehaviour {
public:
    VFXPool sparkVfx;
    VFXPool douseVfx;
    Ref<Transform> douseOffset;
    Ref<spkSpriteAnimator> flameAnimator;
    std::string flameAnim;
    // If empty, dousing plays no animation, and a flame that is to disappear does so at once.
    std::string dousedAnim;
    std::vector<Ref<Renderer>> renderers;
    // Also decides whether a disappearing flame is hidden or destroyed.
    bool canBeRelit = true;
    bool anyProjectileBreaks = false;
    bool disappearAfterDouse = false;
    bool igniteGoop = true;
    float igniteRadius = 0.5f;
    bool deployGoop = false;
    Ref<GoopDefinition> goopToDeploy;
    float goopRadius = 3;
    bool createsShardsOnDouse = false;
    std::vector<Ref<ShardCluster>> douseShards;

    Ref<CellData> Cell;  // of the wall, whose light it gives

    bool IsLit() const { return m_isLit; }
    // A beam can douse or relight, but brings no sparks or goop as a projectile does.
    void BeamCollision(Projectile* projectile) { AnyCollision(projectile); }

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void OnEnterTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void AnyCollision(Projectile* projectile);
    void Douse(const Projectile& projectile);
    void HideFlame();
    void Relight();
    void SetIsShining(bool isShining);

    bool m_isLit = true;
};
