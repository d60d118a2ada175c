#pragma once
#include "engine/Core.h"

class AIActor;
class Gun;
class Projectile;

// Lets the gun see hidden enemies, and its shots follow the one that is aimed at.
class PredatorGunController : public Component {
public:
    float HomingRadius = 5;
    float HomingAngularVelocity = 360;  // degrees a second
    Ref<GameObject> LockOnVFX;

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDisabled() override { HideMark(); }

private:
    void ProcessNearestEnemy(AIActor* hitEnemy);
    void HideMark();
    void PostProcessProjectile(Projectile* p);

    Ref<AIActor> m_lastLockOnEnemy;
    Ref<GameObject> m_extantLockOnSprite;
    Ref<Gun> m_gun;
};
