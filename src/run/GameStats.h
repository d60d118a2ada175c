#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/TrackedMaximums.h"
#include "run/TrackedStats.h"

// What one character, or one run, has added to the account. What was never counted is 0.
class GameStats : public Object {
public:
    Dictionary<TrackedStats, float> stats;
    Dictionary<TrackedMaximums, float> maxima;
    HashSet<CharacterSpecificTombrelFlags> m_flags;

    float GetStatValue(TrackedStats stat) const;
    void SetStat(TrackedStats stat, float value) { stats[stat] = value; }
    void IncrementStat(TrackedStats stat, float value) { stats[stat] += value; }
    float GetMaximumValue(TrackedMaximums maximum) const;
    // Keeps the larger value.
    void SetMax(TrackedMaximums maximum, float value);
    bool GetFlag(CharacterSpecificTombrelFlags flag) const;
    void SetFlag(CharacterSpecificTombrelFlags flag, bool value);
    void AddStats(const GameStats& other);
    // Flags stay.
    void ClearAllState();
};
