#pragma once
#include "engine/Core.h"

// Hurts marked enemies that come near the player, whose kills then heal.
class Bloodthirst : public Component {
public:
    void WhenCreated() override;
};
