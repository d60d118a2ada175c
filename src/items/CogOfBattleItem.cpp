/*
 * Registers a passive item whose single listed setting is a damage multiplier.
 */
#include "items/CogOfBattleItem.h"

CLASS(CogOfBattleItem, PassiveItem, DamageMultiplier);

void CogOfBattleItem::WhenCreated() { NotBuiltYet(); }
void CogOfBattleItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* CogOfBattleItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void CogOfBattleItem::WhenDestroyed() { NotBuiltYet(); }
