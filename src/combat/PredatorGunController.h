#pragma once
#include "engine/Core.h"

// Lets the gun see hidden enemies, and its shots follow the one that is aimed at.
class PredatorGunController : public Component {
public:
    float HomingRadius = 5;
    float HomingAngularVelocity = 360;  // degrees a second
    Ref<GameObject> LockOnVFX;
};
