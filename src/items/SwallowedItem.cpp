/*
 * Helpers for whatever swallows items from the floor. CanBeSwallowed decides, Withdraw takes the
 * item off the minimap and out of the players' reach, Shrink plays the way in, and WholeOf tells
 * which object to destroy. They keep no state of their own, so the order of the calls is up to the
 * caller.
 */
#include "items/SwallowedItem.h"

#include "combat/guns/Gun.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/HeldItem.h"
#include "items/pickups/CurrencyPickup.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/pickups/HealthPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/debris/DebrisObject.h"

bool SwallowedItem::IsInside(const PickupObject* item, const SpeculativeRigidbody* region) {
    // Only the centre of the sprite counts: an item whose edge sticks out of the region is still
    // inside. A missing item, sprite or region gives false.
    return item && item->sprite() && region &&
           region->ContainsPoint(item->sprite()->WorldCenter(), CollisionMask::All, true);
}

bool SwallowedItem::CanBeSwallowed(const PickupObject* item, const SpeculativeRigidbody* region) {
    // IsBeingSold keeps an item that is already being sold from being taken a second time.
    return item && item->CanBeSold && !item->IsBeingSold && !Is<CurrencyPickup>(item) && !Is<DuzEvudirPickup>(item) &&
           !Is<HealthPickup>(item) && IsInside(item, region);
}

void SwallowedItem::Withdraw(PickupObject* item) {
    if (auto* held = dynamic_cast<HeldItem*>(item)) held->GetRidOfMinimapIcon();
    if (auto* gun = As<Gun>(item)) gun->GetRidOfMinimapIcon();
    auto* interactable = dynamic_cast<IPlayerInteractable*>(item);
    // What can't be interacted with is in neither of the lists below.
    if (!interactable) return;
    // The list holds wrapped references, so the pointer is wrapped to be compared.
    std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(interactable));
    for (PlayerController* player : PlayersHere()) player->RemoveBrokenInteractable(interactable);
}

// The reference is taken by value, so that the coroutine keeps its own copy across frames. The
// thing must exist when it starts.
Routine SwallowedItem::Shrink(Ref<Transform> thing, Vector2 way) {
    constexpr float kDuration = 0.5f;
    const Vector3 start = thing->Position();
    co_await Over(kDuration, [&](float part) {
        // Checked at each step, since the thing may have been destroyed between frames.
        if (!thing) return false;
        thing->SetLocalScale(Vector3::Lerp({1, 1, 1}, {0.01f, 0.01f, 1}, part));
        // Measured from the start and not added up: at half time the thing has gone half the way,
        // at a scale of about 0.5.
        thing->SetPosition(start + Vector3(way.x, way.y, 0) * part);
        return true;
    });
}

// A gun on the floor lies in an object of its own.
GameObject* SwallowedItem::WholeOf(const PickupObject* item) {
    const auto* debris = Is<Gun>(item) ? item->gameObject()->GetComponentInParent<DebrisObject>() : nullptr;
    // A gun without such a parent, like any other item, stands for itself. The item must not be
    // null.
    return debris ? debris->gameObject() : item->gameObject();
}
