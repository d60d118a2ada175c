#pragma once
#include "engine/core/Value.h"

class PlayerController;

// What a hero remembers of his run beside what he carries. It is saved by the names of its fields, which stand in the
// REMEMBERED line of PlayerController.cpp: whatever isn't there begins anew when the run goes on.
struct PlayerMemory {
    static Value Of(const PlayerController& player);
    // What an older run lacks stays as it is.
    static void GiveBack(PlayerController& player, const Value& saved);
};
