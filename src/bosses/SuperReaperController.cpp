/*
 * Names SuperReaperController in CLASS with its bullet script and the speeds and distances that
 * set its pace.
 */
#include "bosses/SuperReaperController.h"

CLASS(SuperReaperController, OrvikBehaviour, BulletScript, ShootPoint, ShootTimer, MinSpeed, MaxSpeed, MinSpeedDistance,
      MaxSpeedDistance);

void SuperReaperController::WhenStarted() { NotBuiltYet(); }
void SuperReaperController::EachFrame() { NotBuiltYet(); }
void SuperReaperController::WhenDestroyed() { NotBuiltYet(); }
