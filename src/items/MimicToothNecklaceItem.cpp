#include "items/MimicToothNecklaceItem.h"

CLASS(MimicToothNecklaceItem, PassiveItem);

void MimicToothNecklaceItem::Pickup(PlayerController* player) { NotBuiltYet(); }
