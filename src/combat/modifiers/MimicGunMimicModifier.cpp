/*
 * Waits on a gun until a player owns it, then makes one attempt to lend that player a mimic and
 * start its controller. The component goes after that attempt even if a gun lock prevented it.
 */
#include "combat/modifiers/MimicGunController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "player/PlayerController.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"

CLASS(MimicGunMimicModifier, Component);

void MimicGunMimicModifier::EachFrame() {
    auto* gun = GetComponent<Gun>();
    auto* player = As<PlayerController>(gun->CurrentOwner());
    if (!player) return;
    if (!player->IsGunLocked.Value() && !player->inventory->GunLocked.Value()) BecomeMimic(player, gun);
    GameObject::Destroy(this);
}

void MimicGunMimicModifier::BecomeMimic(PlayerController* player, Gun* gun) {
    auto* prefab = As<Gun>(PickupObjectDatabase::GetById(GlobalItemIds::GunMimicID));
    // Checked on the prefab before anything is lent, because the new gun's controller is used
    // without a check below.
    if (!prefab || !prefab->GetComponent<MimicGunController>()) return;
    if (Gun* mimic = LentGun::Give(*player->inventory, prefab))
        mimic->GetComponent<MimicGunController>()->Initialize(player, gun);
}
