#include "actors/DumbGunShooter.h"

#include "combat/GunInventory.h"

CLASS(DumbGunShooter, GameActor, gunToUse, continueShootTime, shootPauseTime, overridesInaccuracy, inaccuracyFraction);

Gun* DumbGunShooter::CurrentGun() const { return m_inventory ? m_inventory->CurrentGun() : nullptr; }
void DumbGunShooter::WhenStarted() { NotBuiltYet(); }
