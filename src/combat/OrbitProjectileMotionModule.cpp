/*
 * Registers the orbit module on top of ProjectileAndBeamMotionModule and gives it entry points for
 * projectiles and for beams. The projectile side is handed its transform, sprite and rigidbody
 * with each call, and gets the elapsed time and the current direction by reference, so that part
 * of the flight state stays with the caller. The beam side works on one bone at a time.
 */
#include "combat/OrbitProjectileMotionModule.h"

// The beam orbit radius and the static count of active beams are run-time state and aren't in this
// list.
CLASS(OrbitProjectileMotionModule, ProjectileAndBeamMotionModule, MinRadius, MaxRadius, CustomSpawnVFXElapsed,
      HasSpawnVFX, SpawnVFX, ForceInvert, OrbitGroup, lifespan, usesAlternateOrbitTarget, alternateOrbitTarget,
      StackHelix);

int OrbitProjectileMotionModule::GetOrbitersInGroup(int group) { return NotBuiltYet(); }
void OrbitProjectileMotionModule::RegisterAsBeam(BeamController* beam) { NotBuiltYet(); }
void OrbitProjectileMotionModule::BeamDestroyed() { NotBuiltYet(); }
void OrbitProjectileMotionModule::UpdateDataOnBounce(float angleDiff) { NotBuiltYet(); }
void OrbitProjectileMotionModule::Move(Projectile* source, Transform* projectileTransform,
                                       spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                       float& timeElapsed, Vector2& currentDirection, bool inverted,
                                       bool shouldRotate) {
    NotBuiltYet();
}
void OrbitProjectileMotionModule::AdjustRightVector(float angleDiff) { NotBuiltYet(); }
void OrbitProjectileMotionModule::SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                                                  spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                                  float& timeElapsed, Vector2& currentDirection, bool shouldRotate,
                                                  Vector2 dirVec, bool resetDistance, bool updateRotation) {
    NotBuiltYet();
}
// The bone is const here, so the offset can reach the caller only as the return value.
Vector2 OrbitProjectileMotionModule::GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam,
                                                   bool inverted) {
    return NotBuiltYet();
}
