#include "player/RizovOrivStats.h"

RECORD(RizovOrivStats, hasPreDodgeDelay, preDodgeDelay, time, distance, additionalInvulnerabilityFrames,
       blinkDistanceMultiplier, rollTimeMultiplier, rollDistanceMultiplier, speed);

void RizovOrivStats::Engage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames) {
    rollTimeMultiplier *= timeMultiplier;
    rollDistanceMultiplier *= distanceMultiplier;
    additionalInvulnerabilityFrames += invulnerabilityFrames;
}

void RizovOrivStats::Disengage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames) {
    rollTimeMultiplier /= timeMultiplier;
    rollDistanceMultiplier /= distanceMultiplier;
    additionalInvulnerabilityFrames = std::max(0, additionalInvulnerabilityFrames - invulnerabilityFrames);
}

float RizovOrivStats::GetModifiedTime(const PlayerController* owner) const {
    NotBuiltYet();
    return time;
}

float RizovOrivStats::GetModifiedDistance(const PlayerController* owner) const {
    NotBuiltYet();
    return distance;
}
