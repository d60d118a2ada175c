#pragma once
#include <span>

#include "engine/math/Random.h"

class PlaytestPad;

// What may happen anywhere, whatever is open.
struct PlaytestMoment {
    const char* name;
    void (*happen)(PlaytestPad& pad);

    static std::span<const PlaytestMoment> Anywhere();
};
