/*
 * Scales an actor's maximum health, movement and cooldown scale while the effect lasts; removal
 * multiplies by the reciprocals, so the multipliers must not change in between, and those for
 * health and cooldown must not be zero.
 */
#include "actors/AIActorBuffEffect.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(AIActorBuffEffect, GameActorEffect, SpeedMultiplier, CooldownMultiplier, HealthMultiplier, KeepHealthPercentage);
CLASS(AIActorDebuffEffect, AIActorBuffEffect);

void AIActorBuffEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData*, float) {
    MultiplyHealth(actor, HealthMultiplier);
    if (SpeedMultiplier != 1) actor->specRigidbody()->OnPreMovement.Add<&AIActorBuffEffect::ModifyVelocity>(this);
    // The reciprocal goes in: a CooldownMultiplier of 2 scales by 0.5 here and by 2 on removal.
    MultiplyCooldownScale(actor, 1 / CooldownMultiplier);
}

void AIActorBuffEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData*) {
    MultiplyHealth(actor, 1 / HealthMultiplier);
    // Needs the same SpeedMultiplier as on applying, or the handler would stay registered.
    if (SpeedMultiplier != 1) actor->specRigidbody()->OnPreMovement.Remove<&AIActorBuffEffect::ModifyVelocity>(this);
    MultiplyCooldownScale(actor, CooldownMultiplier);
}

// With 2, a maximum of 50 becomes 100, and 1 / 2 brings it back to 50.
void AIActorBuffEffect::MultiplyHealth(GameActor* actor, float multiplier) const {
    HealthHaver* health = actor->healthHaver();
    health->SetHealthMaximum(health->GetMaxHealth() * multiplier, 0.0f, KeepHealthPercentage);
}

// Actors without a speculator are passed over.
void AIActorBuffEffect::MultiplyCooldownScale(GameActor* actor, float multiplier) const {
    if (BehaviorSpeculator* speculator = actor->behaviorSpeculator()) speculator->MultiplyCooldownScale(multiplier);
}

void AIActorBuffEffect::ModifyVelocity(SpeculativeRigidbody* rigidbody) {
    rigidbody->Velocity = rigidbody->Velocity * SpeedMultiplier;
}
