/*
 * Lists the settings of a helix motion for the CLASS macro and holds its methods. It is a module
 * beside the projectile and not a kind of projectile, unlike HelixProjectile: the transform,
 * sprite and body to be moved are handed in with each call. Projectiles and beams have separate
 * entries, Move for the one and GetBoneOffset, asked for a single bone, for the other.
 */
#include "combat/HelixProjectileMotionModule.h"

CLASS(HelixProjectileMotionModule, ProjectileAndBeamMotionModule, helixWavelength, helixAmplitude,
      helixBeamOffsetPerSecond, ForceInvert);

void HelixProjectileMotionModule::UpdateDataOnBounce(float angleDiff) { NotBuiltYet(); }
// timeElapsed and currentDirection come by reference, so they belong to the caller, and a change
// made to them here reaches it.
void HelixProjectileMotionModule::Move(Projectile* source, Transform* projectileTransform,
                                       spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                       float& timeElapsed, Vector2& currentDirection, bool inverted,
                                       bool shouldRotate) {
    NotBuiltYet();
}
void HelixProjectileMotionModule::AdjustRightVector(float angleDiff) { NotBuiltYet(); }
void HelixProjectileMotionModule::SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                                                  spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                                  float& timeElapsed, Vector2& currentDirection, bool shouldRotate,
                                                  Vector2 dirVec, bool resetDistance, bool updateRotation) {
    NotBuiltYet();
}
Vector2 HelixProjectileMotionModule::GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam,
                                                   bool inverted) {
    return NotBuiltYet();
}
