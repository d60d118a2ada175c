/*
 * Records a gun's ammo, forme, taped guns and own state, and rebuilds them on a new gun in an
 * order that leaves the ammo for the end.
 */
#include "run/MidGamePlayerData.h"

#include "combat/guns/Gun.h"
#include "items/active/DuctTapeItem.h"
#include "items/synergies/GunFormeSynergyProcessor.h"
#include "items/synergies/TransformGunSynergyProcessor.h"
#include "run/MidGameItemState.h"
#include "run/PickupObjectDatabase.h"

RECORD(MidGameGunData, PickupID, CurrentAmmo, SerializedData, DuctTapedGunIDs, WasHadBefore, Forme);

MidGameGunData::MidGameGunData(Gun* gun)
    : PickupID(gun->PickupObjectId),
      CurrentAmmo(gun->CurrentAmmo()),
      SerializedData(MidGameItemState::Take(gun)),
      DuctTapedGunIDs(gun->DuctTapeMergedGunIDs),
      WasHadBefore(gun->HasEverBeenAcquiredByPlayer || gun->HasBeenPickedUp) {
    if (const auto* formes = gun->GetComponent<GunFormeSynergyProcessor>()) Forme = formes->CurrentForme;
}

void MidGameGunData::ApplyTo(Gun* gun) const {
    MidGameItemState::Restore(gun, SerializedData);
    for (int id : DuctTapedGunIDs)
        if (auto* taped = As<Gun>(PickupObjectDatabase::GetById(id))) DuctTapeItem::DuctTapeGuns(taped, gun);
    // Only ever sets the marks; a gun that has them already keeps them.
    if (WasHadBefore) gun->HasEverBeenAcquiredByPlayer = gun->HasBeenPickedUp = true;
    if (auto* formes = gun->GetComponent<GunFormeSynergyProcessor>()) formes->TakeForme(Forme);
    // Comes after the steps above, so that none of them can overrule the saved count. An unset -1
    // becomes 0.
    gun->ammo = std::max(CurrentAmmo, 0);
    for (auto* synergy : gun->gameObject()->GetComponentsInChildren<TransformGunSynergyProcessor>()) {
        // A transformation that follows then resets the ammo to the saved count.
        synergy->ShouldResetAmmoAfterTransformation = true;
        synergy->ResetAmmoCount = gun->ammo;
    }
}
