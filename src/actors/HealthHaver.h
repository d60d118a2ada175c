#pragma once
#include "actors/CoreDamageTypes.h"
#include "actors/DamageCategory.h"
#include "actors/DamageSource.h"
#include "bulletscript/BulletScriptSelector.h"
#include "core/OrvikBehaviour.h"
#include "core/OverridableBool.h"
#include "engine/core/Dictionary.h"
#include "view/ScreenShakeSettings.h"

class DamageTypeModifier;
class Material;
class PixelCollider;
class PlayerController;
class spkSpriteAnimationClip;

// Where the HUD shows a boss's health. Neither the secret bar nor that of a sub-boss is to be seen.
ENUM(HealthHaverBossBarType, None = 0, MainBar = 1, SecondaryBar = 2, CombinedBar = 3, SecretBar = 4, VerticalBar = 5,
     SubbossBar = 6);
// When the pattern of a death is fired; OnAnimEvent is the "fire" frame of the death clip.
ENUM(HealthHaverBulletScriptType, OnPreDeath = 0, OnDeath = 1, OnAnimEvent = 2);

// Handlers change the second value.
struct HealthHaverModifyDamageEventArgs {
    float InitialDamage = 0;
    float ModifiedDamage = 0;
};
struct HealthHaverModifyHealingEventArgs {
    float InitialHealing = 0;
    float ModifiedHealing = 0;
};

// The health, armour and death of whatever can be hurt: players, enemies, bosses and some props. All damage of the game
// comes in through ApplyDamage, all healing through ApplyHealing.
class HealthHaver : public OrvikBehaviour {
public:
    using BossBarType = HealthHaverBossBarType;
    using BulletScriptType = HealthHaverBulletScriptType;
    using ModifyDamageEventArgs = HealthHaverModifyDamageEventArgs;
    using ModifyHealingEventArgs = HealthHaverModifyHealingEventArgs;

    Event<void(HealthHaver* source, ModifyDamageEventArgs& args)> ModifyDamage;
    Event<void(HealthHaver* source, ModifyHealingEventArgs& args)> ModifyHealing;
    Event<void(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
               Vector2 damageDirection)>
        OnDamaged;
    Event<void(float resultValue, float maxValue)> OnHealthChanged;
    // Once a death, before its effects and animation, and when it is final.
    Event<void(Vector2 finalDamageDirection)> OnPreDeath;
    Event<void(Vector2 finalDamageDirection)> OnDeath;

    // Health, in hearts for players.
    float maximumHealth = 10;
    float currentHealth = 10;
    float currentArmor = 0;  // a hit takes one piece, whatever its damage
    float minimumHealth = 0;
    bool quantizeHealth = false;
    float quantizedIncrement = 0.5f;
    bool healthIsNumberOfHits = false;
    bool HasCrest = false;
    bool HasRatchetHealthBar = false;
    bool isPlayerCharacter = false;  // from the first frame on, if a template doesn't say so before

    bool IsAlive() const { return currentHealth > 0 || currentArmor > 0; }
    bool IsDead() const { return !IsAlive(); }
    float GetCurrentHealth() const { return currentHealth; }
    // What a curse leaves of the maximum.
    float GetMaxHealth() const { return std::min(m_curseHealthMaximum, maximumHealth); }
    float GetCurrentHealthPercentage() const { return currentHealth / GetMaxHealth(); }
    float CursedMaximum() const { return m_curseHealthMaximum; }
    void SetCursedMaximum(float value);
    float Armor() const { return currentArmor; }
    void SetArmor(float value);
    // Without an amount, health grows as the maximum does.
    void SetHealthMaximum(float targetValue, std::optional<float> amountOfHealthToGain = {},
                          bool keepHealthPercentage = false);
    void ForceSetCurrentHealth(float value);
    void ApplyHealing(float healing);
    void FullHeal();

    // Damage.
    std::vector<Ref<DamageTypeModifier>> damageTypeModifiers;
    float AllDamageMultiplier = 1;
    bool OnlyAllowSpecialBossDamage = false;
    bool NextShotKills = false;
    bool NextDamageIgnoresArmor = false;
    bool PreventCooldownGainFromDamage = false;
    std::string lastIncurredDamageSource;  // its name
    Vector2 lastIncurredDamageDirection;

