#include "actors/GunHandController.h"

RECORD(GunHandControllerDirectionalAnimationBoolSixWay, Back, BackRight, ForwardRight, Forward, ForwardLeft, BackLeft);
RECORD(GunHandControllerDirectionalAnimationBoolEightWay, North, NorthEast, East, SouthEast, South, SouthWest, West,
       NorthWest);
CLASS(GunHandController, OrvikBehaviour, GunId, OverrideProjectile, UsesOverrideProjectileData, OverrideProjectileData,
      GunFlipMaster, handObject, isEightWay, gunBehindBody, gunBehindBodyEight, PreFireDelay, NumShots, ShotCooldown,
      Cooldown, RampBullets, RampStartHeight, RampTime);

bool GunHandControllerDirectionalAnimationBoolSixWay::IsBehindBody(float angle) const { return NotBuiltYet(); }
bool GunHandControllerDirectionalAnimationBoolEightWay::IsBehindBody(float angle) const { return NotBuiltYet(); }
void GunHandController::StartFiring() { NotBuiltYet(); }
void GunHandController::Fire(std::optional<float> angleOffset) { NotBuiltYet(); }
void GunHandController::CeaseAttack() { NotBuiltYet(); }
void GunHandController::WhenStarted() { NotBuiltYet(); }
void GunHandController::EachFrame() { NotBuiltYet(); }
