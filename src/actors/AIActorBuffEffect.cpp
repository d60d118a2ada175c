#include "actors/AIActorBuffEffect.h"

CLASS(AIActorBuffEffect, GameActorEffect, SpeedMultiplier, CooldownMultiplier, HealthMultiplier, KeepHealthPercentage);

void AIActorBuffEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) {
    NotBuiltYet();
}
void AIActorBuffEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void AIActorBuffEffect::ModifyVelocity(SpeculativeRigidbody* rigidbody) { NotBuiltYet(); }
