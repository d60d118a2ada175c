#pragma once
#include "items/active/PlayerItem.h"

class Gun;
class ProjectileVolleyData;

// Tapes one gun onto another, which then fires the shots of both: the first use marks the one, the second takes the
// other.
class DuctTapeItem : public PlayerItem {
public:
    bool CanBeUsed(PlayerController* user) override;
    void EachFrame() override;

    static bool IsGunValid(const Gun* gun, const Gun* excludedGun);
    static void DuctTapeGuns(Gun* mergedGun, Gun* targetGun);
    // A new volley with the modules of the one gun, and copies of the other's.
    static Ref<ProjectileVolleyData> CombineVolleys(Gun* sourceGun, Gun* mergeGun);
    // Who holds the trigger for one module holds it for all.
    static void ReconfigureVolley(ProjectileVolleyData* volley);
    // A new volley: the target, or the gun's own, with what the source had taped on.
    static Ref<ProjectileVolleyData> TransferDuctTapeModules(ProjectileVolleyData* source, ProjectileVolleyData* target,
                                                             Gun* targetGun);

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override;

private:
    Ref<Gun> m_validSourceGun;
    Ref<Gun> m_validTargetGun;
};
