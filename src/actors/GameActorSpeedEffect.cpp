#include "actors/GameActorSpeedEffect.h"

CLASS(GameActorSpeedEffect, GameActorEffect, SpeedMultiplier, CooldownMultiplier, OnlyAffectPlayerWhenGrounded);

void GameActorSpeedEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                           float partialAmount) {
    NotBuiltYet();
}
void GameActorSpeedEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void GameActorSpeedEffect::ModifyVelocity(SpeculativeRigidbody* rigidbody) { NotBuiltYet(); }
