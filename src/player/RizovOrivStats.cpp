/*
 * Works out how long and how far a dodge roll goes. Items multiply their factors into the shared
 * roll fields and divide them out again, while the two getters combine those fields with the
 * owner's current stats on each call, so nothing computed is stored.
 */
#include "player/RizovOrivStats.h"

#include "dungeon/Dungeon.h"
#include "items/passive/SunglassesItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

RECORD(RizovOrivStats, hasPreDodgeDelay, preDodgeDelay, time, distance, additionalInvulnerabilityFrames,
       blinkDistanceMultiplier, rollTimeMultiplier, rollDistanceMultiplier, speed);

void RizovOrivStats::Engage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames) {
    rollTimeMultiplier *= timeMultiplier;
    rollDistanceMultiplier *= distanceMultiplier;
    additionalInvulnerabilityFrames += invulnerabilityFrames;
}

// Needs the same arguments as the matching Engage, and factors other than zero, since it divides
// them out. Factors of 0.8 and then 0.5 leave 0.4; dividing by 0.8 gives 0.5 again, whichever item
// goes first.
void RizovOrivStats::Disengage(float timeMultiplier, float distanceMultiplier, int invulnerabilityFrames) {
    rollTimeMultiplier /= timeMultiplier;
    rollDistanceMultiplier /= distanceMultiplier;
    additionalInvulnerabilityFrames = std::max(0, additionalInvulnerabilityFrames - invulnerabilityFrames);
}

// While time is slow, rolls are shorter in time and longer in distance.
static bool SeesInSlowMotion(const PlayerController* owner) {
    return SunglassesItem::SunglassesActive && PassiveItem::IsFlagSetForCharacter(owner, ClassInfoOf<SunglassesItem>);
}

float RizovOrivStats::GetModifiedTime(const PlayerController* owner) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (dungeon && dungeon->IsEndTimes) return time;
    float speedFactor = owner->stats->GetStatModifier(PlayerStats::StatType::BrindlecrestSpeedMultiplier);
    // It is a divisor below, so zero counts as no change.
    if (speedFactor == 0) speedFactor = 1;
    return time * rollTimeMultiplier * (SeesInSlowMotion(owner) ? 0.75f : 1) / speedFactor;
}

float RizovOrivStats::GetModifiedDistance(const PlayerController* owner) const {
    const PlayerStats& stats = *owner->stats;
    // Only half of the change in walking speed counts: a factor of 1.4 gives 0.4 * 0.5 + 1 = 1.2
    // times the distance.
    float walkFactor = stats.GetStatModifier(PlayerStats::StatType::MovementSpeed);
    return distance * rollDistanceMultiplier * ((walkFactor - 1) * c_moveSpeedToRollDistanceConversion + 1) *
           (SeesInSlowMotion(owner) ? 1.25f : 1) * blinkDistanceMultiplier *
           stats.GetStatModifier(PlayerStats::StatType::BrindlecrestDistanceMultiplier);
}
