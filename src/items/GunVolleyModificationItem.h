#pragma once
#include "items/PassiveItem.h"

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

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
