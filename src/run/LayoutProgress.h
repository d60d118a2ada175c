#pragma once
#include "engine/core/Dictionary.h"

enum class TombrelFlags : int;

// What players have achieved decides which rooms a floor has, and who sits in a cell there. Whoever goes on with a run
// shall find its floor as it was, though he has achieved more there since.
struct LayoutProgress {
    HashSet<TombrelFlags> newFlags;  // set since the floor was laid out

    // As they were then; -1 for as they are.
    int masteryTokens = -1;
    int runsWithoutPrisoner = -1;

    // In a cell on one of the floors before, and with this one. A run has one at most.
    bool hadPrisoner = false;
    bool hasPrisoner = false;

    static LayoutProgress OfThisFloor();
    static LayoutProgress OfNextFloor();
    // The next floor that is laid out is that of this run.
    static void GoOnWith(const LayoutProgress& saved);
};

// Stands while a floor is laid out.
class LayoutMoment {
public:
    LayoutMoment();
    ~LayoutMoment();
    LayoutMoment(const LayoutMoment&) = delete;

private:
    std::optional<LayoutProgress> m_saved;
    int m_masteryTokens = 0, m_runsWithoutPrisoner = 0;
};
