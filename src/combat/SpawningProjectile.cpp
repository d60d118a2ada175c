#include "combat/SpawningProjectile.h"

CLASS(SpawningProjectile, Projectile, startingHeight, gravity, enemyGuid);

void SpawningProjectile::WhenStarted() { NotBuiltYet(); }
void SpawningProjectile::Move() { NotBuiltYet(); }
