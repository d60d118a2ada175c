/*
 * Names the chamber item, its base PassiveItem and its three fields, a chance and two references,
 * to the CLASS macro.
 */
#include "items/YellowChamberItem.h"

CLASS(YellowChamberItem, PassiveItem, ChanceToHappen, CharmEffect, EraseVFX);

void YellowChamberItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* YellowChamberItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void YellowChamberItem::EachFrame() { NotBuiltYet(); }
void YellowChamberItem::WhenDestroyed() { NotBuiltYet(); }
