#pragma once
#include "core/IntVector2.h"

// By how many pixels the test for pits reaches beyond a character's body: behind a walking one, who so falls only when
// he is well past the edge, and ahead of a landing one.
struct PitHelpers {
    IntVector2 PreJump;
    IntVector2 Landing;
};
