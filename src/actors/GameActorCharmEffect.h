#pragma once
#include "actors/GameActorEffect.h"

// Makes an enemy fight its own kind.
class GameActorCharmEffect : public GameActorEffect {
public:
    void OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float partialAmount) override;
    void OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) override;
};
