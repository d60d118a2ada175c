#pragma once
#include "engine/math/Vector.h"

class OrvikInput;

// With what a player points at things, if not with fingers.
namespace AimDevice {
// The mouse counts from when it moves until the player takes up something else.
bool IsMouse(const OrvikInput& input);
bool IsPad(const OrvikInput& input);
// In the world.
Vector2 PlaceUnderMouse();

// Each frame, for every player.
void Notice(const OrvikInput& input);
}  // namespace AimDevice
