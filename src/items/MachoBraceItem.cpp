/*
 * Gives CLASS the item's base with two numbers, the damage multiplier and how long it lasts, and
 * three effect objects.
 */
#include "items/MachoBraceItem.h"

CLASS(MachoBraceItem, PassiveItem, DamageMultiplier, DamageBoostDuration, DustUpVFX, BurstVFX, OverheadVFX);

void MachoBraceItem::ForceTrigger(PlayerController* player) { NotBuiltYet(); }
void MachoBraceItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* MachoBraceItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void MachoBraceItem::WhenDestroyed() { NotBuiltYet(); }
