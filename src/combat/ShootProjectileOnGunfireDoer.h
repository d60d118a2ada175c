#pragma once
#include "combat/SingleSpawnableGunPlacedObject.h"
#include "core/OrvikBehaviour.h"

class ProjectileVolleyData;
enum class CustomSynergyType : int;

// Stands in the room and fires along with the gun that put it there.
class ShootProjectileOnGunfireDoer : public OrvikBehaviour, public SingleSpawnableGunPlacedObject {
public:
    std::string inAnimation;
    std::string fireAnimation;
    std::string idleAnimation;
    std::string outAnimation;
    bool HasOverrideSynergy = false;
    CustomSynergyType OverrideSynergy{};
    Ref<ProjectileVolleyData> OverrideSynergyVolley;

    void Initialize(Gun* sourceGun) override;
    void Deactivate() override;
};
