#pragma once
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

// What a thing on the floor remembers: the fields of its STATE line, or what somebody's state machine has noted.
namespace ThingMemory {
bool HasAny(const Component& thing);
std::vector<Value> Take(const Component& thing);
void GiveBack(Component& thing, const std::vector<Value>& memory);
}  // namespace ThingMemory
