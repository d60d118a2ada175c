#pragma once
#include "engine/Core.h"

class PlayerController;
class Projectile;

// What the rings and the fans that items fire have in common.
struct BurstShots {
    static bool IsBeam(const Projectile& original);
    static bool IsBlackHole(const Projectile& original);
    // What would be too much in waves.
    static bool IsFiredOnce(const Projectile& original);

    // A shot of the player's, to which the items have done nothing yet.
    static Projectile* Spawn(const Projectile* original, PlayerController* source, Vector2 position, float angle);
    static void RemoveGoop(Projectile* projectile);

    // Fires a beam for some seconds, in which it turns by so many degrees. The place is asked for in each frame.
    static FreeRoutine FireShortBeam(Ref<Projectile> original, Ref<PlayerController> source, float angle, float seconds,
                                     float sweepDegrees, std::function<Vector2()> place,
                                     std::function<void(Projectile*)> prepare);
};
