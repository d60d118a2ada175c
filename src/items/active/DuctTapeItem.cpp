/*
 * Merges two of the player's guns into one over two uses. DoEffect marks the current gun as
 * m_validSourceGun and makes the item active; DoActiveEffect tapes it onto the gun held at the
 * second use, destroys the marked one and recalculates the stats. EachFrame drops the mark if that
 * gun leaves its owner. TransferDuctTapeModules stands apart and carries taped modules over to a
 * copy of another volley.
 */
#include "items/active/DuctTapeItem.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(DuctTapeItem, PlayerItem);

using ShootStyle = ProjectileModuleShootStyle;

bool DuctTapeItem::IsGunValid(const Gun* gun, const Gun* excludedGun) {
    return gun && gun != excludedGun && !gun->InfiniteAmmo() &&
           gun->CanActuallyBeDropped(As<PlayerController>(gun->CurrentOwner()));
}

bool DuctTapeItem::CanBeUsed(PlayerController* user) {
    if (!user || !user->inventory) return false;
    auto isValid = [](const Ref<Gun>& gun) { return IsGunValid(gun, nullptr); };
    // Two valid guns are needed, so a single one beside a gun with infinite ammunition is refused.
    // On the second use the marked gun is excluded, which forces a switch to another.
    return std::ranges::count_if(user->inventory->AllGuns(), isValid) > 1 &&
           IsGunValid(user->CurrentGun(), m_validSourceGun) && PlayerItem::CanBeUsed(user);
}

void DuctTapeItem::DoEffect(PlayerController* user) {
    if (user->inventory->AllGuns().size() < 2) return;
    m_validSourceGun = m_validTargetGun = nullptr;
    if (!IsGunValid(user->CurrentGun(), nullptr)) return;
    m_validSourceGun = user->CurrentGun();
    m_isCurrentlyActive = true;
}

// It goes on as if nothing had been marked when that gun is gone.
void DuctTapeItem::EachFrame() {
    PlayerItem::EachFrame();
    if (!m_isCurrentlyActive || (m_validSourceGun && m_validSourceGun->CurrentOwner() == LastOwner)) return;
    SetIsCurrentlyActive(false);
    m_validSourceGun = nullptr;
}

void DuctTapeItem::DoActiveEffect(PlayerController* user) {
    m_isCurrentlyActive = false;
    if (!m_validSourceGun || !IsGunValid(user->CurrentGun(), m_validSourceGun)) return;
    m_validTargetGun = user->CurrentGun();
    // The marked gun's modules, ammunition and ids are read here, so it may be removed and
    // destroyed only afterwards.
    DuctTapeGuns(m_validSourceGun, m_validTargetGun);
    user->inventory->RemoveGunFromInventory(m_validSourceGun);
    m_validSourceGun->gameObject()->Destroy();
    user->stats->RecalculateStats(user);
}

// --- Tape ---

void DuctTapeItem::DuctTapeGuns(Gun* mergedGun, Gun* targetGun) {
    Ref<ProjectileVolleyData> volley = CombineVolleys(targetGun, mergedGun);
    ReconfigureVolley(volley);
    targetGun->rawVolley = volley;
    // The limit grows before the ammunition is added: maxima of 200 and 100 make 300.
    targetGun->maxAmmo += mergedGun->maxAmmo;
    targetGun->CanGainAmmo |= mergedGun->CanGainAmmo;  // it may have needed none
    targetGun->GainAmmo(mergedGun->CurrentAmmo());
    std::vector<int>& ids = targetGun->DuctTapeMergedGunIDs;
    // Guns taped onto the merged one earlier come first, then the gun itself: a gun 7 that already
    // held 3 adds 3 and 7.
    ids.insert(ids.end(), mergedGun->DuctTapeMergedGunIDs.begin(), mergedGun->DuctTapeMergedGunIDs.end());
    ids.push_back(mergedGun->PickupObjectId);
}

// Those of the volley, or the gun's single one.
static Ref<ProjectileVolleyData> CopyOfVolley(const ProjectileVolleyData* volley, const Gun& gun) {
    auto copy = New<ProjectileVolleyData>();
    if (volley) {
        copy->InitializeFrom(volley);
    } else {
        copy->projectiles = {ProjectileModule::CreateClone(gun.singleModule)};
        copy->BeamRotationDegreesPerSecond = std::numeric_limits<float>::max();
    }
    return copy;
}

// In here sourceGun is the gun that is kept and mergeGun the one used up, the reverse of what
// m_validSourceGun means.
Ref<ProjectileVolleyData> DuctTapeItem::CombineVolleys(Gun* sourceGun, Gun* mergeGun) {
    Ref<ProjectileVolleyData> volley = CopyOfVolley(sourceGun->rawVolley, *sourceGun);
    // The list is copied out, so the modules outlive the temporary volley.
    const std::vector<Ref<ProjectileModule>> added = CopyOfVolley(mergeGun->rawVolley, *mergeGun)->projectiles;
    for (ProjectileModule* module : added) {
        module->IsDuctTapeModule = true;
        // Modules that cost no ammunition or have no clip size are not to count when it comes to
        // reloading.
        if (module->ammoCost < 1 || module->numberOfShotsInClip <= 0) module->ignoredForReloadPurposes = true;
        volley->projectiles.emplace_back(module);
        // Each sounds as it did on its own gun.
        if (const std::string* sound = mergeGun->AdditionalShootSoundsByModule.Find(module->runtimeGuid))
            sourceGun->AdditionalShootSoundsByModule[module->runtimeGuid] = *sound;
    }
    // The used-up gun's own switch group goes to its first module and replaces a sound copied for
    // it above.
    if (!mergeGun->gunSwitchGroup.empty() && !added.empty())
        sourceGun->AdditionalShootSoundsByModule[added.front()->runtimeGuid] = mergeGun->gunSwitchGroup;
    return volley;
}

void DuctTapeItem::ReconfigureVolley(ProjectileVolleyData* volley) {
    auto isHeld = [](const Ref<ProjectileModule>& module) {
        return module->shootStyle != ShootStyle::SemiAutomatic && module->shootStyle != ShootStyle::Burst;
    };
    // One module that is neither semi-automatic nor burst is enough to make the semi-automatic
    // ones automatic, so that a held trigger fires them along with it. Burst modules keep their
    // style.
    if (std::ranges::none_of(volley->projectiles, isHeld)) return;
    for (ProjectileModule* module : volley->projectiles)
        if (module->shootStyle == ShootStyle::SemiAutomatic) module->shootStyle = ShootStyle::Automatic;
}

Ref<ProjectileVolleyData> DuctTapeItem::TransferDuctTapeModules(ProjectileVolleyData* source,
                                                                ProjectileVolleyData* target, Gun* targetGun) {
    Ref<ProjectileVolleyData> volley = CopyOfVolley(target, *targetGun);
    std::erase_if(volley->projectiles,
                  [](const auto& module) { return module->IsDuctTapeModule; });  // of an earlier time
    // The taped modules are cloned behind the target's own, so the source volley keeps its
    // modules.
    for (const ProjectileModule* module : source->projectiles)
        if (module->IsDuctTapeModule) volley->projectiles.push_back(ProjectileModule::CreateClone(module));
    ReconfigureVolley(volley);
    return volley;
}
