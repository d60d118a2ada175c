#pragma once
#include "world/BasicTrapController.h"
#include "world/VFXPool.h"

class ProjectileModule;

// Fires one projectile each time that it is set off.
class ProjectileTrapController : public BasicTrapController {
public:
    Ref<ProjectileModule> projectileModule;
    DungeonDataDirection shootDirection = DungeonDataDirection::NORTH;
    VFXPool shootVfx;
    Ref<Transform> shootPoint;

protected:
    void TriggerTrap(SpeculativeRigidbody* target) override;
};
