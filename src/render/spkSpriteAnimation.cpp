#include "render/spkSpriteAnimation.h"

#include "render/spkSpriteAnimationClip.h"

CLASS(spkSpriteAnimation, Asset, clips);

spkSpriteAnimationClip* spkSpriteAnimation::GetClipByName(const std::string& name) const { return NotBuiltYet(); }
spkSpriteAnimationClip* spkSpriteAnimation::GetClipById(int id) const { return NotBuiltYet(); }
int spkSpriteAnimation::GetClipIdByName(const std::string& name) const { return NotBuiltYet(); }
int spkSpriteAnimation::GetClipIdByName(const spkSpriteAnimationClip* clip) const { return NotBuiltYet(); }
spkSpriteAnimationClip* spkSpriteAnimation::FirstValidClip() const { return NotBuiltYet(); }
