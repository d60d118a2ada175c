/*
 * Plans a strip of explosion points in front of a start point and sets them off one by one.
 * DoBarrage works out the whole list first and passes it by value, so the running routine no
 * longer needs the module.
 */
#include "items/active/BarrageModule.h"

#include "combat/shots/ExplosionData.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "world/explosions/Exploder.h"

RECORD(BarrageModule, BarrageColumns, barrageExplosionData, barrageRadius, delayBetweenStrikes, BarrageWidth,
       BarrageLength);

void BarrageModule::DoBarrage(Vector2 startPoint, Vector2 direction, Component* coroutineTarget) const {
    // Shared among the columns, so a row takes delayBetweenStrikes: 0.25 with 5 columns waits 0.05
    // after each explosion.
    float delay = delayBetweenStrikes / static_cast<float>(BarrageColumns);
    coroutineTarget->StartRoutine(
        HandleBarrage(AcquireBarrageTargets(startPoint, direction), barrageExplosionData, delay));
}

std::vector<Vector2> BarrageModule::AcquireBarrageTargets(Vector2 startPoint, Vector2 direction) const {
    std::vector<Vector2> targets;
    float angle = ToAngle(direction);
    auto columns = static_cast<float>(BarrageColumns);
    float jitter = BarrageWidth / (columns * 4);
    // The step must be above 0, or the loop never ends. Radius 1.5 and length 5 give -0.75, 0.75,
    // 2.25 and 3.75; the first is raised to 0 below.
    for (float distance = -barrageRadius / 2; distance < BarrageLength; distance += barrageRadius)
        for (int column = 1; column <= BarrageColumns; ++column) {
            // Dividing by columns + 1 keeps the unscattered places off the edges: for width 3, one
            // column lands at 0, two at -1 and 1.
            float side = std::lerp(-BarrageWidth, BarrageWidth, static_cast<float>(column) / (columns + 1));
            Vector2 place(std::max(distance, 0.0f), side + Random::Range(-jitter, jitter));
            targets.push_back(startPoint + Rotate(place, angle));
        }
    return targets;
}

FreeRoutine BarrageModule::HandleBarrage(std::vector<Vector2> targets, Ref<ExplosionData> explosion, float delay) {
    for (Vector2 target : targets) {
        Exploder::Explode(target, explosion, {});
        co_await Seconds(delay);
    }
}
