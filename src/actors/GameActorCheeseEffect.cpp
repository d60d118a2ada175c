#include "actors/GameActorCheeseEffect.h"

CLASS(GameActorCheeseEffect, GameActorEffect);

void GameActorCheeseEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                            float partialAmount) {
    NotBuiltYet();
}
void GameActorCheeseEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void GameActorCheeseEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
bool GameActorCheeseEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                       float elapsedTime) const {
    return NotBuiltYet();
}

void GameActorCheeseEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                                  float partialAmount, Projectile* sourceProjectile) {
    NotBuiltYet();
}
