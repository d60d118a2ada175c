/*
 * Names the map item, which has no fields, to the CLASS macro.
 */
#include "items/TombrelMapItem.h"

CLASS(TombrelMapItem, PassiveItem);

void TombrelMapItem::Pickup(PlayerController* player) { NotBuiltYet(); }
