#pragma once
#include "engine/math/Vector.h"

class OrvikInput;

// With what a player points at things, if not with fingers.
namespace AimDevice {
// The mouse counts from when it moves until the player takes up something else.
bool IsMouse(const OrvikInput& input);
bool IsPad(const OrvikInput& input);
// Whether he has keys, so that he needs none on the screen.
bool HasKeys(const OrvikInput& input);
// Whether the player of this device has touched the screen and no keys since.
bool UsesFingers();
// Whether he plays with mouse and keys.
bool UsesKeyboard();
// In the world.
Vector2 PlaceUnderMouse();
// From the middle of the picture, 0, to its edges, 1.
Vector2 PointerFromMiddle();

// Each frame, for every player.
void Notice(const OrvikInput& input);
}  // namespace AimDevice
