#pragma once
#include "engine/math/Vector.h"

class Gun;

// From whoever holds a gun to where its shots begin: to the barrel, or, where a wall is in a player's barrel's way but
// not in his own, to the same distance before his body.
struct LineOfFire {
    Vector2 body;
    Vector2 muzzle;

    static LineOfFire Of(const Gun& gun);
};
