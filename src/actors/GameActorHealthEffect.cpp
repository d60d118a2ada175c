/*
 * Wears down enemies by a rate per second scaled to the frame time, so 10 per second costs 5 in
 * half a second at any frame rate, and can light goop around the actor.
 */
#include "actors/GameActorHealthEffect.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(GameActorHealthEffect, GameActorEffect, DamagePerSecondToEnemies, ignitesGoops);

void GameActorHealthEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData*) {
    if (AffectsEnemies && Is<AIActor>(actor))
        actor->healthHaver()->ApplyDamage(DamagePerSecondToEnemies * OrvikTime::DeltaTime(), {}, effectIdentifier,
                                          CoreDamageTypes::None, DamageCategory::DamageOverTime);
    if (ignitesGoops) DeadlyDeadlyGoopManager::IgniteGoopsCircle(actor->CenterPosition(), 0.5f);
}
