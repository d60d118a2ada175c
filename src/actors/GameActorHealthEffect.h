#pragma once
#include "actors/GameActorEffect.h"

// Poison and other damage over time.
class GameActorHealthEffect : public GameActorEffect {
public:
    float DamagePerSecondToEnemies = 10;
    bool ignitesGoops = false;

    void EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
};
