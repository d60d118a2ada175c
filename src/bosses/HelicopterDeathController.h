#pragma once
#include "core/OrvikBehaviour.h"

// The helicopter goes down, and its pits lead to the next floor.
class HelicopterDeathController : public OrvikBehaviour {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;
};
