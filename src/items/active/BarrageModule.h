#pragma once
#include "engine/Core.h"

class ExplosionData;

// A strip of explosions, row after row.
struct BarrageModule {
    int BarrageColumns = 1;
    Ref<ExplosionData> barrageExplosionData;
    float barrageRadius = 1.5f;  // from row to row
    float delayBetweenStrikes = 0.25f;
    float BarrageWidth = 3;  // half of it
    float BarrageLength = 5;

    // The component runs it, and ends it when it goes.
    void DoBarrage(Vector2 startPoint, Vector2 direction, Component* coroutineTarget) const;
    // Row by row, scattered a little to the sides.
    std::vector<Vector2> AcquireBarrageTargets(Vector2 startPoint, Vector2 direction) const;

private:
    static FreeRoutine HandleBarrage(std::vector<Vector2> targets, Ref<ExplosionData> explosion, float delay);
};
