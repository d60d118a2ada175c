/*
 * Lends an inventory a gun it doesn't already own, marked so that it can't be dropped, sold or
 * saved.
 */
#include "combat/guns/LentGun.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/MimicGunController.h"

Gun* LentGun::Give(GunInventory& inventory, Gun* prototype) {
    if (!prototype || inventory.GetOwnedCopy(prototype)) return nullptr;
    const Gun* held = inventory.CurrentGun();
    if (auto* mimic = held ? held->GetComponent<MimicGunController>() : nullptr) mimic->ForceClearMimic(true);
    const int most = std::exchange(inventory.maxGuns, 0);
    Gun* gun = inventory.AddGunToInventory(prototype, true);
    // Restored before the null check, so a failed add can't leave the inventory with a limit of
    // zero.
    inventory.maxGuns = most;
    if (!gun) return nullptr;
    gun->CanBeDropped = gun->CanBeSold = false;
    gun->PreventSaveSerialization = true;
    return gun;
}
