#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// A circle on the floor that does something to those who stand in it.
namespace GroundCircle {
// Its shader counts from the middle of its part of the texture.
void TellItsMiddle(const spkBaseSprite& circle);
// And then destroys the whole to which it belongs.
FreeRoutine Shrink(Ref<Transform> circle, Ref<GameObject> whole);
}  // namespace GroundCircle
