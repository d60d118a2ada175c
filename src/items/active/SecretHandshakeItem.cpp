/*
 * Counts how many of these items are in effect and, while there are any, offers a function that
 * raises the weight of better items in a draw.
 */
#include "items/active/SecretHandshakeItem.h"

#include "engine/scene/WorldStatic.h"

CLASS(SecretHandshakeItem, PassiveItem);
WORLD_STATIC(SecretHandshakeItem::NumActive);

std::function<float(GameObject* object, float weight)> SecretHandshakeItem::ShopWeights() {
    // An empty function means unchanged weights; callers must test it before a call.
    if (NumActive < 1) return {};
    return [](GameObject* object, float weight) {
        const auto* pickup = object ? object->GetComponent<PickupObject>() : nullptr;
        // Each step of quality adds a tenth: at quality 5, a weight of 2 becomes 3. Objects that
        // aren't pickups keep their weight.
        return pickup ? weight * (1 + static_cast<float>(pickup->quality) / 10) : weight;
    };
}

void SecretHandshakeItem::EnableEffect(PlayerController*) { ++NumActive; }

void SecretHandshakeItem::DisableEffect(PlayerController* disablingPlayer) {
    // A new run begins to count before the items of the last one are gone.
    if (disablingPlayer) NumActive = std::max(0, NumActive - 1);
    PassiveItem::DisableEffect(disablingPlayer);
}
