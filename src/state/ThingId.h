#pragma once
#include "engine/core/Class.h"

// Names a thing that stands on a floor since it was made: the same on both peers, and whenever this floor is made
// again.
struct ThingId {
    int room = -1;
    int number = -1;  // which of the things that were placed there
    int part = 0;     // which of those of its class in that thing

    bool operator==(const ThingId&) const = default;
};
