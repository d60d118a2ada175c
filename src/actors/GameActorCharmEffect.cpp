/*
 * Swaps whom an enemy may target when the charm begins and swaps it back when it ends, leaving
 * actors that are no AIActor alone.
 */
#include "actors/LastingEffects.h"

#include "actors/AIActor.h"
#include "engine/audio/Audio.h"
#include "run/GameManager.h"

CLASS(GameActorCharmEffect, GameActorEffect);

void GameActorCharmEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData*, float) {
    AIActor* enemy = As<AIActor>(actor);
    if (!enemy) return;
    Audio::Post("Play_OBJ_enemy_charmed_01", GameManager::Instance()->gameObject());
    enemy->SetCanTargetEnemies(true);
    enemy->SetCanTargetPlayers(false);
}

void GameActorCharmEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData*) {
    AIActor* enemy = As<AIActor>(actor);
    if (!enemy) return;
    // Puts back fixed values, not those from before the charm.
    enemy->SetCanTargetEnemies(false);
    enemy->SetCanTargetPlayers(true);
}
