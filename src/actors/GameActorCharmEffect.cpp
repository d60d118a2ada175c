#include "actors/GameActorCharmEffect.h"

CLASS(GameActorCharmEffect, GameActorEffect);

void GameActorCharmEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                           float partialAmount) {
    NotBuiltYet();
}
void GameActorCharmEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
