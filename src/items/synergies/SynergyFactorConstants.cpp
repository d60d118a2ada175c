/*
 * Works out the factor by which items that complete a synergy are favoured, from the synergies met
 * in this run and, before the first one, from how far the player has got in earlier play.
 */
#include "items/synergies/SynergyFactorConstants.h"

#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

// Less for those who have come far without.
static float ScaleForFirstSynergy() {
    // The order matters, since the first stat that reaches 3 decides: three visits each to the
    // forge and the mines give 0.8, not 1.5.
    static constexpr std::pair<TrackedStats, float> kScales[] = {{TrackedStats::TIMES_REACHED_FORGE, 0.8f},
                                                                 {TrackedStats::TIMES_REACHED_CATACOMBS, 1.0f},
                                                                 {TrackedStats::TIMES_REACHED_MINES, 1.5f},
                                                                 {TrackedStats::TIMES_REACHED_TOMBREL, 3.0f}};
    for (auto [stat, scale] : kScales)
        if (GameStatsManager::Instance()->GetPlayerStatValue(stat) >= 3) return scale;
    return 5;
}

float SynergyFactorConstants::GetSynergyFactor() {
    int synergiesMet = GameStatsManager::Instance()->GetNumberOfSynergiesEncounteredThisRun();
    // None met gives about 1 + 5 = 6 at the largest scale; one met gives about 1 + 0.202 * 0.6 =
    // 1.12.
    float decay = Mathf::Exp(-1.626339f * static_cast<float>(synergiesMet));
    return (decay * 0.9935921f + 0.006260342f) * (synergiesMet > 0 ? 0.6f : ScaleForFirstSynergy()) + 1;
}
