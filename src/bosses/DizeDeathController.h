#pragma once
#include "core/OrvikBehaviour.h"

// The last boss's first form dies, and the players fall to the second.
class DizeDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;
};
