#pragma once
#include "actors/GameActorEffect.h"

class HealthHaver;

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
