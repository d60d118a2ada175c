#pragma once
#include "engine/Core.h"

class RoomHandler;

// Slows the enemies of a room around a point for some seconds.
struct RadialSlowInterface {
    float EffectRadius = 100;
    float RadialSlowInTime = 0;
    float RadialSlowHoldTime = 1;
    float RadialSlowOutTime = 0.5f;
    float RadialSlowTimeModifier = 0.25f;
    std::string audioEvent;
    bool DoesSepia = false;
    bool DoesCirclePass = false;
    bool UpdatesForNewEnemies = true;

    void DoRadialSlow(Vector2 centerPoint, RoomHandler* targetRoom) const;
};
