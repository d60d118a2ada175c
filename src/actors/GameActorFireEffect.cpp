#include "actors/GameActorFireEffect.h"

#include "actors/RuntimeGameActorEffectData.h"

CLASS(GameActorFireEffect, GameActorHealthEffect, FlameVfx, flameNumPerSquareUnit, flameBuffer, flameFpsVariation,
      flameMoveChance, IsGreenFire);

void GameActorFireEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                          float partialAmount) {
    NotBuiltYet();
}
void GameActorFireEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void GameActorFireEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
Ref<RuntimeGameActorEffectData> GameActorFireEffect::ApplyFlamesToTarget(GameActor* actor,
                                                                         GameActorFireEffect* sourceEffect) {
    return NotBuiltYet();
}
void GameActorFireEffect::DestroyFlames(RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
