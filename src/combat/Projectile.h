/*
 * Declares the base class for projectiles, with an owner, flags for black bullets and a bullet
 * script, and with a delta time that depends on the owner.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class BulletScriptBehavior;

class Projectile : public OrvikBehaviour {
public:
    /* One value shared by all projectiles, not a setting of the single shot. */
    static inline float s_enemyBulletSpeedModfier = 1;

    Ref<GameActor> Owner;
    bool shouldRotate = false;
    bool IsBlackBullet = false;
    bool ForceBlackBullet = false;
    Ref<BulletScriptBehavior> orvikBulletScript;

    float LocalDeltaTime() const;
    void BecomeBlackBullet();
};