    void ApplyDamage(float damage, Vector2 direction, const DamageSource& source,
                     CoreDamageTypes damageTypes = CoreDamageTypes::None,
                     DamageCategory damageCategory = DamageCategory::Normal, bool ignoreInvulnerabilityFrames = false,
                     PixelCollider* hitPixelCollider = nullptr, bool ignoreDamageCaps = false);
    float GetDamageModifierForType(CoreDamageTypes damageTypes) const;
    void ApplyDamageModifiers(const std::vector<Ref<DamageTypeModifier>>& newDamageTypeModifiers);

    // Where it can be hit: by default on all its colliders, and counted for those that are tracked.
    std::vector<Ref<PixelCollider>> DamageableColliders;
    Dictionary<Ref<PixelCollider>, float> PixelColliderDamage;
    float GlobalPixelColliderDamageMultiplier = 1;  // for damage without a collider
    void AddTrackedDamagePixelCollider(PixelCollider* pixelCollider);
    // The bodies of an actor of several parts; without any, the object's own.
    std::vector<Ref<SpeculativeRigidbody>> bodyRigidbodies;
    int NumBodyRigidbodies() const;
    SpeculativeRigidbody* GetBodyRigidbody(int index) const;

    // Invulnerability.
    bool vulnerable = true;         // by itself, if nobody protects it
    bool PreventAllDamage = false;  // but for unstoppable hits
    bool usesInvulnerabilityPeriod = false;
    float invulnerabilityPeriod = 0.5f;
    bool useFortunesFavorInvulnerability = false;

    // With the invulnerable frames of the animation.
    bool IsVulnerable() const;
    // Several may protect it at once: each gives its own reason, and ends only that.
    void SetIsVulnerable(bool value, std::string_view reason) { m_isUnprotected.SetOverride(reason, value); }
    bool CanCurrentlyBeKilled() const { return IsVulnerable() && !PreventAllDamage && minimumHealth <= 0; }
    // Of several periods the longest counts.
    void TriggerInvulnerabilityPeriod(float overrideTime = -1);
    // Whatever protects it, as for a death that nothing shall prevent.
    void EndAllInvulnerability();

    // How a hit shows.
    bool flashesOnDamage = true;
    bool incorporealityOnDamage = false;  // for as long as nothing else hurts it
    bool shakesCameraOnDamage = false;
    ScreenShakeSettings cameraShakeOnDamage;
    std::vector<Ref<spkBaseSprite>> bodySprites;

    // A hit on the body's collider of that number may make this sprite alone flash.
    void RegisterBodySprite(spkBaseSprite* sprite, bool flashIndependentlyOnDamage = false, int flashPixelCollider = 0);
    // What the outline's colour is after the flash.
    void UpdateCachedOutlineColor(Material* material, Color color);
    void EndFlashEffects();
    void EndIncorporealityOnHit();
    bool IsIncorporeal() const { return m_isIncorporeal; }  // after a hit

    // Death.
    bool persistsOnDeath = false;
    bool ManualDeathHandling = false;  // another component plays the death and calls DeathAnimationComplete
    bool SuppressDeathSounds = false;
    bool DisableStickyFriction = false;
    Ref<GameObject> deathEffect;
    std::string overrideDeathAudioEvent;
    std::string overrideDeathAnimation;
    bool spawnBulletScript = false;
    float chanceToSpawnBulletScript = 0;
    std::string overrideDeathAnimBulletScript;
    bool noCorpseWhenBulletScriptDeath = false;
    BulletScriptType bulletScriptType = BulletScriptType::OnPreDeath;
    BulletScriptSelector bulletScript;

    void Die(Vector2 finalDamageDirection, bool isMultiplayerSync = false);
    void CallOnPreDeath(Vector2 finalDamageDirection);
    // Who died and was healed can be hurt, and die, again.
    void ReturnToLife();
    std::string GetDeathClip(float damageAngle) const;
    void DeathAnimationComplete(spkSpriteAnimator* spriteAnimator = nullptr, spkSpriteAnimationClip* clip = nullptr);
    // In co-op an enemy's death that needs it is first sent to the host, and ends here when the host's answer arrives.
    void FinalizeDeath(bool needNetSanyc, Vector2 finalDamageDirection);
    void ManualDestroy();
    void DieSpawnBullet();
    void DieSpawnBulletForNet(const BulletScriptSelector& deathBulletScript);

