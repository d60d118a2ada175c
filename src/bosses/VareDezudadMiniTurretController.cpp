/*
 * Lists for CLASS the base and eight fields of the turret. The per-object aimMode and
 * OverrideAngle are not in that list. The methods all go to NotBuiltYet().
 */
#include "bosses/VareDezudadMiniTurretController.h"

CLASS(VareDezudadMiniTurretController, BodyPartController, ShootPoint, BulletName, FireTime, ShotCooldown, MinCooldown,
      MaxCooldown, StartAngle, SweepAngle);

void VareDezudadMiniTurretController::WhenStarted() { NotBuiltYet(); }
void VareDezudadMiniTurretController::EachFrame() { NotBuiltYet(); }
bool VareDezudadMiniTurretController::TryGetAimAngle(float& angle) const { return NotBuiltYet(); }
