/*
 * Describes freezing as a kind of encasing effect: the amounts are set here, while the build-up
 * itself is kept in fields of the actor that the base class reaches by reference.
 */
#pragma once
#include "actors/GameActorEncasingEffect.h"

// Cold: it slows all that the actor does, freezes it solid, and burns it on thawing.
class GameActorFreezeEffect : public GameActorEncasingEffect {
public:
    static constexpr float BossMinResistance = 0.6f;
    // At a resistance of 1 the partial amount in ApplyEffect comes to 0, so no further cold gets
    // through.
    static constexpr float BossMaxResistance = 1;
    static constexpr float BossResistanceDelta = 0.01f;
    // Lies below the 100 that encasing takes, so a boss held to this amount is slowed but not
    // frozen solid.
    static constexpr float BossMaxFreezeAmount = 75;

    float FreezeAmount = 10;  // of a full application
    // Share of maximum health lost on thawing, before resistance reduces it.
    float UnfreezeDamagePercent = 0.333f;
    std::vector<Ref<GameObject>> FreezeCrystals;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ApplyTint(GameActor* actor) override {}  // the tint follows the build-up instead

protected:
    // Must return the actor's own field and not a copy, since the base class gets write access
    // through it.
    float& AmountOn(GameActor* actor) const override;
    bool& IsEncased(GameActor* actor) const override;
    float AmountOfApplication() const override { return FreezeAmount; }
    float MaxAmountOnBoss() const override { return BossMaxFreezeAmount; }
    const std::vector<Ref<GameObject>>& Crystals() const override { return FreezeCrystals; }
    void SetPace(GameActor* actor, float animation, float timeScale) const override;
    void Encase(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void ShowShattering(GameActor* actor) const override;
    void HandleRelease(GameActor* actor) const override;
};
