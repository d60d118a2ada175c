#pragma once
#include "combat/shots/Projectile.h"

// Flies the way that its object faces, and swings from side to side of that line.
class SwingingProjectile : public Projectile {
public:
    // Else it flies straight on.
    virtual bool IsSwinging() const = 0;
};
