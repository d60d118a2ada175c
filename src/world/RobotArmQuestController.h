#pragma once

class PickupObject;
class PlayerController;

// Brings a robot's arm to the hub, floor by floor.
struct RobotArmQuestController {
    static void HandlePuzzleSetup();
    // They lift the arm one floor up.
    static void CombineBalloonsWithArm(PickupObject* balloonsObject, PickupObject* armObject,
                                       PlayerController* relevantPlayer);
};
