#pragma once
#include "bulletscript/Bullet.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct CollisionData;

namespace Orvik::BulletScript {

// A face in a ring, which hops across the room and is squashed where it lands.
void FireBouncingRing(Bullet& firer);

// A blob that bounces off walls until it bursts on the floor.
class SlimeletBullet : public Bullet {
public:
    SlimeletBullet();
    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override;

protected:
    void StartBouncing();
    void StopBouncing();
    void Splat();

private:
    void OnTileCollision(CollisionData* tileCollision);
    void OnAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip*) { Vanish(true); }
};

}  // namespace Orvik::BulletScript
