/*
 * Makes RobotArmBalloonsItem known as a PickupObject, listing its balloon prefab and map icon.
 */
#include "items/RobotArmBalloonsItem.h"

CLASS(RobotArmBalloonsItem, PickupObject, BalloonAttachPrefab, minimapIcon);

void RobotArmBalloonsItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void RobotArmBalloonsItem::AttachBalloonToGameActor(GameActor* target) { NotBuiltYet(); }
