/*
 * Tells the encasing base class where cold is counted, on the actor itself, and adds what is
 * peculiar to freezing. While the effect lasts, a movement modifier slows the actor's own motion,
 * and SetPace carries the slowing over to aim, cooldowns and bullets. Encase and HandleRelease
 * form a pair around the frozen state, the latter also dealing the thaw damage.
 */
#include "actors/GameActorFreezeEffect.h"

#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "ai/BehaviorSpeculator.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(GameActorFreezeEffect, GameActorEncasingEffect, FreezeAmount, UnfreezeDamagePercent, FreezeCrystals);

float& GameActorFreezeEffect::AmountOn(GameActor* actor) const { return actor->FreezeAmount; }
bool& GameActorFreezeEffect::IsEncased(GameActor* actor) const { return actor->IsFrozen; }

void GameActorFreezeEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                            float partialAmount) {
    // Mobility is asked at each call, so the speed follows the build-up without a new hook. The
    // second velocity is left as it is.
    effectData->MovementModifier = [this, actor](Vector2& voluntaryVelocity, Vector2&) {
        voluntaryVelocity = voluntaryVelocity * Mobility(actor);
    };
    actor->MovementModifiers.Add<&RuntimeGameActorEffectData::ModifyMovement>(effectData);
    GameActorEncasingEffect::OnEffectApplied(actor, effectData, partialAmount);
}

void GameActorFreezeEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    GameActorEncasingEffect::OnEffectRemoved(actor, effectData);
    actor->MovementModifiers.Remove<&RuntimeGameActorEffectData::ModifyMovement>(effectData);
}

void GameActorFreezeEffect::SetPace(GameActor* actor, float animation, float timeScale) const {
    GameActorEncasingEffect::SetPace(actor, animation, timeScale);
    if (actor->aiShooter()) actor->aiShooter()->SetAimTimeScale(timeScale);
    if (actor->behaviorSpeculator()) actor->behaviorSpeculator()->SetColdCooldownScale(timeScale);
    if (actor->bulletBank()) actor->bulletBank()->SetTimeScale(timeScale);
}

void GameActorFreezeEffect::Encase(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    GameActorEncasingEffect::Encase(actor, effectData);
    if (ShouldVanishOnDeath(actor)) actor->StealthDeath = true;
}

void GameActorFreezeEffect::ShowShattering(GameActor*) const {
    // The sound is posted on the leading player and not on the actor that shatters; without such a
    // player there is none.
    if (PlayerController* player = LeadingPlayer()) Audio::Post("Play_OBJ_crystal_shatter_01", player->gameObject());
}

void GameActorFreezeEffect::HandleRelease(GameActor* actor) const {
    HealthHaver* health = actor->healthHaver();
    // Based on maximum health, not current: with a resistance of 0.25 and a maximum of 60, this is
    // 45, and a share of 0.333 then deals about 15. A resistance above 1 would turn it negative,
    // hence the clamp to 0 below.
    float damage = (1 - actor->GetResistanceForEffectType(resistanceType)) * health->GetMaxHealth();
    if (health->IsAlive())
        health->ApplyDamage(std::max(0.0f, damage * UnfreezeDamagePercent), {}, "Freezer Burn", CoreDamageTypes::Ice,
                            DamageCategory::DamageOverTime, true);
    // Cleared only after the damage, so an actor killed by the thaw still dies with StealthDeath
    // set.
    if (ShouldVanishOnDeath(actor)) actor->StealthDeath = false;
}
