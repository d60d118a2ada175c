/*
 * Declares the component that advances a scripted bullet each frame and makes its object follow,
 * until the bullet is removed or the object despawns.
 */
#pragma once
#include "bulletscript/Bullet.h"
#include "core/OrvikBehaviour.h"

// Moves a projectile to where its scripted bullet is.
class BulletScriptBehavior : public OrvikBehaviour {
public:
    using Bullet = Orvik::BulletScript::Bullet;

    Ref<Bullet> bullet;

    void Initialize(Bullet* newBullet);
    void RemoveBullet();
    virtual void HandleBulletDestruction(Orvik::BulletScript::DestroyType destroyType,
                                         SpeculativeRigidbody* hitRigidbody, bool allowProjectileSpawns);

    void EachFrame() override;
    void OnDespawned() override { bullet = nullptr; }

private:
    // The frame in which Initialize already advanced the bullet.
    int m_firstFrame = -1;
};
