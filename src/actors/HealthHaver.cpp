#include "actors/HealthHaver.h"

#include "actors/DamageTypeModifier.h"

CLASS(HealthHaver, OrvikBehaviour, maximumHealth, currentHealth, currentArmor, minimumHealth, quantizeHealth,
      quantizedIncrement, healthIsNumberOfHits, HasCrest, isPlayerCharacter, damageTypeModifiers, AllDamageMultiplier,
      OnlyAllowSpecialBossDamage, PreventCooldownGainFromDamage, GlobalPixelColliderDamageMultiplier, bodyRigidbodies,
      vulnerable, PreventAllDamage, usesInvulnerabilityPeriod, invulnerabilityPeriod, useFortunesFavorInvulnerability,
      flashesOnDamage, incorporealityOnDamage, incorporealityTime, shakesCameraOnDamage, cameraShakeOnDamage,
      bodySprites, persistsOnDeath, ManualDeathHandling, SuppressDeathSounds, DisableStickyFriction, deathEffect,
      overrideDeathAudioEvent, overrideDeathAnimation, spawnBulletScript, chanceToSpawnBulletScript,
      overrideDeathAnimBulletScript, noCorpseWhenBulletScriptDeath, bulletScriptType, bulletScript, bossHealthBar,
      overrideBossName, forcePreventVictoryMusic, TrackDuringDeath, SuppressContinuousKillCamBulletDestruction);

void HealthHaver::SetCursedMaximum(float value) { NotBuiltYet(); }
void HealthHaver::SetArmor(float value) { NotBuiltYet(); }
void HealthHaver::SetHealthMaximum(float targetValue, std::optional<float> amountOfHealthToGain,
                                   bool keepHealthPercentage) {
    NotBuiltYet();
}
void HealthHaver::ForceSetCurrentHealth(float value) { NotBuiltYet(); }
void HealthHaver::ApplyHealing(float healing) { NotBuiltYet(); }
void HealthHaver::FullHeal() { NotBuiltYet(); }
int HealthHaver::NumBodyRigidbodies() const { return NotBuiltYet(); }
SpeculativeRigidbody* HealthHaver::GetBodyRigidbody(int index) const { return NotBuiltYet(); }
void HealthHaver::WhenCreated() { NotBuiltYet(); }
void HealthHaver::WhenStarted() { NotBuiltYet(); }
void HealthHaver::EachFrame() { NotBuiltYet(); }
void HealthHaver::WhenDestroyed() {
    NotBuiltYet();
    OrvikBehaviour::WhenDestroyed();
}
