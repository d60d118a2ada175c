#pragma once
#include <cstdint>
#include <vector>

// A week of the weekly challenge, from Monday on. All times are milliseconds of Unix time.
struct ChallengeWeek {
    static ChallengeWeek At(int64_t time);

    int number = 0;  // counted from 1970
    int64_t start = 0;
    int64_t lastDay = 0;  // the beginning of its Sunday

    // What its four words are when nobody has chosen others, in the order in which the levels open them.
    std::vector<int> Words() const;
};
