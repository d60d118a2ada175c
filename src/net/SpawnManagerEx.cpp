#include "net/SpawnManagerEx.h"

#include "combat/Gun.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "items/HeldItem.h"

namespace {
// Who has taken a thing while the partner took it too keeps it.
bool IsTaken(const PickupObject* pickup) {
    const auto* item = As<HeldItem>(pickup);
    return item && item->PickedUp();
}

template <class Pickup>
Pickup* FindPickup(const std::string& netCustomObjectId) {
    if (netCustomObjectId.empty()) return nullptr;  // as that of all that no session knows
    for (Pickup* pickup : FindAll<Pickup>(true))
        if (pickup->NetCustomObjectId == netCustomObjectId && !IsTaken(pickup)) return pickup;
    return nullptr;
}
}  // namespace

void SpawnManagerEx::DeSpawnGunItem(SpawnManager*, const std::string& netCustomObjectId) {
    Gun* gun = FindPickup<Gun>(netCustomObjectId);
    if (!gun) return;
    Transform* holder = gun->transform()->Parent();
    bool isHeld = holder && holder->Name() == "GunAttachPoint";
    (holder && !isHeld ? holder->gameObject() : gun->gameObject())->Destroy();
}

void SpawnManagerEx::DeSpawnItem(SpawnManager*, const std::string& netCustomObjectId) {
    if (PickupObject* pickup = FindPickup<PickupObject>(netCustomObjectId)) pickup->gameObject()->Destroy();
}
