/*
 * Applies the multipliers of loaded ammunition to a projectile, then lets listeners change it
 * further.
 */
#include "combat/guns/ActiveAmmunitionData.h"

#include "combat/shots/Projectile.h"

CLASS(ActiveAmmunitionData, Object, ShotsRemaining, DamageModifier, SpeedModifier, RangeModifier);

void ActiveAmmunitionData::HandleAmmunition(Projectile* p, Gun* g) {
    p->baseData.damage *= DamageModifier;
    p->baseData.speed *= SpeedModifier;
    p->baseData.range *= RangeModifier;
    // Raised last, so listeners see the multiplied values.
    OnAmmoModification(p, g);
}
