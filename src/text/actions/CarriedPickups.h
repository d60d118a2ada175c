#pragma once
#include "engine/Core.h"

class PickupObject;
class PlayerController;

// What a player carries, for characters who ask for something.
namespace CarriedPickups {
// Those of a template's kind, as often as the player has them: the player's own objects.
std::vector<Ref<PickupObject>> Matching(const PlayerController* player, const PickupObject* prefab);
// Takes a gun, an active or a passive item away for good; of passive ones several. His copy loses it, too. False when
// the player has none.
bool Take(PlayerController* player, int pickupId, int passiveCount = 1);
}  // namespace CarriedPickups
