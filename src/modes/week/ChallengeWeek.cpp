/*
 * Turns a time in Unix milliseconds into a week number, then picks that week's words and look by
 * remainder.
 */
#include "modes/week/ChallengeWeek.h"

#include <array>

#include "modes/week/RewardIdType.h"
#include "modes/week/WordChallengeWordType.h"

ChallengeWeek ChallengeWeek::At(int64_t time) {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000, kWeek = 7 * kDay;
    // Unix time begins on a Thursday, so the first Monday is four days later.
    constexpr int64_t kFirstMonday = 4 * kDay;
    ChallengeWeek week;
    week.number = static_cast<int>((time - kFirstMonday) / kWeek);
    week.start = kFirstMonday + week.number * kWeek;
    // When the seventh day begins, not when the week ends.
    week.lastDay = week.start + kWeek - kDay;
    return week;
}

std::vector<int> ChallengeWeek::Words() const {
    using namespace WordsOfWeeks;
    const auto pick = [this](const auto& words) { return static_cast<int>(words[number % words.size()]); };
    return {pick(kEarly), pick(kHelpful), pick(kLate), pick(kLast)};
}

RewardIdType ChallengeWeek::Look() const {
    using enum RewardIdType;
    static constexpr std::array kLooks = {士兵皮肤2,   飞行员皮肤2, 囚犯皮肤2, Guide皮肤2,
                                          机器人皮肤2, 子弹皮肤2,   枪手皮肤2};
    // With seven looks, weeks 3 and 10 share one.
    return kLooks[number % kLooks.size()];
}
