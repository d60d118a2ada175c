#pragma once
#include "engine/Core.h"

class Projectile;

// What the rat and his machine fire from beyond the walls of their rooms.
namespace RatBullets {
// Furniture and other obstacles don't stop it.
void PassObstacles(Projectile& projectile);
// Nor do walls, for good.
void PassWalls(Projectile& projectile);
// Nor does whom it hits.
void PassAll(Projectile& projectile);
}  // namespace RatBullets
