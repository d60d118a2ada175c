/*
 * Declares the cheese form of the encasing effect: its amounts, crystals and goop, and the hooks
 * through which the base class reaches them.
 */
#pragma once
#include "actors/GameActorEncasingEffect.h"

class GoopDefinition;

// Cheese: who dies in it leaves a puddle.
class GameActorCheeseEffect : public GameActorEncasingEffect {
public:
    // Scaled by the partial amount, so half an application adds 25.
    float CheeseAmount = 50;  // of a full application
    Ref<GoopDefinition> CheeseGoop;
    float CheeseGoopRadius = 1.5f;
    std::vector<Ref<GameObject>> CheeseCrystals;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;

protected:
    float& AmountOn(GameActor* actor) const override;
    bool& IsEncased(GameActor* actor) const override;
    float AmountOfApplication() const override { return CheeseAmount; }
    // Two full applications, 50 and 50, stop here at 70.
    float MaxAmountOnBoss() const override { return 70; }
    const std::vector<Ref<GameObject>>& Crystals() const override { return CheeseCrystals; }
    void ShowShattering(GameActor* actor) const override;
};
