/*
 * Makes RobotUnlockTelevisionItem known as a PlayerItem, with RollStats as the one field in its
 * CLASS list.
 */
#include "items/RobotUnlockTelevisionItem.h"

CLASS(RobotUnlockTelevisionItem, PlayerItem, RollStats);

void RobotUnlockTelevisionItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void RobotUnlockTelevisionItem::WhenDestroyed() { NotBuiltYet(); }
void RobotUnlockTelevisionItem::DoEffect(PlayerController* user) { NotBuiltYet(); }
void RobotUnlockTelevisionItem::OnPreDrop(PlayerController* user) { NotBuiltYet(); }
