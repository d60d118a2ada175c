/*
 * Registers the item with its five settings. SunglassesActive is static, thus shared by all
 * copies, and isn't named to CLASS.
 */
#include "items/SunglassesItem.h"

CLASS(SunglassesItem, PassiveItem, timeScaleMultiplier, Duration, InternalCooldown, MIBSynergyScale, MIBSynergyDamage);

void SunglassesItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* SunglassesItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void SunglassesItem::EachFrame() { NotBuiltYet(); }
void SunglassesItem::WhenDestroyed() { NotBuiltYet(); }
