#pragma once
#include "actors/GameActorEffect.h"

class SpeculativeRigidbody;

// Makes an enemy healthier, faster and quicker to attack.
class AIActorBuffEffect : public GameActorEffect {
public:
    float SpeedMultiplier = 1;
    float CooldownMultiplier = 1;
    float HealthMultiplier = 1;
    bool KeepHealthPercentage = true;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ModifyVelocity(SpeculativeRigidbody* rigidbody);

private:
    void MultiplyHealth(GameActor* actor, float multiplier) const;
    void MultiplyCooldownScale(GameActor* actor, float multiplier) const;
};

// The same settings and workings, with factors that weaken.
class AIActorDebuffEffect : public AIActorBuffEffect {};
