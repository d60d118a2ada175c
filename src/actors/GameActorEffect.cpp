/*
 * Supplies the tint and the time limit that an effect has unless its class overrides them.
 */
#include "actors/GameActorEffect.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "engine/math/Mathf.h"

CLASS(GameActorEffect, Object, AffectsPlayers, AffectsEnemies, effectIdentifier, resistanceType, stackMode, duration,
      maxStackedDuration, AppliesTint, TintColor, AppliesDeathTint, DeathTintColor, AppliesOutlineTint,
      OutlineTintColor, OverheadVFX, PlaysVFXOnActor);

void GameActorEffect::ApplyTint(GameActor* actor) {
    // Stored under the effect's name, so the colour can later be taken off by that name.
    if (AppliesTint) actor->RegisterOverrideColor(TintColor, effectIdentifier);
    if (AIActor* enemy = AppliesOutlineTint ? As<AIActor>(actor) : nullptr)
        enemy->SetOverrideOutlineColor(OutlineTintColor);
}

bool GameActorEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData*, float elapsedTime) const {
    constexpr float kMaxBossFire = 8;
    float limit = duration;
    if (Is<GameActorFireEffect>(this) && actor->healthHaver() && actor->healthHaver()->IsBoss())
        limit = std::min(limit, kMaxBossFire);
    // Comes after the boss limit: 10 seconds of fire become 8, and a resistance of 0.25 would
    // leave 6. A resistance of 1 or more ends the effect at once.
    if (ResistanceAffectsDuration()) limit *= Mathf::Clamp01(1 - actor->GetResistanceForEffectType(resistanceType));
    return elapsedTime >= limit;
}
