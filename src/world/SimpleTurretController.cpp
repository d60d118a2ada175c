/*
 * Registers SimpleTurretController as a DungeonPlaceableBehaviour with its timing, its shooting
 * direction and its barrel.
 */
#include "world/SimpleTurretController.h"

CLASS(SimpleTurretController, DungeonPlaceableBehaviour, ControlledByScriptrail, AwakeTimer, TimeBetweenShots,
      ShootDirection, BarrelTransform);

void SimpleTurretController::ActivateManual() { NotBuiltYet(); }
void SimpleTurretController::DeactivateManual() { NotBuiltYet(); }
