#include "combat/modifiers/MimicGunController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "player/PlayerController.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"

CLASS(MimicGunMimicModifier, Component);

void MimicGunMimicModifier::EachFrame() {
    auto* gun = GetComponent<Gun>();
    auto* player = As<PlayerController>(gun->CurrentOwner());
    if (!player) return;
    if (!player->IsGunLocked && !player->inventory->GunLocked.Value()) BecomeMimic(player, gun);
    GameObject::Destroy(this);
}

void MimicGunMimicModifier::BecomeMimic(PlayerController* player, Gun* gun) {
    auto* prefab = As<Gun>(PickupObjectDatabase::GetById(GlobalItemIds::GunMimicID));
    if (!prefab || !prefab->GetComponent<MimicGunController>()) return;
    // Both have a place, however full the hands are.
    GunInventory& inventory = *player->inventory;
    int maxGuns = std::exchange(inventory.maxGuns, 0);
    Gun* mimic = inventory.AddGunToInventory(prefab, true);
    inventory.maxGuns = maxGuns;
    if (mimic) mimic->GetComponent<MimicGunController>()->Initialize(player, gun);
}
