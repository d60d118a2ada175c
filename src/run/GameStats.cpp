/*
 * Reads, changes and merges counts, maxima and flags. Reading a number without an entry gives 0
 * and adds no entry; the flag NONE is logged and never stored by SetFlag.
 */
#include "run/GameStats.h"

CLASS(GameStats, Object, stats, maxima, m_flags);

float GameStats::GetStatValue(TrackedStats stat) const {
    const float* value = stats.Find(stat);
    return value ? *value : 0;
}

float GameStats::GetMaximumValue(TrackedMaximums maximum) const {
    const float* value = maxima.Find(maximum);
    return value ? *value : 0;
}

// The first value is taken as it is, even below 0: after -2 the entry holds -2, after 5 it holds
// 5, and a later 3 leaves it at 5.
void GameStats::SetMax(TrackedMaximums maximum, float value) {
    const float* old = maxima.Find(maximum);
    maxima[maximum] = old ? std::max(*old, value) : value;
}

bool GameStats::GetFlag(CharacterSpecificTombrelFlags flag) const {
    if (flag != CharacterSpecificTombrelFlags::NONE) return m_flags.Contains(flag);
    Log::Error("Something is attempting to get a NONE character-specific save flag!");
    return false;
}

void GameStats::SetFlag(CharacterSpecificTombrelFlags flag, bool value) {
    if (flag == CharacterSpecificTombrelFlags::NONE)
        Log::Error("Something is attempting to set a NONE character-specific save flag!");
    else if (value)
        m_flags.Add(flag);
    else
        m_flags.Remove(flag);
}

// Counts add up, so merging the same object twice counts it double, while maxima and flags come
// out the same.
void GameStats::AddStats(const GameStats& other) {
    for (auto [stat, value] : other.stats) IncrementStat(stat, value);
    for (auto [maximum, value] : other.maxima) SetMax(maximum, value);
    for (CharacterSpecificTombrelFlags flag : other.m_flags) m_flags.Add(flag);
}

void GameStats::ClearAllState() {
    for (auto [stat, value] : stats) value = 0;
    for (auto [maximum, value] : maxima) value = 0;
}
