#pragma once
#include "engine/Core.h"

class spkSpriteCollectionData;

ENUM(spkSpriteAnimationFrameOutlineModifier, Unspecified = 0, TurnOn = 10, TurnOff = 20);

// What happens when a frame is reached.
struct spkSpriteAnimationFrameTrigger {
    using OutlineModifier = spkSpriteAnimationFrameOutlineModifier;

    bool triggerEvent = false;  // tells the animator's AnimationEventTriggered, and posts eventAudio
    std::string eventInfo;
    std::string eventAudio;
    std::string eventVfx, eventStopVfx;  // of the enemy's animator
    bool eventLerpEmissive = false;
    float eventLerpEmissiveTime = 0.5f;
    float eventLerpEmissivePower = 30;
    // These count only where a clip begins.
    bool forceMaterialUpdate = false;
    OutlineModifier eventOutline = OutlineModifier::Unspecified;

    bool finishedSpawning = false;
};

// One picture of a clip.
struct spkSpriteAnimationFrame : spkSpriteAnimationFrameTrigger {
    Ref<spkSpriteCollectionData> spriteCollection;
    int spriteId = 0;
    bool invulnerableFrame = false;
    bool groundedFrame = true;  // touches the ground: pits and what lies on the floor matter
    bool requiresOffscreenUpdate = false;

    void CopyTriggerFrom(const spkSpriteAnimationFrame& source) { Trigger() = source; }
    void ClearTrigger() { Trigger() = {}; }

private:
    spkSpriteAnimationFrameTrigger& Trigger() { return *this; }
};
