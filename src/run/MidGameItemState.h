#pragma once
#include <vector>

#include "engine/core/Value.h"

class PickupObject;

// What an item writes of itself into a saved run, as it stands there.
namespace MidGameItemState {
std::vector<Value> Take(PickupObject* item);
void Restore(PickupObject* item, const std::vector<Value>& saved);
// How many values there are, in the list that an item gets back.
size_t Count(const std::vector<Value>& state);
}  // namespace MidGameItemState
