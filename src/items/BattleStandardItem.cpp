/*
 * Names the banner's two multipliers and its overhead effect. The static copies of the multipliers
 * are not in the list.
 */
#include "items/BattleStandardItem.h"

CLASS(BattleStandardItem, PassiveItem, CharmDurationMultiplier, CompanionDamageMultiplier, OverheadVFXSprite);

void BattleStandardItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* BattleStandardItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void BattleStandardItem::EachFrame() { NotBuiltYet(); }
void BattleStandardItem::WhenDestroyed() { NotBuiltYet(); }
