#pragma once
#include "engine/Core.h"

class AIActor;

// The helicopter keeps above the players.
namespace HelicopterPlace {
// 0 when nobody lives.
float HeightOfUpperPlayer();
// As near to the place as it may be: in the picture, and not so high that it would leave its room, where no shot
// reaches it. Whoever flies to the upper wall drives it there.
Vector2 Within(const AIActor& helicopter, Vector2 place);
}  // namespace HelicopterPlace
