/*
 * Changes what the holder's guns fire while a timed state runs. Its beginning and its end both
 * lead to RebuildVolleys, which has the stats worked out anew; these call ModifyVolley while the
 * item is active.
 */
#include "items/active/ActiveGunVolleyModificationItem.h"

#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "engine/audio/Audio.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(ActiveGunVolleyModificationItem, TimedStateItem, duration, AddsModule, ModuleToAdd, DuplicatesOfBaseModule,
      DuplicateAngleOffset, SynergiesToIncrementDuplicates);

void ActiveGunVolleyModificationItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_power_up_01", gameObject());
    TimedStateItem::DoEffect(user);
}

// A gun that fires goes on with its new volley, and its beams needn't charge again.
void ActiveGunVolleyModificationItem::RebuildVolleys(PlayerController* user) {
    constexpr float kCharged = 10;
    Gun* gun = user->CurrentGun();
    // Remembered before CeaseAttack, after which the gun could no longer tell. The attack has to
    // stop before the volley changes under it.
    bool wasFiring = gun && gun->IsFiring();
    if (wasFiring) gun->CeaseAttack();
    user->stats->RecalculateStats(user);
    if (!wasFiring) return;
    gun->Attack();
    // Asked for only after Attack, so that these are the beams of the new volley.
    for (const ModuleShootData* shooting : gun->ActiveBeams())
        if (auto* beam = As<BasicBeamController>(shooting->beam.Get())) beam->ForceChargeTimer(kCharged);
}

void ActiveGunVolleyModificationItem::ModifyVolley(ProjectileVolleyData* volleyToModify) {
    if (AddsModule) {
        ModuleToAdd->isExternalAddedModule = true;
        // The volley gets the item's own module and not a clone, so a change made to it there
        // reaches this item too.
        volleyToModify->projectiles.push_back(ModuleToAdd);
    }
    int copies = DuplicatesOfBaseModule;
    if (LastOwner)
        for (CustomSynergyType synergy : SynergiesToIncrementDuplicates)
            copies += LastOwner->HasActiveBonusSynergy(synergy) ? 1 : 0;
    // Comes after the added module, which is therefore copied as well.
    AddCopies(volleyToModify, copies, DuplicateAngleOffset);
}

void ActiveGunVolleyModificationItem::AddCopies(ProjectileVolleyData* volley, int copies, float angleOffset) {
    std::vector<Ref<ProjectileModule>>& modules = volley->projectiles;
    // Counted before the loop adds anything, or the copies would be copied in turn. Zero or fewer
    // copies leave the volley as it is.
    int sources = copies > 0 ? static_cast<int>(modules.size()) : 0;
    for (int i = 0; i < sources; ++i) {
        int sourceIndex = modules[i]->CloneSourceIndex;
        for (int copy = 0; copy < copies; ++copy) {
            // A copy of a clone names the clone's source, so that the index leads to the original
            // module.
            Ref<ProjectileModule> clone =
                ProjectileModule::CreateClone(modules[i], false, sourceIndex >= 0 ? sourceIndex : i);
            clone->ignoredForReloadPurposes = true;
            clone->ammoCost = 0;
            // Three copies at 10 degrees get -15, -5 and 5.
            clone->angleFromAim = angleOffset * (static_cast<float>(copy) - static_cast<float>(copies) * 0.5f);
            modules.push_back(clone);
        }
    }
}

void ActiveGunVolleyModificationItem::OnItemSwitched(PlayerController* user) {
    TimedStateItem::OnItemSwitched(user);
    EndStateNow();
}
