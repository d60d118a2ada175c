#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

class PlayerController;

// The shape of a character's dodge roll.
struct RizovOrivStats {
    // The share of a faster walk that makes the roll longer.
    static constexpr float c_moveSpeedToRollDistanceConversion = 0.5f;

    bool hasPreDodgeDelay = false;
    float preDodgeDelay = 0;
    float time = 0;
    float distance = 0;
    int additionalInvulnerabilityFrames = 0;  // after the invulnerable frames of the animation
    float blinkDistanceMultiplier = 1;
    float rollTimeMultiplier = 1;
    float rollDistanceMultiplier = 1;
    AnimationCurve speed;  // the part of the distance covered after a part of the time

    // What an item changes while it is held.
    void Engage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames);
    void Disengage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames);

    // With the owner's stats and items.
    float GetModifiedTime(const PlayerController* owner) const;
    float GetModifiedDistance(const PlayerController* owner) const;
};
