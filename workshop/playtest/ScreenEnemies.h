#pragma once
#include "engine/math/Vector.h"

// Where scripts and the playtester point the mouse at enemies.
namespace ScreenEnemies {
// In pixels from the bottom left.
Vector2 PlaceOnScreen(Vector2 place);
}  // namespace ScreenEnemies
