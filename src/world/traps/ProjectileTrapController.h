#pragma once
#include "combat/shots/ProjectileData.h"
#include "world/effects/VFXPool.h"
#include "world/traps/BasicTrapController.h"

class ProjectileModule;

// Fires one projectile each time that it is set off.
class ProjectileTrapController : public BasicTrapController {
public:
    Ref<ProjectileModule> projectileModule;
    bool OverrideProjectile = false;  // the numbers of what it fires
    ProjectileData overrideProjectileData;
    DungeonDataDirection shootDirection = DungeonDataDirection::NORTH;
    VFXPool shootVfx;
    Ref<Transform> shootPoint;

    void WhenStarted() override;
    void WhenDestroyed() override;

protected:
    void TriggerTrap(SpeculativeRigidbody* target) override;

private:
    void ShootProjectileInDirection(Vector3 spawnPosition, Vector2 direction);
};
