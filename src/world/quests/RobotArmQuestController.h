#pragma once
#include <vector>

class PickupObject;
class PlayerController;

// Brings a robot's arm from the forge to the hub, floor by floor and run by run.
struct RobotArmQuestController {
    static int FirstFloor();  // where it begins, counted from 1
    // Where it was when the players first came to this one, which is made anew as it was.
    static int FloorOfArm();

    static void HandlePuzzleSetup();
    // In enemies of the floor. What one of them has already isn't hidden again.
    static void Hide(const std::vector<int>& pickupIds);
    // They lift the arm one floor up.
    static void CombineBalloonsWithArm(PickupObject* balloonsObject, PickupObject* armObject,
                                       PlayerController* relevantPlayer);
};
