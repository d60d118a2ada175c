#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/TrackedStats.h"

// The largest values that the account has seen. Save files name them.
ENUM(TrackedMaximums, MOST_KEYS_HELD = 0, MOST_BLANKS_HELD = 1, MOST_ENEMIES_KILLED = 2, HIGHEST_CURSE_LEVEL = 3);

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
