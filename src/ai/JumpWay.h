#pragma once
#include "engine/Core.h"

class AIActor;

// The way of a creature that jumps, rolls or dashes.
struct JumpWay {
    Vector2 origin;
    Vector2 direction;
    float distance = 0;
    float reach = 3;           // so near there must be nothing
    bool staysInRoom = false;  // doesn't lead through doors

    // Nothing stands there, and nowhere is a pit.
    bool IsFree(const AIActor& actor) const;
};
