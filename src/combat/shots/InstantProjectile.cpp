/*
 * Holds the steps of a strike that subclasses put together in their own Move: ShowStrike for the
 * screen and surroundings, then Hurt and ShowDamage for an enemy.
 */
#include "combat/shots/InstantProjectile.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "player/PlayerScreen.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(InstantProjectile, Projectile, DoesWhiteFlash, DoesCameraFlash, DoesAmbientVFX, AmbientVFXTime, AmbientVFX,
      minTimeBetweenAmbientVFX, DamagedEnemyVFX);

void InstantProjectile::ShowStrike(Color flash) {
    constexpr float kFade = 0.1f, kStop = 0.125f, kFreeze = 0.25f;
    const PlayerScreen screen(Owner());
    if (DoesWhiteFlash) screen.Flash(flash, kFade, kFade);
    if (DoesCameraFlash) screen.Freeze(kFreeze, kStop);
    // The routine runs on the dungeon because the shot ends in the same Move. It gets its values
    // as arguments and is static, so it needs nothing of the shot later.
    if (DoesAmbientVFX && AmbientVFXTime > 0 && AmbientVFX)
        GameManager::Instance()->Dungeon()->StartRoutine(
            HandleAmbientSpawnTime(AmbientVFX, transform()->Position(), AmbientVFXTime, minTimeBetweenAmbientVFX));
}

FreeRoutine InstantProjectile::HandleAmbientSpawnTime(Ref<GameObject> effect, Vector2 centerPoint, float remainingTime,
                                                      float interval) {
    constexpr float kRadius = 10;
    float timer = 0;
    co_await Over(remainingTime, [&] {
        // Starting at 0, the timer lets the first effect appear at once. It is then set to the
        // full interval, so a long frame still spawns one effect and doesn't catch up.
        timer -= OrvikTime::DeltaTime();
        if (timer > 0) return true;
        timer = interval;
        SpawnManager::SpawnVFX(effect, centerPoint + Random::InsideUnitCircle() * kRadius);
        return true;
    });
}

void InstantProjectile::Hurt(AIActor* enemy) const {
    // The caller must have checked that the enemy has a healthHaver.
    enemy->healthHaver()->ApplyDamage(ModifiedDamage(), {}, Owner() ? DamageSource::Of(*this) : "projectile",
                                      damageTypes);
}

void InstantProjectile::ShowDamage(AIActor* enemy) const {
    if (DamagedEnemyVFX) enemy->PlayEffectOnActor(DamagedEnemyVFX, {}, false, true);
}
