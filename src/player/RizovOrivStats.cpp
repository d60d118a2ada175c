#include "player/RizovOrivStats.h"

RECORD(RizovOrivStats, hasPreDodgeDelay, preDodgeDelay, time, distance, additionalInvulnerabilityFrames,
       blinkDistanceMultiplier, rollTimeMultiplier, rollDistanceMultiplier, speed);

float RizovOrivStats::GetModifiedTime(const PlayerController* owner) const {
    NotBuiltYet();
    return time;
}

float RizovOrivStats::GetModifiedDistance(const PlayerController* owner) const {
    NotBuiltYet();
    return distance;
}
