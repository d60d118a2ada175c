#pragma once
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "state/ThingId.h"

// A thing that isn't as it was when its floor was made.
struct ThingState {
    ThingId id;
    std::string kind;           // its class: when the rooms have been changed since, no other thing gets this
    bool isUsedUp = false;      // or taken, or beaten
    bool isGone = false;        // with its memory
    std::vector<Value> memory;  // what its STATE line names; empty for what it was at first

    bool operator==(const ThingState&) const = default;
};

// All that has changed on a floor since it was made, by name. Saved runs hold it, and whoever comes back to a session
// is given it. `FloorThings` writes and reads it.
struct FloorState {
    std::vector<ThingState> things;

    const ThingState* Find(const ThingId& id, std::string_view kind) const;
};
