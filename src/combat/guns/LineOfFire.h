#pragma once
#include "engine/math/Vector.h"

class Gun;
class SpeculativeRigidbody;

// From whoever holds a gun to where its shots begin, and whither they fly: from the barrel, or, where a wall is in the
// way of a player's barrel but not in his own, from the same distance before his body, towards what he aims at. Enemies
// between him and his barrel are hit, too.
struct LineOfFire {
    Vector2 body;
    Vector2 muzzle;
    float angle;

    static LineOfFire Of(const Gun& gun);
    // The point; or, close below a wall, before which one sees the upper half of whoever stands there, his feet.
    static Vector2 OutOfWall(Vector2 point, const SpeculativeRigidbody& holder);

private:
    static LineOfFire PastWalls(const Gun& gun);
};
