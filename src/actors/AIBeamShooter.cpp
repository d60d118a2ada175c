#include "actors/AIBeamShooter.h"

CLASS(AIBeamShooter, OrvikBehaviour, shootAnim, specifyAnimator, chargeVfx, beamProjectile, beamModule,
      TurnDuringDissipation, PreventBeamContinuation, beamTransform, firingEllipseCenter, firingEllipseA,
      firingEllipseB, eyeballFudgeAngle, heightOffset, northAngleTolerance, northRampHeight, otherRampHeight,
      MaxBeamLength, IgnoreAiActorPlayerChecks);

void AIBeamShooter::StartFiringLaser(float laserAngle) { NotBuiltYet(); }
void AIBeamShooter::StopFiringLaser() { NotBuiltYet(); }
void AIBeamShooter::SetLaserAngle(float angle) { NotBuiltYet(); }
Vector2 AIBeamShooter::LaserFiringCenter() const { return NotBuiltYet(); }
Vector2 AIBeamShooter::GetTrueLaserOrigin() const { return NotBuiltYet(); }
AIAnimator* AIBeamShooter::CurrentAiAnimator() const { return NotBuiltYet(); }
void AIBeamShooter::WhenStarted() { NotBuiltYet(); }
void AIBeamShooter::EachFrameLate() { NotBuiltYet(); }
