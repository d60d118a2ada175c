/*
 * Scales an actor's maximum health while the effect lasts and undoes it by the reciprocal, so
 * HealthMultiplier must not be 0 or change in between.
 */
#include "actors/LastingEffects.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"

CLASS(GameActorMaxHealthEffect, GameActorEffect, HealthMultiplier, KeepHealthPercentage);

void GameActorMaxHealthEffect::MultiplyHealth(HealthHaver* health, float multiplier) const {
    // The percentage has to be read before the maximum changes. At 30 of 60 with a multiplier of
    // 1.5, the actor goes to 45 of 90, and removal brings it back to 30 of 60.
    float percentage = health->GetCurrentHealthPercentage(), maximum = health->GetMaxHealth() * multiplier;
    health->SetHealthMaximum(maximum, 0.0f);
    if (KeepHealthPercentage) health->ForceSetCurrentHealth(percentage * maximum);
}

void GameActorMaxHealthEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData*, float) {
    MultiplyHealth(actor->healthHaver(), HealthMultiplier);
}
void GameActorMaxHealthEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData*) {
    MultiplyHealth(actor->healthHaver(), 1 / HealthMultiplier);
}
