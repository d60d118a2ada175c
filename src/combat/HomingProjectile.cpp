#include "combat/HomingProjectile.h"

CLASS(HomingProjectile, Projectile, detectionRange, trackingSpeed, stopTrackingIfLeaveRadius);

void HomingProjectile::Move() { NotBuiltYet(); }
