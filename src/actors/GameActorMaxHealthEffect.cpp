#include "actors/GameActorMaxHealthEffect.h"

CLASS(GameActorMaxHealthEffect, GameActorEffect, HealthMultiplier, KeepHealthPercentage);

void GameActorMaxHealthEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                               float partialAmount) {
    NotBuiltYet();
}
void GameActorMaxHealthEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    NotBuiltYet();
}
