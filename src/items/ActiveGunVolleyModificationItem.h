#pragma once
#include "items/TimedStateItem.h"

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

    void OnItemSwitched(PlayerController* user) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    float StateLength() const override { return duration; }
    void BeginState(PlayerController* user) override { RebuildVolleys(user); }
    void EndState(PlayerController* user) override { RebuildVolleys(user); }

private:
    static void RebuildVolleys(PlayerController* user);
};
