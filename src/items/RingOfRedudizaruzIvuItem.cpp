/*
 * Makes RingOfRedudizaruzIvuItem known as a PassiveItem, with no fields of its own in the CLASS
 * list.
 */
#include "items/RingOfRedudizaruzIvuItem.h"

CLASS(RingOfRedudizaruzIvuItem, PassiveItem);

void RingOfRedudizaruzIvuItem::OrvikOnLevelWasLoaded() { NotBuiltYet(); }
void RingOfRedudizaruzIvuItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* RingOfRedudizaruzIvuItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void RingOfRedudizaruzIvuItem::WhenDestroyed() { NotBuiltYet(); }
