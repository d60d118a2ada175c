#pragma once
#include "engine/core/Value.h"

class PlayerController;

// What a hero remembers of his run beside what he carries. It is saved by the names of its fields, which stand in the
// REMEMBERED line of PlayerController.cpp: whatever isn't there begins anew when the run goes on.
struct PlayerMemory {
    static Value Of(const PlayerController& player);
    // What an older run lacks stays as it is.
    static void GiveBack(PlayerController& player, const Value& saved);
    // What happens to him only once in his run asks here, by a name of its own, and is told yes that once.
    static bool IsFirstTime(PlayerController& player, const std::string& what);
};
