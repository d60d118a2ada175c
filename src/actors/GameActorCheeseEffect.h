#pragma once
#include "actors/GameActorEffect.h"

class GoopDefinition;

// Cheese that builds up: above 100 it encases the actor until it has drained.
class GameActorCheeseEffect : public GameActorEffect {
public:
    float CheeseAmount = 50;
    Ref<GoopDefinition> CheeseGoop;
    float CheeseGoopRadius = 1.5f;
    std::vector<Ref<GameObject>> CheeseCrystals;
    int crystalNum = 4;
    int crystalRot = 8;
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
};
