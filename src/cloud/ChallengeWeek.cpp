/*
 * Finds the week, counted in whole weeks from a Monday, that a time falls in, and picks its
 * default words by that number alone, so a week keeps its words.
 */
#include "cloud/ChallengeWeek.h"

#include <array>

#include "cloud/WordChallengeWordType.h"

ChallengeWeek ChallengeWeek::At(int64_t time) {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000, kWeek = 7 * kDay;
    // 1 January 1970 was a Thursday, so the first Monday came four days later.
    constexpr int64_t kFirstMonday = 4 * kDay;
    ChallengeWeek week;
    week.number = static_cast<int>((time - kFirstMonday) / kWeek);
    week.start = kFirstMonday + week.number * kWeek;
    week.lastDay = week.start + kWeek - kDay;
    return week;
}

std::vector<int> ChallengeWeek::Words() const {
    using namespace WordsOfWeeks;
    const auto pick = [this](const auto& words) { return static_cast<int>(words[number % words.size()]); };
    return {pick(kEarly), pick(kHelpful), pick(kLate), pick(kLast)};
}
