#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// A shadow of a player that does what he does.
class KageBunshinController : public OrvikBehaviour {
public:
    float Duration = -1;  // seconds; for good unless above 0
    Ref<PlayerController> Owner;
    // Goes where its owner goes, turned by the angle in degrees, and not the opposite way.
    bool UsesRotationInsteadOfInversion = false;
    float RotationAngle = 90;

    void InitializeOwner(PlayerController* p);
};
