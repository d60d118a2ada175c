/*
 * Turns the seconds since the start into whole sixtieths, rounded down.
 */
#include "playtest/PlaytestClock.h"

int PlaytestClock::Passed() {
    // So a product of 2.9999 still counts as 3.
    constexpr double kRounding = 0.01;
    return static_cast<int>(Time::SecondsSinceStart() * 60 + kRounding);
}
