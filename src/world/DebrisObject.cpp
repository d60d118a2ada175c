/*
 * Lists the fields of debris and of its placement options, and holds the bodies behind the class.
 */
#include "world/DebrisObject.h"

RECORD(DebrisPlacementOptions, canBeRotated, canBeFlippedHorizontally, canBeFlippedVertically);
// The list goes by name, so a field that is renamed has to be renamed here too.
CLASS(DebrisObject, EphemeralObject, audioEventName, IsCorpse, playAnimationOnTrigger, usesDirectionalFallAnimations,
      directionalAnimationData, breaksOnFall, breakOnFallChance, changesCollisionLayer, groundedCollisionLayer,
      followupBehavior, followupIdentifier, collisionStopsBullets, animatePitFall, pitFallSplash, inertialMass,
      motionMultiplier, canRotate, angularVelocity, angularVelocityVariance, bounceCount, additionalBounceEnglish,
      decayOnBounce, optionalBounceVFX, shadowSprite, killTranslationOnBounce, usesLifespan, lifespanMin, lifespanMax,
      shouldUseSRBMotion, removeSRBOnGrounded, PreventFallingInPits, placementOptions, DoesGoopOnRest, AssignedGoop,
      GoopRadius, groupManager, additionalHeightBoost, detachedParticleSystems, GravityOverride, PreventAbsorption,
      ForceUpdateIfDisabled, DontSetLayer);

void DebrisObject::ClearPerLevelData() { NotBuiltYet(); }
void DebrisObject::Trigger(Vector3 startingForce, float startingHeight, float angularVelocityModifier) {
    NotBuiltYet();
}
void DebrisObject::ApplyVelocity(Vector2 vel) { NotBuiltYet(); }
void DebrisObject::ApplyFrameVelocity(Vector2 vel) { NotBuiltYet(); }
void DebrisObject::ClearVelocity() { NotBuiltYet(); }
void DebrisObject::IncrementZHeight(float amount) { NotBuiltYet(); }
void DebrisObject::ConvertYToZHeight(float amount) { NotBuiltYet(); }
void DebrisObject::ForceReinitializePosition() { NotBuiltYet(); }
void DebrisObject::AssignFinalWorldDepth(float depth) { NotBuiltYet(); }
void DebrisObject::InitializeForCollisions() { NotBuiltYet(); }
void DebrisObject::ForceUpdatePitfall() { NotBuiltYet(); }
void DebrisObject::ForceDestroyAndMaybeRespawn() { NotBuiltYet(); }
void DebrisObject::ForceShow() { NotBuiltYet(); }
void DebrisObject::FadeToOverrideColor(Color targetColor, float duration, float startAlpha) { NotBuiltYet(); }
void DebrisObject::WhenCreated() { NotBuiltYet(); }
void DebrisObject::WhenStarted() { NotBuiltYet(); }
void DebrisObject::WhenDestroyed() { NotBuiltYet(); }
void DebrisObject::OnDespawned() { NotBuiltYet(); }
// Takes real time, while UpdateVelocity takes adjusted time; both are plain floats, so the
// compiler won't notice if they are mixed up.
void DebrisObject::InvariantUpdate(float realDeltaTime) { NotBuiltYet(); }
void DebrisObject::UpdateVelocity(float adjustedDeltaTime) { NotBuiltYet(); }
