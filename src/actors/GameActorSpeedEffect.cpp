/*
 * Scales an actor's velocity before each movement and its attack cooldowns once, when applied.
 * Removal repeats the same tests and reverses both, so the multipliers must stay unchanged while
 * the effect is active.
 */
#include "actors/LastingEffects.h"

#include "ai/BehaviorSpeculator.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(GameActorSpeedEffect, GameActorEffect, SpeedMultiplier, CooldownMultiplier, OnlyAffectPlayerWhenGrounded);

void GameActorSpeedEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData*, float) {
    // The hook is bound to the effect object itself, which must therefore live until it is
    // removed. A multiplier of 1 needs no hook.
    if (SpeedMultiplier != 1 && actor->specRigidbody())
        actor->specRigidbody()->OnPreMovement.Add<&GameActorSpeedEffect::ModifyVelocity>(this);
    if (BehaviorSpeculator* speculator = actor->behaviorSpeculator(); speculator && CooldownMultiplier != 1)
        speculator->MultiplyCooldownScale(1 / CooldownMultiplier);
}

void GameActorSpeedEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData*) {
    if (SpeedMultiplier != 1 && actor->specRigidbody())
        actor->specRigidbody()->OnPreMovement.Remove<&GameActorSpeedEffect::ModifyVelocity>(this);
    if (BehaviorSpeculator* speculator = actor->behaviorSpeculator(); speculator && CooldownMultiplier != 1)
        speculator->MultiplyCooldownScale(CooldownMultiplier);
}

void GameActorSpeedEffect::ModifyVelocity(SpeculativeRigidbody* rigidbody) {
    const PlayerController* player = As<PlayerController>(rigidbody->gameActor());
    // Only players can be exempt: one in the air or sliding over a surface keeps full speed, while
    // other actors are scaled regardless of the ground.
    if (OnlyAffectPlayerWhenGrounded && player && (!player->IsGrounded() || player->IsSlidingOverSurface())) return;
    rigidbody->Velocity = rigidbody->Velocity * SpeedMultiplier;
}
