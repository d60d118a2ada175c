#include "core/Over.h"

Routine Over(float seconds, EachFrameOf action, FrameClock clock) {
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += clock();
        if (!action(std::min(1.0f, elapsed / seconds))) co_return;
        co_await NextFrame();
    }
}

Routine During(float seconds, EachFrameOf action, FrameClock clock) {
    for (float elapsed = 0; elapsed < seconds; elapsed += clock()) {
        if (!action(elapsed / seconds)) co_return;
        co_await NextFrame();
    }
}

Routine GameSeconds(float seconds) {
    return During(seconds, [] {});
}
