#pragma once
#include "render/spkSpriteAnimationFrame.h"

// What follows the last frame: the first one, the one at loopStart, the way back (PingPong), or nothing. RandomFrame
// shows one frame, RandomLoop begins anywhere, Single has one frame only, and LoopFidget waits between the rounds.
ENUM(spkSpriteAnimationClipWrapMode, Loop = 0, LoopSection = 1, Once = 2, PingPong = 3, RandomFrame = 4, RandomLoop = 5,
     Single = 6, LoopFidget = 7);

class spkSpriteAnimationClip : public Object {
public:
    using WrapMode = spkSpriteAnimationClipWrapMode;

    std::string name = "Default";
    std::vector<spkSpriteAnimationFrame> frames;
    float fps = 30;
    int loopStart = 0;
    WrapMode wrapMode = WrapMode::Loop;
    float minFidgetDuration = 1, maxFidgetDuration = 2;

    bool Empty() const { return name.empty() || frames.empty(); }
    // In seconds, at the clip's own speed.
    float BaseClipLength() const { return frames.size() / fps; }
    const spkSpriteAnimationFrame& GetFrame(int frame) const { return frames[frame]; }

    void CopyFrom(const spkSpriteAnimationClip& source);
    void Clear();
};
