/*
 * Makes RobotArmItem known as a PickupObject with minimapIcon listed.
 */
#include "items/RobotArmItem.h"

CLASS(RobotArmItem, PickupObject, minimapIcon);

void RobotArmItem::Pickup(PlayerController* player) { NotBuiltYet(); }
bool RobotArmItem::CheckForCombination() { return NotBuiltYet(); }
