/*
 * Supplies a function that shifts shop weights towards higher quality while at least one handshake
 * is held.
 */
#include "items/SecretHandshakeItem.h"

CLASS(SecretHandshakeItem, PassiveItem);

std::function<float(GameObject* object, float weight)> SecretHandshakeItem::ShopWeights() {
    // Calling an empty function throws, so callers must test it first.
    if (NumActive < 1) return {};
    return [](GameObject* object, float weight) {
        const auto* pickup = object ? object->GetComponent<PickupObject>() : nullptr;
        // A quality of 3 turns a weight of 2 into 2 * 1.3 = 2.6.
        return pickup ? weight * (1 + static_cast<float>(pickup->quality) / 10) : weight;
    };
}

void SecretHandshakeItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* SecretHandshakeItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void SecretHandshakeItem::WhenDestroyed() { NotBuiltYet(); }
