/*
 * Names the settings of a barrage, from its columns and explosion data to its width and length.
 */
#include "items/BarrageModule.h"

RECORD(BarrageModule, BarrageColumns, barrageVFX, barrageExplosionData, barrageRadius, delayBetweenStrikes,
       BarrageWidth, BarrageLength);

void BarrageModule::DoBarrage(Vector2 startPoint, Vector2 direction, Component* coroutineTarget) const {
    NotBuiltYet();
}
