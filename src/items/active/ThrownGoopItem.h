#pragma once
#include "world/effects/VFXPool.h"

class DebrisObject;
class GoopDefinition;
class PlayerController;
class Projectile;
enum class CustomSynergyType : int;

// A flask that breaks where it lands.
class ThrownGoopItem : public Component {
public:
    Ref<GoopDefinition> goop;
    float goopRadius = 3;
    bool CreatesProjectiles = false;
    int NumProjectiles = 0;
    Ref<Projectile> SourceProjectile;
    bool UsesSynergyOverrideProjectile = false;
    CustomSynergyType SynergyToCheck{};
    Ref<Projectile> SynergyProjectile;
    std::string burstAnim;
    VFXPool burstVFX;
    Ref<PlayerController> thrower;

    void WhenStarted() override;

private:
    void OnBounced(DebrisObject* obj);
    void OnHitGround(DebrisObject* obj);
    void ThrowProjectiles(Vector3 center) const;
};
