#pragma once
#include "engine/math/Vector.h"

class Gun;

// From whoever holds a gun to where its shots begin, and whither they fly: from the barrel, or, where a wall is in the
// way of a player's barrel but not in his own, from the same distance before his body, towards what he aims at.
struct LineOfFire {
    Vector2 body;
    Vector2 muzzle;
    float angle;

    static LineOfFire Of(const Gun& gun);
};
