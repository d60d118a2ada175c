#pragma once
#include "engine/Core.h"

class Projectile;
class SpeculativeRigidbody;
class spkBaseSprite;
struct ProjectileData;

// Moves projectiles along a path of its own in place of the straight one.
class ProjectileMotionModule : public Object {
public:
    virtual void UpdateDataOnBounce(float angleDiff) = 0;
    // One frame; the time and the direction are the projectile's own.
    virtual void Move(Projectile* source, Transform* projectileTransform, spkBaseSprite* projectileSprite,
                      SpeculativeRigidbody* specRigidbody, float& timeElapsed, Vector2& currentDirection, bool inverted,
                      bool shouldRotate) = 0;
    // The projectile was steered by so many degrees.
    virtual void AdjustRightVector(float angleDiff) {}
    virtual void SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                                 spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                 float& timeElapsed, Vector2& currentDirection, bool shouldRotate, Vector2 dirVec,
                                 bool resetDistance, bool updateRotation) {}
};
