#include "items/MimicRingItem.h"

CLASS(MimicRingItem, PassiveItem);

void MimicRingItem::Pickup(PlayerController* player) { NotBuiltYet(); }
