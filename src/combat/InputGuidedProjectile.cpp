#include "combat/InputGuidedProjectile.h"

CLASS(InputGuidedProjectile, Projectile, trackingSpeed, dumbfireTime);

void InputGuidedProjectile::Move() { NotBuiltYet(); }
