#pragma once

class PickupObject;

// What the hero who fell has dropped, until somebody takes it up.
namespace LostThings {
void Note(PickupObject* thing);
bool LieOnFloor();
}  // namespace LostThings
