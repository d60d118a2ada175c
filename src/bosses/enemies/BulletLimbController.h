#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

// A limb made of bullets, one at each point below its object. They follow the body, and come back when they are
// destroyed.
class BulletLimbController : public OrvikBehaviour {
public:
    std::string LimitPrefix;  // of the points' names
    bool OverrideHeightOffGround = false;
    float HeightOffGround = 0;
    std::string OverrideLimbName;  // of the bullets in the bank
    std::string OverrideFinalLimbName;
    bool CollideWithOthers = true;
    bool DisableTileMapCollisions = false;
    bool RotateToMatchTransforms = false;
    bool WarpBullets = false;

    bool HideBullets = false;

    // A sign that the limb is about to strike.
    bool DoingTell() const { return m_doingTell; }
    void SetDoingTell(bool value);
    void DestroyProjectiles();

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void FindPoints(Transform* parent);
    bool IsFinalLimb(const Transform* point) const { return point == m_transforms.back(); }
    // Null while a boss's death is shown.
    Projectile* CreateProjectile(const Transform* point) const;
    void PostBodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);
    void MatchBlackness(Projectile& bullet) const;
    void Follow(Projectile& bullet, const Transform& point) const;
    static void PutAway(Projectile& bullet);

    bool m_doingTell = false;
    Ref<AIActor> m_body;
    std::vector<Ref<Transform>> m_transforms;
    std::vector<Ref<Projectile>> m_projectiles;  // one a point; may be null
};
