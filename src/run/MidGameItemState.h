#pragma once
#include <vector>

#include "engine/core/Value.h"

class PickupObject;

// What an item writes of itself into a saved run, as it stands there.
namespace MidGameItemState {
std::vector<Value> Take(PickupObject* item);
void Restore(PickupObject* item, const std::vector<Value>& saved);
}  // namespace MidGameItemState
