/*
 * Names the item's six fields for CLASS, from its mode to the bonfire's settings; the four methods
 * hand over to NotBuiltYet().
 */
#include "items/ExtraLifeItem.h"

CLASS(ExtraLifeItem, PassiveItem, extraLifeMode, consumedOnUse, DropDarkSoulsItems, DarkSoulsCursedHealthMax,
      DoesBonfireSynergy, BonfireSynergyBonfire);

void ExtraLifeItem::ClearPerLevelData() { NotBuiltYet(); }
void ExtraLifeItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* ExtraLifeItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void ExtraLifeItem::WhenDestroyed() { NotBuiltYet(); }
