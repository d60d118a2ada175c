/*
 * Keeps the health and armor of an actor within their limits, and runs the timers for protection,
 * death and boss damage. WhenCreated fills the health and hardens bosses; WhenStarted then finds
 * the player and takes the damage limits of the floor. The methods that change health or armor
 * raise OnHealthChanged once the new values are stored, and EachFrame lets the timers run out.
 */
#include "actors/HealthHaver.h"

#include "actors/AIActor.h"
#include "actors/DamageTypeModifier.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

CLASS(HealthHaver, OrvikBehaviour, maximumHealth, currentHealth, currentArmor, minimumHealth, quantizeHealth,
      quantizedIncrement, healthIsNumberOfHits, HasCrest, isPlayerCharacter, damageTypeModifiers, AllDamageMultiplier,
      OnlyAllowSpecialBossDamage, PreventCooldownGainFromDamage, GlobalPixelColliderDamageMultiplier, bodyRigidbodies,
      vulnerable, PreventAllDamage, usesInvulnerabilityPeriod, invulnerabilityPeriod, useFortunesFavorInvulnerability,
      flashesOnDamage, incorporealityOnDamage, shakesCameraOnDamage, cameraShakeOnDamage, bodySprites, persistsOnDeath,
      ManualDeathHandling, SuppressDeathSounds, DisableStickyFriction, deathEffect, overrideDeathAudioEvent,
      overrideDeathAnimation, spawnBulletScript, chanceToSpawnBulletScript, overrideDeathAnimBulletScript,
      noCorpseWhenBulletScriptDeath, bulletScriptType, bulletScript, bossHealthBar, overrideBossName,
      forcePreventVictoryMusic, TrackDuringDeath, SuppressContinuousKillCamBulletDestruction);
HealthHaver* OrvikBehaviour::healthHaver() const {
    if (!GetCache()) Log::Message("OrvikCache is null");
    return Sibling(&OrvikCache::healthHaver);
}
void OrvikBehaviour::SetHealthHaver(HealthHaver* component) { SetSibling(&OrvikCache::healthHaver, component); }

static constexpr float kLongestStep = 0.1f;

void HealthHaver::WhenCreated() {
    StaticReferenceManager::AllHealthHavers.emplace_back(this);
    currentHealth = GetMaxHealth();
    if (sprite()) RegisterBodySprite(sprite());
    if (IsBoss()) WhenBossCreated();
    // Comes last, so that the rules see full health and a boss already set up.
    Rules::HealthMade(*this);
}

void HealthHaver::WhenBossCreated() {
    if (GameActor* actor = aiActor()) {
        auto raise = [actor](EffectResistanceType type, float least) {
            // Resistance is only raised: with a least value of 0.6, 0.2 becomes 0.6 and 0.8 stays.
            actor->SetResistance(type, std::max(actor->GetResistanceForEffectType(type), least));
        };
        raise(EffectResistanceType::Freeze, GameActorFreezeEffect::BossMinResistance);
        raise(EffectResistanceType::Fire, GameActorFireEffect::BossMinResistance);
    }
    if (knockbackDoer()) knockbackDoer()->SetImmobile(true, "Like-a-boss");
}

void HealthHaver::WhenStarted() {
    if (!spriteAnimator()) SetSpriteAnimator(gameObject()->GetComponentInChildren<spkSpriteAnimator>());
    m_player = GetComponent<PlayerController>();
    if (m_player) isPlayerCharacter = true;
    if (!GameManager::HasInstance()) return;
    Ref<GameLevelDefinition> floor = GameManager::Instance()->GetLastLoadedLevelDefinition(false);
    if (!floor) return;
    m_damageCap = floor->damageCap;
    // The damage cap above is taken for whatever has health, the cap on damage over time only for
    // bosses that aren't subbosses.
    if (!IsBoss() || IsSubboss() || floor->bossDpsCap <= 0) return;
    m_bossDpsCap = floor->bossDpsCap;
    // A multiplier of 1.4 makes the cap (1.4 + 2) / 2 = 1.7 times as high.
    if (GameManager::IsLocalCoop()) m_bossDpsCap *= (GameManager::Instance()->COOP_ENEMY_HEALTH_MULTIPLIER + 2) / 2;
}

void HealthHaver::EachFrame() {
    m_isFirstFrame = false;
    // Of a frame that takes long, the game goes through a part only.
    m_protectedUntil += std::max(0.0f, Time::DeltaTime() - kLongestStep);
    if (m_isPeriodShown && Time::GameTime() > m_protectedUntil) ShowInvulnerabilityPeriod(false);
    // Death can end by the clock here: through FinalizeDeath if m_isEndAsked, else as though its
    // animation had finished.
    if (Time::GameTime() > m_endsBy)
        m_isEndAsked ? FinalizeDeath(false, m_finalDamageDirection) : DeathAnimationComplete();
    // Recent damage drains at the rate of the cap itself: with a cap of 50, a total of 20 is gone
    // after 0.4 seconds.
    if (m_bossDpsCap > 0 && m_recentBossDps > 0)
        m_recentBossDps = std::max(0.0f, m_recentBossDps - m_bossDpsCap * OrvikTime::DeltaTime());
}

