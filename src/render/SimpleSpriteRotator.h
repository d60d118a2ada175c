#pragma once
#include "engine/Core.h"

// Turns its object, or the parent.
class SimpleSpriteRotator : public Component {
public:
    float angularVelocity = 0;  // in degrees a second
    float acceleration = 0;
    bool UseWorldCenter = true;  // about the sprite's centre
    bool ForceUpdateZDepth = false;
    bool RotateParent = false;
    bool RotateDuringBossIntros = false;
    bool RandomStartingAngle = false;

    void DoRotation(float degrees);
};
