/*
 * Registers the settings of the homing missile and gives it its own versions of the start, the
 * frame update, the movement and the change of shooter.
 */
#include "combat/RobotechProjectile.h"

// initialOverrideTargetPoint isn't listed: it is optional and stays empty until code sets it.
CLASS(RobotechProjectile, Projectile, angularAcceleration, searchTime, canLoseTarget, reacquiresTargets,
      targetAcquisitionRandom, counterCurveChance, counterCurveDuration, counterCurveMaxDistance, initialDumfireTime,
      selectRandomAutoAimTarget);

void RobotechProjectile::ForceCurveDirection(Vector2 dirVec, float duration) { NotBuiltYet(); }
void RobotechProjectile::SetNewShooter(SpeculativeRigidbody* newShooter) { NotBuiltYet(); }
void RobotechProjectile::WhenStarted() { NotBuiltYet(); }
void RobotechProjectile::EachFrame() { NotBuiltYet(); }
void RobotechProjectile::Move() { NotBuiltYet(); }