void HealthHaver::WhenDestroyed() {
    // Otherwise the static list would keep an entry for a destroyed object.
    std::erase(StaticReferenceManager::AllHealthHavers, this);
    if (spriteAnimator())
        spriteAnimator()->AnimationEventTriggered.Remove<&HealthHaver::BulletScriptEventTriggered>(this);
    OrvikBehaviour::WhenDestroyed();
}

void HealthHaver::Quantize(float& value) const {
    if (quantizeHealth) value = OrvikMathCollege::QuantizeFloat(value, quantizedIncrement);
}

static const PlayerEvent<float> s_cursedMaximum("PlayerStateNbe.SyncPlayerCursedMaximum",
                                                [](PlayerController* player, float told) {
                                                    // A value that comes in by this event is raised to
                                                    // at least 1, so 0 is applied as 1.
                                                    player->healthHaver()->SetCursedMaximum(std::max(1.0f, told));
                                                });

void HealthHaver::SetCursedMaximum(float value) {
    s_cursedMaximum.Tell(m_player, value);
    m_curseHealthMaximum = value;
    // This only lowers the health: raising the limit again later doesn't give back what was cut.
    currentHealth = std::min(currentHealth, GetMaxHealth());
    OnHealthChanged(currentHealth, GetMaxHealth());
}

void HealthHaver::SetArmor(float value) {
    // The armor of a dead player stays as it is unless ForceZeroHealthState is set.
    if (m_player && IsDead() && !m_player->ForceZeroHealthState) return;
    currentArmor = value;
    OnHealthChanged(currentHealth, GetMaxHealth());
}

void HealthHaver::SetHealthMaximum(float targetValue, std::optional<float> amountOfHealthToGain,
                                   bool keepHealthPercentage) {
    // With an unchanged maximum any amountOfHealthToGain is ignored too, and no event is raised.
    if (maximumHealth == targetValue) return;
    // The percentage has to be read while maximumHealth is still the old one. Going from 3 of 6 to
    // a maximum of 10 without a curse or a given amount, it makes 5; otherwise the health grows by
    // the difference, to 7. A lower maximum adds nothing and leaves the cut to the clamp below.
    if (keepHealthPercentage)
        currentHealth = GetCurrentHealthPercentage() * std::min(m_curseHealthMaximum, targetValue) +
                        amountOfHealthToGain.value_or(0);
    else
        currentHealth += amountOfHealthToGain.value_or(std::max(0.0f, targetValue - maximumHealth));
    maximumHealth = targetValue;
    currentHealth = std::min(currentHealth, GetMaxHealth());
    Quantize(currentHealth);
    Quantize(maximumHealth);
    OnHealthChanged(currentHealth, GetMaxHealth());
}

void HealthHaver::ForceSetCurrentHealth(float value) {
    // Limited only from above, and not quantized.
    currentHealth = std::min(value, GetMaxHealth());
    OnHealthChanged(currentHealth, GetMaxHealth());
    if (IsBoss() && currentHealth <= 0) EndBossState(true);
}

// What a dying player still does, or has begun, doesn't heal him: only a revival does.
void HealthHaver::ApplyHealing(float healing) {
    // Being dead doesn't block healing by itself: the death override must be set as well.
    if (m_player && (m_player->IsGhost || (IsDead() && m_isUnprotected.HasOverride("death")))) return;
    // ModifiedHealing starts out equal to the healing asked for, so that counts if no listener
    // changes it.
    ModifyHealingEventArgs args{healing, healing};
    ModifyHealing(this, args);
    currentHealth += args.ModifiedHealing;
    // Quantized before the clamp, so that rounding up can't leave the health above the maximum.
    Quantize(currentHealth);
    currentHealth = std::min(currentHealth, GetMaxHealth());
    OnHealthChanged(currentHealth, GetMaxHealth());
}

// Skips ModifyHealing as well as the checks for ghosts and the dead that ApplyHealing makes.
void HealthHaver::FullHeal() {
    currentHealth = GetMaxHealth();
    OnHealthChanged(currentHealth, GetMaxHealth());
}

// Without bodyRigidbodies the object's own rigidbody counts as the one body, and the result is 0
// if it has none.
int HealthHaver::NumBodyRigidbodies() const {
    return bodyRigidbodies.empty() ? specRigidbody() != nullptr : static_cast<int>(bodyRigidbodies.size());
}
// The index isn't checked and must be below NumBodyRigidbodies. With an empty list it is ignored.
SpeculativeRigidbody* HealthHaver::GetBodyRigidbody(int index) const {
    return bodyRigidbodies.empty() ? specRigidbody() : bodyRigidbodies[index].Get();
}
