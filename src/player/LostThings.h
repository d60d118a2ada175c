#pragma once

#include <vector>

class PickupObject;

// What the hero who fell has dropped, until somebody takes it up.
namespace LostThings {
void Note(PickupObject* thing);
bool LieOnFloor();
// By their numbers.
std::vector<int> Ids();
}  // namespace LostThings
