#pragma once
#include "engine/Core.h"

class spkSpriteCollectionData;

ENUM(spkSpriteAnimationFrameOutlineModifier, Unspecified = 0, TurnOn = 10, TurnOff = 20);

// One picture of a clip, and what happens when it is reached.
struct spkSpriteAnimationFrame {
    using OutlineModifier = spkSpriteAnimationFrameOutlineModifier;

    Ref<spkSpriteCollectionData> spriteCollection;
    int spriteId = 0;
    bool invulnerableFrame = false;
    bool groundedFrame = true;  // touches the ground: pits and what lies on the floor matter
    bool requiresOffscreenUpdate = false;

    bool triggerEvent = false;  // tells the animator's AnimationEventTriggered, and posts eventAudio
    std::string eventInfo;
    int eventInt = 0;
    float eventFloat = 0;
    std::string eventAudio;
    std::string eventVfx, eventStopVfx;  // of the enemy's animator
    bool eventLerpEmissive = false;
    float eventLerpEmissiveTime = 0.5f;
    float eventLerpEmissivePower = 30;
    bool forceMaterialUpdate = false;
    bool finishedSpawning = false;
    OutlineModifier eventOutline = OutlineModifier::Unspecified;
};
