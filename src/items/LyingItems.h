#pragma once
#include "engine/scene/Component.h"

class DebrisObject;
class PickupObject;

// What lies about on a floor to be taken.
namespace LyingItems {
// Null for what isn't a pickup, belongs to somebody, or is counted as money.
PickupObject* FindIn(const GameObject& carrier);
PickupObject* Find(const DebrisObject* debris);
// It was placed on the floor, or thrown and has rolled there: no debris.
bool LiesByItself(const PickupObject* pickup);
// Also money. False once it was taken.
bool IsThere(const Component* thing);
}  // namespace LyingItems
