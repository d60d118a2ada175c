#include "actors/GameActorHealthEffect.h"

CLASS(GameActorHealthEffect, GameActorEffect, DamagePerSecondToEnemies, ignitesGoops);

void GameActorHealthEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
