#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// Fires in one direction, over and over, while a player is in its room or a script wants it to.
class SimpleTurretController : public DungeonPlaceableBehaviour {
public:
    bool ControlledByScriptrail = true;
    float AwakeTimer = 3;  // before the first shot
    float TimeBetweenShots = 0.2f;
    Vector2 ShootDirection;
    Ref<Transform> BarrelTransform;

    void ActivateManual();
    void DeactivateManual();
};
