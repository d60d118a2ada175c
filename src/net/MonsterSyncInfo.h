#pragma once
#include <string>

#include "engine/math/Vector.h"

// How an enemy of the host stands at one moment.
struct MonsterSyncInfo {
    uint64_t bindNetObjID = 0;
    Vector2 pos;
    uint64_t atkTargetClientID = 0;  // of the player it goes for
    float currentGunAngle = 0;
    Vector2 overrideAimPoint;
    Vector2 aimPoint;
    float facingDirection = 0;
    float warpClipDuration = 0;
    float currentHP = 0;
    int16_t allBoolValue = 0;  // MonsterFlag bits
};

enum MonsterFlag : int16_t {
    kMonsterActive = 1,
    kMonsterRenderersOn = 2,
    kMonsterLocksFacing = 4,
    kMonsterNeedsFly = 8,
    kMonsterNeedsMove = 16,
    kMonsterGone = 32,
    kMonsterCollides = 64,
    kMonsterIsBoss = 128,
    kMonsterIsDrawn = 256,
    kMonsterIsJammed = 512
};

// What the copy of an enemy plays: an action, by how it ends, or only a clip.
enum MonsterAnimation : uint8_t {
    kPlayUntilCancelled = 1,
    kPlayUntilFinished = 2,
    kPlayForDuration = 3,
    kPlayForDurationOrUntilFinished = 4,
    kPlayClip = 5,
    kPlayClipFromTime = 6
};

// An animation that the host's enemy has begun.
struct MonsterSyncAniInfo {
    uint64_t bindNetObjID = 0;
    uint8_t flag = 0;  // a MonsterAnimation
    std::string aniName;
    float duration = 0;
    bool suppressHitStates = false;
    std::string overrideHitState;
    float warpClipDuration = 0;
    bool skipChildAnimators = false;
    float clipTimeSeconds = 0;
};

// A step of an attack, which of the enemy's attacks it is, and for how long it stands.
struct MonsterStep {
    std::string className;
    std::string funName;
    std::string groupNickName;
    std::string additionalContrastParameter;
    float frameTime = 0;
    float decisionTime = 0;
};
