/*
 * Lists the length and height of the wave for the CLASS macro, with Projectile as the base.
 */
#include "combat/HelixProjectile.h"

CLASS(HelixProjectile, Projectile, helixWavelength, helixAmplitude);

void HelixProjectile::AdjustRightVector(float angleDiff) { NotBuiltYet(); }
void HelixProjectile::Move() { NotBuiltYet(); }
