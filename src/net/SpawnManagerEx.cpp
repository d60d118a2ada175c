#include "net/SpawnManagerEx.h"

#include "combat/guns/Gun.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "items/HeldItem.h"

bool SpawnManagerEx::IsTaken(const PickupObject* pickup) {
    const auto* item = As<HeldItem>(pickup);
    const auto* gun = As<Gun>(pickup);
    return (item && item->PickedUp()) || (gun && gun->CurrentOwner());
}

template <class Pickup>
static Pickup* FindPickup(const std::string& netCustomObjectId) {
    if (netCustomObjectId.empty()) return nullptr;  // as that of all that no session knows
    for (Pickup* pickup : FindAll<Pickup>(true))
        if (pickup->NetCustomObjectId == netCustomObjectId && !SpawnManagerEx::IsTaken(pickup)) return pickup;
    return nullptr;
}

// It goes at once: until the end of the frame, this peer's player could still take it, and would hold nothing.
void SpawnManagerEx::DeSpawnGunItem(SpawnManager*, const std::string& netCustomObjectId) {
    Gun* gun = FindPickup<Gun>(netCustomObjectId);
    if (!gun) return;
    const Transform* holder = gun->transform()->Parent();
    (holder ? holder->gameObject() : gun->gameObject())->DestroyNow();
}

void SpawnManagerEx::DeSpawnItem(SpawnManager*, const std::string& netCustomObjectId) {
    if (PickupObject* pickup = FindPickup<PickupObject>(netCustomObjectId)) pickup->gameObject()->DestroyNow();
}
