#include "actors/GameActorEffect.h"

CLASS(GameActorEffect, Object, AffectsPlayers, AffectsEnemies, effectIdentifier, resistanceType, stackMode, duration,
      maxStackedDuration, AppliesTint, TintColor, AppliesDeathTint, DeathTintColor, AppliesOutlineTint,
      OutlineTintColor, OverheadVFX, PlaysVFXOnActor);

void GameActorEffect::ApplyTint(GameActor* actor) { NotBuiltYet(); }
bool GameActorEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData, float elapsedTime) const {
    return NotBuiltYet();
}
