/*
 * Holds two static calls; the second takes the balloons, the arm and the player concerned.
 */
#include "world/RobotArmQuestController.h"

void RobotArmQuestController::HandlePuzzleSetup() { NotBuiltYet(); }
void RobotArmQuestController::CombineBalloonsWithArm(PickupObject* balloonsObject, PickupObject* armObject,
                                                     PlayerController* relevantPlayer) {
    NotBuiltYet();
}
