#pragma once
#include "actors/GameActorEffect.h"
#include "actors/GameActorEncasingEffect.h"

class GoopDefinition;
class HealthHaver;
class SpeculativeRigidbody;

// Makes an enemy fight its own kind.
class GameActorCharmEffect : public GameActorEffect {
public:
    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
};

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

// Raises or lowers the health that an actor can have.
class GameActorMaxHealthEffect : public GameActorEffect {
public:
    float HealthMultiplier = 1;
    bool KeepHealthPercentage = true;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;

private:
    void MultiplyHealth(HealthHaver* health, float multiplier) const;
};

// Cheese: who dies in it leaves a puddle.
class GameActorCheeseEffect : public GameActorEncasingEffect {
public:
    float CheeseAmount = 50;  // of a full application
    Ref<GoopDefinition> CheeseGoop;
    float CheeseGoopRadius = 1.5f;
    std::vector<Ref<GameObject>> CheeseCrystals;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;

protected:
    float& AmountOn(GameActor* actor) const override;
    bool& IsEncased(GameActor* actor) const override;
    float AmountOfApplication() const override { return CheeseAmount; }
    float MaxAmountOnBoss() const override { return 70; }
    const std::vector<Ref<GameObject>>& Crystals() const override { return CheeseCrystals; }
    void ShowShattering(GameActor* actor) const override;
};
