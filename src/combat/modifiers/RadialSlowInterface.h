#pragma once
#include "engine/Core.h"

class AIActor;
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
    // One of them, who may be late by so many seconds.
    void Slow(AIActor* enemy, Vector2 centerPoint, float startTime = 0) const;

private:
    friend class NewEnemySlower;

    float TotalTime() const { return RadialSlowInTime + RadialSlowHoldTime + RadialSlowOutTime; }
    // How much of it there is after so many seconds, 0 to 1.
    float StrengthAt(float elapsed) const;

    static FreeRoutine ProcessSlow(RadialSlowInterface slow, Vector2 centerPoint, Ref<AIActor> target, float startTime);
    static FreeRoutine ProcessEnsepia(RadialSlowInterface slow);
    static FreeRoutine ProcessCirclePass(RadialSlowInterface slow, Vector2 centerPoint);
    static FreeRoutine HandleNewEnemies(RadialSlowInterface slow, Vector2 centerPoint, Ref<RoomHandler> targetRoom);
};
