/*
 * Gives the CLASS macro the settings of the beam, and the RECORD macro the two structs that are
 * nested in them. The methods hand over to NotBuiltYet(), so the accessors written out in the
 * header are what works on the beam's state.
 */
#include "combat/BasicBeamController.h"

#include "combat/BasicBeamControllerBeamBone.h"
#include "combat/ProjectileAndBeamMotionModule.h"

// These are the members above the run-time part of the header, all of them. State, the charge
// timer and the other run-time members are left out, and a new setting has to be added here for
// the macro to know it.
CLASS(BasicBeamController, BeamController, usesTelegraph, telegraphTime, telegraphAnimations, boneType,
      interpolateStretchedBones, penetration, reflections, PenetratesCover, angularKnockback, angularSpeedAvgWindow,
      angularKnockbackTiers, homingRadius, homingAngularVelocity, TimeToStatus, collisionSeparation, collisionType,
      collisionRadius, collisionLength, collisionWidth, TileType, beamAnimation, beamStartAnimation, beamEndAnimation,
      muzzleAnimation, chargeAnimation, rotateChargeAnimation, impactAnimation, overrideBeamQuadPixelWidth,
      FlipBeamSpriteLocal, endType, decayNear, decayFar, breakAimAngle, dissipateTime, dissipateAnimations,
      UsesDispersalParticles, DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency,
      DispersalParticleSystemPrefab, DispersalExtraImpactFactor, doesScreenDistortion, startDistortionRadius,
      endDistortionRadius, startDistortionPower, endDistortionPower, distortionPulseSpeed, minDistortionOffset,
      distortionOffsetIncrease, startAudioEvent, endAudioEvent);
// One record serves two settings, telegraphAnimations and dissipateAnimations, so a field added to
// it shows up in both.
RECORD(BasicBeamControllerTelegraphAnims, beamAnimation, beamStartAnimation, beamEndAnimation);
// The beam holds a list of these, ordered by rising minAngularSpeed.
RECORD(BasicBeamControllerAngularKnockbackTier, minAngularSpeed, damageMultiplier, knockbackMultiplier,
       ignoreHitRigidbodyTime, hitRigidbodyVFX, additionalAmmoCost);

Vector2 BasicBeamController::GetPointOnBeam(float t) const { return NotBuiltYet(); }
Vector2 BasicBeamController::GetBonePosition(const BeamBone& bone) const { return NotBuiltYet(); }
void BasicBeamController::BecomeBlackBullet() { NotBuiltYet(); }
void BasicBeamController::ReturnFromBlackBullet() { NotBuiltYet(); }
void BasicBeamController::LateUpdatePosition(Vector3 origin) { NotBuiltYet(); }
void BasicBeamController::CeaseAttack() { NotBuiltYet(); }
void BasicBeamController::DestroyBeam() { NotBuiltYet(); }
void BasicBeamController::AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime) { NotBuiltYet(); }
void BasicBeamController::WhenStarted() { NotBuiltYet(); }
void BasicBeamController::EachFrame() { NotBuiltYet(); }
void BasicBeamController::WhenDestroyed() { NotBuiltYet(); }
