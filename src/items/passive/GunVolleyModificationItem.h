#pragma once
#include "items/PassiveItem.h"

class BeamController;
class BounceProjModifier;
class ProjectileModule;
class ProjectileVolleyData;

// Makes all guns fire more, or in other ways. Angles are degrees.
class GunVolleyModificationItem : public PassiveItem {
public:
    bool AddsModule = false;
    Ref<ProjectileModule> ModuleToAdd;
    int DuplicatesOfBaseModule = 0;
    float DuplicateAngleOffset = 10;
    float DuplicateAngleBaseOffset = 0;
    int DuplicatesOfEachModule = 0;
    float EachModuleOffsetAngle = 0;
    float EachSingleModuleMinAngleVariance = 15;
    bool AddsHelixModifier = false;
    bool AddsOrbitModifier = false;

    void ModifyVolley(ProjectileVolleyData* volleyToModify);
    // Fans copies of the first module out, which cost no ammo.
    static void AddDuplicateOfBaseModule(ProjectileVolleyData* volleyToModify, PlayerController* Owner,
                                         int DuplicatesOfBaseModule, float DuplicateAngleOffset,
                                         float DuplicateAngleBaseOffset);

    void EnableEffect(PlayerController* player) override;

private:
    static constexpr int MAX_ORBIT_PROJECTILES = 20;  // of all items together
    static constexpr float ORBIT_LIFESPAN = 15;       // seconds

    void AppendModule(ProjectileVolleyData* volley) const;
    void AddDuplicatesOfEachModule(ProjectileVolleyData* volley) const;

    void PostProcessProjectileHelix(Projectile* projectile, float effectChanceScalar);
    void PostProcessProjectileHelixBeam(BeamController* beam);
    void Wind(Projectile* projectile);
    void PostProcessProjectileOrbit(Projectile* projectile, float effectChanceScalar);
    void PostProcessProjectileOrbitBeam(BeamController* beam);
    // At the first bounce off a wall.
    void HandleStartOrbit(BounceProjModifier* bouncer, SpeculativeRigidbody* hitRigidbody);

    bool UpOrDown = false;
};
