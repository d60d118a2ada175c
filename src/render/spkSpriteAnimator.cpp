#include "render/spkSpriteAnimator.h"

#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteCollectionData.h"

CLASS(spkSpriteAnimator, OrvikBehaviour, library, defaultClipId, playAutomatically, AnimateDuringBossIntros,
      AlwaysIgnoreTimeScale, ForceSetEveryFrame, alwaysUpdateOffscreen, maximumDeltaOneFrame, IsFrameBlendedAnimation,
      MuteAudio);

spkSpriteAnimator* spkSpriteAnimator::AddComponent(GameObject* gameObject, spkSpriteAnimation* library, int clipId) {
    return NotBuiltYet();
}
void spkSpriteAnimator::Play() { NotBuiltYet(); }
void spkSpriteAnimator::Play(const std::string& name) { NotBuiltYet(); }
void spkSpriteAnimator::Play(spkSpriteAnimationClip* clip, float clipStartTime, float overrideFps, bool skipEvents) {
    NotBuiltYet();
}
void spkSpriteAnimator::PlayFrom(float clipStartTime) { NotBuiltYet(); }
void spkSpriteAnimator::PlayFrom(const std::string& name, float clipStartTime) { NotBuiltYet(); }
void spkSpriteAnimator::PlayFromFrame(int frame) { NotBuiltYet(); }
void spkSpriteAnimator::PlayFromFrame(const std::string& name, int frame) { NotBuiltYet(); }
void spkSpriteAnimator::PlayFromFrame(spkSpriteAnimationClip* clip, int frame) { NotBuiltYet(); }
void spkSpriteAnimator::PlayAndForceTime(const std::string& clipName, float forceTime) { NotBuiltYet(); }
void spkSpriteAnimator::PlayAndForceTime(spkSpriteAnimationClip* clip, float forceTime) { NotBuiltYet(); }
void spkSpriteAnimator::PlayForDuration(const std::string& name, float duration) { NotBuiltYet(); }
void spkSpriteAnimator::PlayForDuration(const std::string& name, float duration, const std::string& revertAnimName,
                                        bool returnToLoopSection) {
    NotBuiltYet();
}
void spkSpriteAnimator::PlayForDurationForceLoop(spkSpriteAnimationClip* clip, float duration) { NotBuiltYet(); }
void spkSpriteAnimator::QueueAnimation(const std::string& animationName) { NotBuiltYet(); }
void spkSpriteAnimator::PlayAndDestroyObject(const std::string& clipName, std::function<void()> onDestroy) {
    NotBuiltYet();
}
void spkSpriteAnimator::PlayAndDisableObject(const std::string& clipName, GameObject* overrideTargetObject) {
    NotBuiltYet();
}
void spkSpriteAnimator::PlayAndDisableRenderer(const std::string& clipName) { NotBuiltYet(); }
void spkSpriteAnimator::Stop() { NotBuiltYet(); }
void spkSpriteAnimator::StopAndResetFrame() { NotBuiltYet(); }
void spkSpriteAnimator::StopAndResetFrameToDefault() { NotBuiltYet(); }
void spkSpriteAnimator::ForceClearCurrentClip() { NotBuiltYet(); }
void spkSpriteAnimator::Pause() { NotBuiltYet(); }
void spkSpriteAnimator::Resume() { NotBuiltYet(); }
bool spkSpriteAnimator::Paused() const { return NotBuiltYet(); }
bool spkSpriteAnimator::g_Paused() { return NotBuiltYet(); }
void spkSpriteAnimator::SetG_Paused(bool isPaused) { NotBuiltYet(); }
bool spkSpriteAnimator::Playing() const { return NotBuiltYet(); }
bool spkSpriteAnimator::IsPlaying(const std::string& name) const { return NotBuiltYet(); }
bool spkSpriteAnimator::IsPlaying(const spkSpriteAnimationClip* clip) const { return NotBuiltYet(); }
int spkSpriteAnimator::CurrentFrame() const { return NotBuiltYet(); }
void spkSpriteAnimator::SetFrame(int currFrame, bool triggerEvent) { NotBuiltYet(); }
float spkSpriteAnimator::ClipTimeSeconds() const { return NotBuiltYet(); }
void spkSpriteAnimator::SetClipFps(float fps) { NotBuiltYet(); }
spkSpriteAnimationClip* spkSpriteAnimator::DefaultClip() const { return NotBuiltYet(); }
spkSpriteAnimationClip* spkSpriteAnimator::GetClipById(int id) const { return NotBuiltYet(); }
spkSpriteAnimationClip* spkSpriteAnimator::GetClipByName(const std::string& name) const { return NotBuiltYet(); }
int spkSpriteAnimator::GetClipIdByName(const std::string& name) const { return NotBuiltYet(); }
bool spkSpriteAnimator::QueryGroundedFrame() const { return NotBuiltYet(); }
bool spkSpriteAnimator::QueryInvulnerabilityFrame() const { return NotBuiltYet(); }
bool spkSpriteAnimator::QueryPreviousInvulnerabilityFrame(int framesBack) const { return NotBuiltYet(); }
spkBaseSprite* spkSpriteAnimator::Sprite() const { return NotBuiltYet(); }
void spkSpriteAnimator::SetSprite(spkSpriteCollectionData* spriteCollection, int spriteId) { NotBuiltYet(); }
GameObject* spkSpriteAnimator::AudioBaseObject() const { return NotBuiltYet(); }
void spkSpriteAnimator::SetAudioBaseObject(GameObject* object) { NotBuiltYet(); }
void spkSpriteAnimator::UpdateAnimation(float deltaTime) { NotBuiltYet(); }
void spkSpriteAnimator::ForceInvisibleSpriteUpdate() { NotBuiltYet(); }
