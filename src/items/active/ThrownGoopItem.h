/*
 * Declares a thrown flask whose public fields choose its goop, its shots and its burst, while the
 * private handlers answer to the debris it flies as.
 */
#pragma once
#include "items/active/ThrownItem.h"
#include "world/effects/VFXPool.h"

class DebrisObject;
class GoopDefinition;
class Projectile;
// The fixed underlying type lets SynergyToCheck be held by value without the full enum.
enum class CustomSynergyType : int;

// A flask that breaks where it lands.
class ThrownGoopItem : public ThrownItem {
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

    void WhenStarted() override;

private:
    void OnBounced(DebrisObject* obj);
    void OnHitGround(DebrisObject* obj);
    void ThrowProjectiles(Vector3 center) const;
};
