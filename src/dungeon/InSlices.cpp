/*
 * Runs a routine's steps back to back until a slice of 0.03 seconds is used up, then waits as the
 * routine asked.
 */
#include "dungeon/InSlices.h"

#include "engine/scene/Time.h"

Routine InSlices(Routine work) {
    constexpr double kSliceSeconds = 0.03;
    double sliceStart = Time::SecondsSinceStart();
    while (work.Step()) {
        WaitFor wait = work.Waiting();
        // Other waits than NextStep are passed on at once, or they would be cut short.
        if (wait.kind == WaitFor::NextStep && Time::SecondsSinceStart() - sliceStart <= kSliceSeconds) continue;
        co_await wait;
        // Time spent waiting doesn't count.
        sliceStart = Time::SecondsSinceStart();
    }
}
