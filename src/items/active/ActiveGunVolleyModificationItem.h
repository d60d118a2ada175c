#pragma once
#include "items/active/TimedStateItem.h"

class ProjectileModule;
class ProjectileVolleyData;
enum class CustomSynergyType : int;

// Makes guns fire more for some seconds, as long as it stays selected.
class ActiveGunVolleyModificationItem : public TimedStateItem {
public:
    float duration = 5;
    bool AddsModule = false;
    Ref<ProjectileModule> ModuleToAdd;
    int DuplicatesOfBaseModule = 0;
    float DuplicateAngleOffset = 10;  // degrees
    std::vector<CustomSynergyType> SynergiesToIncrementDuplicates;

    // While it is active, the stats ask for it whenever they build the volleys anew.
    void ModifyVolley(ProjectileVolleyData* volleyToModify);

    // Also for others that change volleys for a while: fans copies of each module out, which cost no ammo; and brings
    // the guns up to date, even one that fires.
    static void AddCopies(ProjectileVolleyData* volley, int copies, float angleOffset);
    static void RebuildVolleys(PlayerController* user);

    void OnItemSwitched(PlayerController* user) override;

protected:
    void DoEffect(PlayerController* user) override;
    float StateLength() const override { return duration; }
    void BeginState(PlayerController* user) override { RebuildVolleys(user); }
    void KeepState(PlayerController* user) override { GiveOffSparks(user); }
    void EndState(PlayerController* user) override { RebuildVolleys(user); }
};
