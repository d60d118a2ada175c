#include "items/SpecialKeyItem.h"

CLASS(SpecialKeyItem, PassiveItem, keyType);

void SpecialKeyItem::Pickup(PlayerController* player) { NotBuiltYet(); }
