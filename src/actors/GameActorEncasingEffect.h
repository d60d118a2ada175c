#pragma once
#include "actors/GameActorEffect.h"

// Something that builds up on an actor and slows it. Above 100 it encases the actor, in crystals that burst when it
// dies, until all has drained away.
class GameActorEncasingEffect : public GameActorEffect {
public:
    int crystalNum = 4;
    int crystalRot = 8;  // rotation steps to a turn
    Vector2 crystalVariation{0.05f, 0.05f};
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    float debrisAngleVariance = 15;
    Ref<GameObject> vfxExplosion;

    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount,
                               Projectile* sourceProjectile) override;
    void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
    bool IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData, float elapsedTime) const override;

    void DestroyCrystals(RuntimeGameActorEffectData* effectData, bool playVfxExplosion = true);
    // Whether the actor shatters when it dies encased.
    static bool ShouldVanishOnDeath(GameActor* actor);

protected:
    static constexpr float kFull = 100;

    // What the kinds differ in: where they count, and the templates of their crystals.
    virtual float& AmountOn(GameActor* actor) const = 0;
    virtual bool& IsEncased(GameActor* actor) const = 0;
    virtual float AmountOfApplication() const = 0;
    virtual float MaxAmountOnBoss() const = 0;
    virtual const std::vector<Ref<GameObject>>& Crystals() const = 0;
    // Sets the speed of the actor's animation, and of what else the kind slows.
    virtual void SetPace(GameActor* actor, float animation, float timeScale) const;
    virtual void Encase(GameActor* actor, RuntimeGameActorEffectData* effectData);
    // The actor dies in its case, or comes out of it.
    virtual void ShowShattering(GameActor* actor) const = 0;
    virtual void HandleRelease(GameActor* actor) const {}

    float Mobility(GameActor* actor) const;

private:
    void Add(GameActor* actor, float partialAmount);
    void Shatter(GameActor* actor, RuntimeGameActorEffectData* effectData);
    void Release(GameActor* actor, RuntimeGameActorEffectData* effectData);
    void CreateCrystals(GameActor* actor, RuntimeGameActorEffectData* effectData) const;
    void LaunchCrystal(GameActor* actor, GameObject* crystal, float angle) const;
    Color TintOn(GameActor* actor) const;
};
