/*
 * Decides whether a thing on the floor can still be taken. Debris is judged by the pickup it
 * carries, through Find and FindIn, and pickups without debris by LiesByItself. IsThere joins the
 * two ways and adds ordinary money, which FindIn refuses.
 */
#include "items/LyingItems.h"

#include "combat/guns/Gun.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/pickups/CarriedPickup.h"
#include "items/pickups/CurrencyPickup.h"
#include "run/PickupObjectDatabase.h"
#include "world/debris/DebrisObject.h"

PickupObject* LyingItems::FindIn(const GameObject& carrier) {
    auto* pickup = carrier.GetComponentInChildren<PickupObject>(true);
    if (!pickup || pickup->IsDestroyed() || pickup->PreventSaveSerialization ||
        !PickupObjectDatabase::GetById(pickup->PickupObjectId))
        return nullptr;
    // Ordinary coins are refused outright, meta currency only once it was picked up.
    if (const auto* coin = As<CurrencyPickup>(pickup); coin && (!coin->IsMetaCurrency || coin->HasBeenPickedUp()))
        return nullptr;
    const auto* gun = As<Gun>(pickup);
    const auto* item = As<PassiveItem>(pickup);
    // A gun or passive item with an owner is in somebody's hands, even if its object is found
    // here.
    return (gun && gun->CurrentOwner()) || (item && item->Owner()) ? nullptr : pickup;
}

PickupObject* LyingItems::Find(const DebrisObject* debris) {
    // What has only just dropped doesn't know yet what it is.
    const bool mayBeOne = debris && (debris->IsPickupObject() || debris->GetComponent<PickupObject>());
    return mayBeOne ? FindIn(*debris->gameObject()) : nullptr;
}

static bool LiesAbout(const DebrisObject* debris) {
    const auto* coin = debris ? debris->GetComponent<CurrencyPickup>() : nullptr;
    // Coins are asked first, because Find would answer null for ordinary ones. Null debris ends up
    // in Find, which copes with it.
    return coin ? !coin->HasBeenPickedUp() : LyingItems::Find(debris) != nullptr;
}

bool LyingItems::LiesByItself(const PickupObject* pickup) {
    // Debris is left to LiesAbout.
    if (!pickup || pickup->GetComponent<DebrisObject>()) return false;
    // An active item counts only with the mark that it is in the world.
    if (const auto* item = As<PlayerItem>(pickup)) return item->ForceAsExtant && !item->PickedUp();
    const auto* carried = As<CarriedPickup>(pickup);
    return carried && !carried->PickedUp();
}

bool LyingItems::IsThere(const Component* thing) {
    // A thing of the wrong kind becomes null in the cast, and both sides answer false to null.
    return LiesAbout(As<DebrisObject>(thing)) || LiesByItself(As<PickupObject>(thing));
}
