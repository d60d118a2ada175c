/*
 * Coroutines that call an action once a frame until a clock's readings add up to the given
 * seconds. The shorter overloads choose the clock, and the plain waits are During with an empty
 * action.
 */
#include "core/Over.h"

float InvariantTime() { return OrvikTime::INVARIANT_DELTA_TIME; }

Routine Over(float seconds, FrameClock clock, EachFrameOf action) {
    // With 1 second and frames of 0.4, the parts are 0.4, 0.8 and 1, but elapsed ends at 1.2,
    // unclamped. Zero seconds call nothing.
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += clock();
        if (!action(std::min(1.0f, elapsed / seconds), elapsed)) co_return;
        co_await NextFrame();
    }
}

Routine During(float seconds, FrameClock clock, EachFrameOf action) {
    for (float elapsed = 0; elapsed < seconds; elapsed += clock()) {
        if (!action(elapsed / seconds, elapsed)) co_return;
        co_await NextFrame();
    }
}

Routine Over(float seconds, EachFrameOf action) { return Over(seconds, &OrvikTime::DeltaTime, std::move(action)); }
Routine During(float seconds, EachFrameOf action) { return During(seconds, &OrvikTime::DeltaTime, std::move(action)); }
Routine GameSeconds(float seconds) {
    return During(seconds, [] {});
}
Routine InvariantSeconds(float seconds) {
    return During(seconds, InvariantTime, [] {});
}
