#pragma once
#include "engine/Core.h"

// How a projectile gets along with bullet scripts.
struct BulletScriptSettings {
    bool overrideMotion = false;  // it moves itself; no script drives it
    bool preventPooling = false;
    bool surviveRigidbodyCollisions = false;
    bool surviveTileCollisions = false;

    void SetAll(const BulletScriptSettings& other) { *this = other; }
};
