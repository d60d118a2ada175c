#pragma once
#include "core/OrvikBehaviour.h"

// Puts its sprite at the right depth once.
class SimpleSpriteUpdater : public OrvikBehaviour {
public:
    void WhenStarted() override;
};
