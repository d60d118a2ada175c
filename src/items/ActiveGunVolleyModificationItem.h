#pragma once
#include "items/PlayerItem.h"

class ProjectileModule;
class ProjectileVolleyData;
enum class CustomSynergyType : int;

// Makes guns fire more for some seconds.
class ActiveGunVolleyModificationItem : public PlayerItem {
public:
    float duration = 5;
    bool AddsModule = false;
    Ref<ProjectileModule> ModuleToAdd;
    int DuplicatesOfBaseModule = 0;
    float DuplicateAngleOffset = 10;  // degrees
    std::vector<CustomSynergyType> SynergiesToIncrementDuplicates;

    void ModifyVolley(ProjectileVolleyData* volleyToModify);
};
