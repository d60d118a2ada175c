/*
 * Tells the encasing effect which fields of the actor hold the cheese and what bursts out of a
 * shattered one, while the base class runs the build-up and release through the references it gets
 * here.
 */
#include "actors/LastingEffects.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "engine/audio/Audio.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

CLASS(GameActorCheeseEffect, GameActorEncasingEffect, CheeseAmount, CheeseGoop, CheeseGoopRadius, CheeseCrystals);

float& GameActorCheeseEffect::AmountOn(GameActor* actor) const { return actor->CheeseAmount; }
bool& GameActorCheeseEffect::IsEncased(GameActor* actor) const { return actor->IsCheezen; }

void GameActorCheeseEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                            float partialAmount) {
    // Without health the base is skipped, so no cheese is added and no handler waits for the
    // death.
    if (actor->healthHaver()->GetCurrentHealth() > 0)
        GameActorEncasingEffect::OnEffectApplied(actor, effectData, partialAmount);
}

void GameActorCheeseEffect::ShowShattering(GameActor* actor) const {
    Audio::Post("Play_BOSS_dudirivid_burst_01", actor->gameObject());
    // Without a goop only the sound is left.
    if (CheeseGoop)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(CheeseGoop)
            ->TimedAddGoopCircle(actor->CenterPosition(), CheeseGoopRadius, 1);
}
