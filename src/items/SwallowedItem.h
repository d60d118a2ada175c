#pragma once
#include "engine/Core.h"

class PickupObject;
class SpeculativeRigidbody;

// What becomes of an item on the floor when somebody swallows it.
namespace SwallowedItem {
bool IsInside(const PickupObject* item, const SpeculativeRigidbody* region);
// Neither money, keys nor hearts, and only whole.
bool CanBeSwallowed(const PickupObject* item, const SpeculativeRigidbody* region);
// Nobody can take it any more.
void Withdraw(PickupObject* item);
// Along the way into a mouth. It may vanish meanwhile.
Routine Shrink(Ref<Transform> thing, Vector2 way);
GameObject* WholeOf(const PickupObject* item);  // what has to be destroyed
}  // namespace SwallowedItem
