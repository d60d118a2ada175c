#pragma once
#include "engine/math/Vector.h"

// Something that a player's aim is drawn to.
struct IAutoAimTarget {
    virtual ~IAutoAimTarget() = default;
    virtual bool IsValid() const = 0;
    virtual Vector2 AimCenter() const = 0;
    virtual Vector2 Velocity() const = 0;
    // For the stronger mode of aim assist.
    virtual bool IgnoreForSuperDuperAutoAim() const = 0;
    virtual float MinDistForSuperDuperAutoAim() const = 0;
};
