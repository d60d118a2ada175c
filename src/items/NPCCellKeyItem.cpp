/*
 * Declares NPCCellKeyItem as a PickupObject with its minimapIcon; IsBeingDestroyed is not among
 * the listed fields.
 */
#include "items/NPCCellKeyItem.h"

CLASS(NPCCellKeyItem, PickupObject, minimapIcon);

void NPCCellKeyItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void NPCCellKeyItem::DropLogic() { NotBuiltYet(); }
void NPCCellKeyItem::RegisterMinimapIcon() { NotBuiltYet(); }
void NPCCellKeyItem::GetRidOfMinimapIcon() { NotBuiltYet(); }
