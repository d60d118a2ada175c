#include "actors/AIAnimator.h"

#include "actors/AIActor.h"

CLASS(AIAnimator, OrvikBehaviour, IdleAnimation, MoveAnimation, FlightAnimation, HitAnimation, TalkAnimation,
      OtherAnimations, IdleFidgetAnimations, OtherVFX, OtherScreenShake, ForceKillVfxOnPreDeath,
      SuppressAnimatorFallback, HitReactChance, MinTimeBetweenHitReacts, HitType, facingType, DirectionParent,
      faceSouthWhenStopped, faceTargetWhenStopped, AnimatedFacingDirection, directionalType, RotationQuantizeTo,
      RotationOffset, ChildAnimator, SpecifyAiActor, IsBodySprite);
RECORD(AIAnimatorNamedDirectionalAnimation, name, anim);
RECORD(AIAnimatorNamedVFXPool, name, anchorTransform, vfxPool);
RECORD(AIAnimatorNamedScreenShake, name, screenShake);

bool AIAnimator::PlayUntilCancelled(const std::string& name, bool suppressHitStates,
                                    const std::string& overrideHitState, float warpClipDuration,
                                    bool skipChildAnimators) {
    return NotBuiltYet();
}
bool AIAnimator::PlayUntilFinished(const std::string& name, bool suppressHitStates, const std::string& overrideHitState,
                                   float warpClipDuration, bool skipChildAnimators) {
    return NotBuiltYet();
}
bool AIAnimator::PlayForDuration(const std::string& name, float duration, bool suppressHitStates,
                                 const std::string& overrideHitState, float warpClipDuration, bool skipChildAnimators) {
    return NotBuiltYet();
}
bool AIAnimator::PlayForDurationOrUntilFinished(const std::string& name, float duration, bool suppressHitStates,
                                                const std::string& overrideHitState, float warpClipDuration,
                                                bool skipChildAnimators) {
    return NotBuiltYet();
}
bool AIAnimator::EndAnimation() { return NotBuiltYet(); }
bool AIAnimator::EndAnimationIf(const std::string& name) { return NotBuiltYet(); }
bool AIAnimator::IsPlaying(const std::string& animName) const { return NotBuiltYet(); }
float AIAnimator::CurrentClipLength() const { return NotBuiltYet(); }
float AIAnimator::CurrentClipProgress() const { return NotBuiltYet(); }
void AIAnimator::SetBaseAnim(const std::string& name, bool useFidgetTimer) { NotBuiltYet(); }
void AIAnimator::ClearBaseAnim() { NotBuiltYet(); }
void AIAnimator::PlayClip(const std::string& clipName, float warpClipDuration) { NotBuiltYet(); }
void AIAnimator::PlayClipForNet(const std::string& name, float clipTimeSeconds, float warpClipDuration) {
    NotBuiltYet();
}
bool AIAnimator::HasDefaultAnimation() const { return NotBuiltYet(); }
bool AIAnimator::HasDirectionalAnimation(const std::string& name) const { return NotBuiltYet(); }
DirectionalAnimation* AIAnimator::GetDirectionalAnimation(const std::string& name) const { return NotBuiltYet(); }
float AIAnimator::GetDirectionalAnimationLength(const std::string& name) const { return NotBuiltYet(); }
bool AIAnimator::GetWrapType(const std::string& animName, spkSpriteAnimationClipWrapMode& wrapMode) const {
    return NotBuiltYet();
}
void AIAnimator::PlayHitState(Vector2 damageVector) { NotBuiltYet(); }
float AIAnimator::CurrentArtAngle() const { return NotBuiltYet(); }
bool AIAnimator::SpriteFlipped() const { return NotBuiltYet(); }
void AIAnimator::SetFpsScale(float scale) { NotBuiltYet(); }
void AIAnimator::UpdateAnimation(float deltaTime) { NotBuiltYet(); }
void AIAnimator::UpdateTurboSettings() { NotBuiltYet(); }
void AIAnimator::CopyStateFrom(const AIAnimator* other) { NotBuiltYet(); }
void AIAnimator::WhenCreated() { NotBuiltYet(); }
void AIAnimator::WhenStarted() { NotBuiltYet(); }
void AIAnimator::EachFrame() { NotBuiltYet(); }
void AIAnimator::WhenDestroyed() {
    NotBuiltYet();
    OrvikBehaviour::WhenDestroyed();
}
