#include "actors/DumbGunShooter.h"

CLASS(DumbGunShooter, GameActor, gunToUse, continueShootTime, shootPauseTime, overridesInaccuracy, inaccuracyFraction);

Gun* DumbGunShooter::CurrentGun() const { return NotBuiltYet(); }
void DumbGunShooter::WhenStarted() { NotBuiltYet(); }