    // Bosses.
    BossBarType bossHealthBar = BossBarType::None;
    std::string overrideBossName;
    bool forcePreventVictoryMusic = false;
    std::optional<float> OverrideKillCamTime;
    std::optional<Vector2> OverrideKillCamPos;
    bool TrackDuringDeath = false;
    bool SuppressContinuousKillCamBulletDestruction = false;

    bool IsBoss() const { return bossHealthBar != BossBarType::None; }
    bool IsSubboss() const { return bossHealthBar == BossBarType::SubbossBar; }
    bool UsesSecondaryBossBar() const { return bossHealthBar == BossBarType::SecondaryBar; }
    bool UsesVerticalBossBar() const { return bossHealthBar == BossBarType::VerticalBar; }
    bool HasHealthBar() const { return IsBoss() && !IsSubboss() && bossHealthBar != BossBarType::SecretBar; }
    // Takes the boss off its bar; the last one of a room ends the fight's music too.
    void EndBossState(bool triggerKillCam);

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // What the sections keep to themselves, in the same order.
    void WhenBossCreated();
    void Quantize(float& value) const;

    float m_curseHealthMaximum = std::numeric_limits<float>::max();
    Ref<PlayerController> m_player;  // the sibling, from the first frame on
    bool m_isFirstFrame = true;

    // Damage.
    bool IsHitRefused(float damage, bool ignoreInvulnerabilityFrames, const PixelCollider* hitPixelCollider) const;
    bool BossHealthSanityCheck(float rawDamage) const;
    float AmountOf(float damage, const DamageSource& source, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                   bool ignoreInvulnerabilityFrames, bool ignoreDamageCaps);
    float Capped(float amount);
    float TakeFromArmor(float dealt);
    void CountOnColliders(float dealt, PixelCollider* hitPixelCollider);
    void TakeFromHealth(float dealt);
    void ReportToPlayers(float taken, float dealt, const DamageSource& source);
    void DieOfHit(Vector2 direction);
    void StopTimeFor(float dealt) const;
    bool IsProtected() const;
    void ShowInvulnerabilityPeriod(bool isOn);

    OverridableBool m_isUnprotected{true};
    float m_protectedUntil = -1;  // game time
    bool m_isPeriodShown = false;
    float m_damageCap = -1;
    float m_bossDpsCap = -1;
    float m_recentBossDps = 0;

    // How a hit shows.
    void StartFlash(DamageCategory damageCategory, PixelCollider* hitPixelCollider);
    Routine FlashOnHit(DamageCategory damageCategory, Ref<PixelCollider> hitPixelCollider);
    void PlayHurtSounds(DamageCategory damageCategory) const;
    void SoundBlow(float dealt);
    void CryAtTimes();
    void FindMaterialsToFlash(PixelCollider* hitPixelCollider);
    void ShowFlash(float strength);
    void RestoreColors();
    Routine BeIncorporeal();

    static inline int s_hitBarkLimiter = 0;
    static constexpr int kPainToCry = 3;
    int m_pain = 1;  // by the blows since he last cried

    bool m_isFlashing = false;
    bool m_isIncorporeal = false;
    Ref<RunningRoutine> m_flashOnHit;
    Ref<RunningRoutine> m_incorporeality;
    Dictionary<Ref<PixelCollider>, Ref<spkBaseSprite>> m_independentDamageFlashers;
    std::vector<Ref<Material>> m_materialsToFlash;
    std::vector<Ref<Material>> m_outlineMaterialsToFlash;
    std::vector<Color> m_sourceColors;  // of the outlines
    std::vector<Ref<Material>> m_materialsToEnableBrightnessClampOn;

    // Death.
    bool IsFallingIntoPit() const;
    bool PlayDeathAnimation(bool firesPattern);
    bool WaitForDeathAnimation();
    void DeathEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void BulletScriptEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void TellTutorial() const;

    bool m_isCallPreDeath = false;
    bool m_isMultiplayerSyncDie = false;
    Vector2 m_finalDamageDirection;
    // Whatever a death waits for may never come: another clip has taken the place of its own, or the host's answer was
    // lost with the object through which it came. Its room would stay shut.
    void EndDeathBy(float patience);
    float m_endsBy = std::numeric_limits<float>::infinity();  // game time
    bool m_isEndAsked = false;

    // Bosses.
    bool IsAnotherBossAlive() const;

    bool m_endBossStateCalled = false;
};
