#pragma once
#include "actors/GameActorEffect.h"

class SpeculativeRigidbody;

// Slows an actor down or speeds it up, and its attacks too.
class GameActorSpeedEffect : public GameActorEffect {
public:
    float SpeedMultiplier = 1;
    float CooldownMultiplier = 1;
    bool OnlyAffectPlayerWhenGrounded = false;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ModifyVelocity(SpeculativeRigidbody* rigidbody);
};
