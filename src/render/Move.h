#pragma once
#include "engine/Core.h"

// Lets the arrow keys, or W, A, S and D, move its object: sideways, and forwards and back.
class Move : public Component {
public:
    void EachFrame() override;
};
