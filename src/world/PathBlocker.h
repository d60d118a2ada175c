#pragma once
#include "core/OrvikBehaviour.h"

// Keeps paths, and perhaps goop, off the cells below its object.
class PathBlocker : public OrvikBehaviour {
public:
    bool BlocksGoopsToo = false;

    static void BlockRigidbody(SpeculativeRigidbody* rigidbody, bool blockGoopsToo);

    void WhenStarted() override;
};
