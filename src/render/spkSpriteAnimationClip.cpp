/*
 * Copies a clip's fields through its class description, cutting a Single clip to its first frame,
 * and resets clips, which then count as Empty but keep their fidget times.
 */
#include "render/spkSpriteAnimationClip.h"

CLASS(spkSpriteAnimationClip, Object, name, frames, fps, loopStart, wrapMode, minFidgetDuration, maxFidgetDuration);

void spkSpriteAnimationClip::CopyFrom(const spkSpriteAnimationClip& source) {
    GetClass().CopyFields(this, &source);
    if (wrapMode != WrapMode::Single || frames.size() < 2) return;
    frames.resize(1);
    Log::Error("Clip: '{0}' Fixed up frames for WrapMode.Single", name);
}

void spkSpriteAnimationClip::Clear() {
    name.clear();
    frames.clear();
    fps = 30;
    loopStart = 0;
    wrapMode = WrapMode::Loop;
}
