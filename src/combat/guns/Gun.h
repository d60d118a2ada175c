#pragma once
#include "combat/guns/GunClass.h"
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"
#include "items/IShareItem.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"
#include "view/ScreenShakeSettings.h"
#include "world/effects/VFXPool.h"

ENUM(GunHandedness, AutoDetect = 0, TwoHanded = 1, OneHanded = 2, HiddenOneHanded = 3, NoHanded = 4);

enum class PlayableCharacters : int;

// How much further out one character carries a gun.
struct CharacterCarryPixelOffset {
    PlayableCharacters character{};
    IntVector2 carryPixelOffset;
};

// What a reload finished at the right moment gives to the next clip.
struct ActiveReloadData {
    float damageMultiply = 1;
    float knockbackMultiply = 1;
    bool usesOverrideAngleVariance = false;
    float overrideAngleVariance = 0;
    float reloadSpeedMultiplier = 1;
    bool ActiveReloadStacks = false;
    bool ActiveReloadIncrementsTier = false;
    int MaxTier = 5;
};

class ActiveAmmunitionData;
class DamageTypeModifier;
class GunWeaponPanelSpriteOverride;
class Light;
class ModuleShootData;
class ProceduralGunData;
class ProjectileModule;
class ProjectileModuleChargeProjectile;
class ProjectileVolleyData;
class StatModifier;
class RoomHandler;
class spkSpriteAnimationClip;
class spkTiledSprite;
enum class CustomSynergyType : int;
enum class PlayerStatsStatType : int;
enum class ProjectileModuleShootStyle : int;
struct CollisionData;
struct ProjectileData;
struct SingleSpawnableGunPlacedObject;

// What a pull of the trigger came to. Only the first one fired; Reload goes on with a reload, Empty has nothing left.
enum class GunAttackResult : int { Success = 0, OnCooldown = 1, Reload = 2, Empty = 3, Fail = 4 };
// Before or behind the body.
ENUM(GunPositionOverride, AutoDetect = 0, Forward = 1, Back = 2);
// Which hands are hidden while the gun is held.
ENUM(AdditionalHandState, None = 0, HidePrimary = 1, HideSecondary = 2, HideBoth = 3);

// A gun: in the hands of a player or an enemy it fires the modules of its volley; without an owner it lies in the world
// to be picked up. The authored volley stays as it is; the owner's items change a copy, and that is what fires.
//
// First comes what is authored, then one gun in the game. Each section at the end has its own source file, the reload
// Gun_Reload.cpp.
class Gun : public PickupObject, public UsualInteractable, public IShareItem {
public:
    using AttackResult = GunAttackResult;
    using ShootStyle = ProjectileModuleShootStyle;

    // --- What it is ---

    std::string gunName = "gun";
    std::string prefabName;  // of its template
    GunClass gunClass = GunClass::NONE;
    bool StarterGunForAchievement = false;
    std::vector<Ref<StatModifier>> currentGunStatModifiers;  // of the holder, while it is in hand
    std::vector<Ref<StatModifier>> passiveStatModifiers;     // while it is carried
    std::vector<Ref<DamageTypeModifier>> currentGunDamageTypeModifiers;
    int ArmorToGainOnPickup = 0;
    bool UnswitchableGun = false;  // the holder can't put it away
    Ref<ProceduralGunData> procGunData;

    // --- What it fires ---

    Ref<ProjectileVolleyData> rawVolley;
    Ref<ProjectileModule> singleModule;                 // instead of a volley
    Ref<ProjectileVolleyData> rawOptionalReloadVolley;  // once, when a reload begins
    int damageModifier = 0;                             // added to the damage of every projectile
    bool CanAttackThroughObjects = false;
    bool rampBullets = false;  // they start high and come down
    float rampStartHeight = 2;
    float rampTime = 1;
    bool AppliesHoming = false;
    float AppliedHomingAngularVelocity = 180;
    float AppliedHomingDetectRadius = 4;
    bool UsesBossDamageModifier = false;
    float CustomBossDamageModifier = -1;  // negative: c_FallbackBossDamageModifier
    static constexpr float c_FallbackBossDamageModifier = 0.8f;
    static inline float s_DualWieldFactor = 0.75f;  // of the damage, when a player holds two guns
    bool CanSneakAttack = false;
    float SneakAttackDamageMultiplier = 3;
    bool CanCriticalFire = false;
    float CriticalChance = 0.1f;
    float CriticalDamageMultiplier = 3;
    Ref<Projectile> CriticalReplacementProjectile;
    bool GainsRateOfFireAsContinueAttack = false;  // while the trigger is held
    float RateOfFireMultiplierAdditionPerSecond = 0;
    bool ClearsCooldownsLikeAWP = false;  // when it is drawn

    // --- Ammunition ---

    int ammo = 25;
    int maxAmmo = -1;
    bool CanGainAmmo = true;
    bool LocalInfiniteAmmo = false;
    bool RequiresFundsToShoot = false;  // it fires money
    int CurrencyCostPerShot = 1;
    bool UsesRechargeLikeActiveItem = false;  // every shot has to be earned by damage
    float ActiveItemStyleRechargeAmount = 100;
    int AdditionalClipCapacity = 0;

    // --- Reloading ---

    float reloadTime = 0;
    float AdditionalReloadMultiplier = 1;
    bool CanReloadNoMatterAmmo = false;
    bool GoopReloadsFree = false;  // while the holder stands in a liquid
    // A second press at the right moment ends the reload and makes the shots stronger: always with this gun, else when
    // an item allows it to the primary or the other player.
    bool LocalActiveReload = false;
    static inline bool ActiveReloadActivated = false;
    static inline bool ActiveReloadActivatedPlayerTwo = false;
    ActiveReloadData activeReloadData;
    bool blankDuringReload = false;  // clears bullets around the holder
    float blankReloadRadius = 1;
    bool reflectDuringReload = false;
    float blankKnockbackPower = 20;
    float blankDamageToEnemies = 0;
    float blankDamageScalingOnEmptyClip = 1;
    Ref<GameObject> ObjectToInstantiateOnReload;

    // Its other form, into which each reload changes it.
    bool IsTrickGun = false;
    bool TrickGunAlternatesHandedness = false;
    Ref<ProjectileVolleyData> alternateVolley;
    std::string alternateShootAnimation;
    std::string alternateReloadAnimation;
    std::string alternateIdleAnimation;
    std::string alternateSwitchGroup;

    // --- Special kinds ---

    bool IsHeroSword = false;  // it slashes
    bool HeroSwordDoesntBlank = false;
    bool IsLuteCompanionBuff = false;  // companions fight better while it fires
    static constexpr float c_LuteCompanionDamageMultiplier = 2;
    static constexpr float c_LuteCompanionScaleMultiplier = 1.75f;
    static constexpr float c_LuteCompanionFireRateMultiplier = 1.5f;
    bool IsUndertaleGun = false;  // the holder's hearts are yellow
    bool MovesPlayerForwardOnChargeFire = false;
    bool LockedHorizontalOnCharge = false;
    float LockedHorizontalCenterFireOffset = -1;
    bool LockedHorizontalOnReload = false;

    // --- How it is held and drawn ---

    Ref<Transform> barrelOffset;  // where shots leave
    Ref<Transform> muzzleOffset;
    Ref<Transform> chargeOffset;
    Ref<Transform> reloadOffset;
    IntVector2 carryPixelOffset;
    IntVector2 carryPixelUpOffset;
    IntVector2 carryPixelDownOffset;
    IntVector2 leftFacingPixelOffset;
    bool UsesPerCharacterCarryPixelOffsets = false;
    std::vector<CharacterCarryPixelOffset> PerCharacterPixelOffsets;
    GunHandedness gunHandedness = GunHandedness::AutoDetect;
    GunHandedness overrideOutOfAmmoHandedness = GunHandedness::AutoDetect;
    ::AdditionalHandState additionalHandState = ::AdditionalHandState::None;
    GunPositionOverride gunPosition = GunPositionOverride::AutoDetect;
    bool forceFlat = false;
    bool preventRotation = false;
    bool IgnoresAngleQuantization = false;
    bool PreventOutlines = false;
    bool OnlyUsesIdleInWeaponBox = false;
    bool SuppressLaserSight = false;

    std::string shootAnimation;
    bool usesContinuousFireAnimation = false;
    std::string reloadAnimation;
    std::string emptyReloadAnimation;
    std::string idleAnimation;
    std::string chargeAnimation;
    std::string dischargeAnimation;
    std::string emptyAnimation;
    std::string introAnimation;
    std::string finalShootAnimation;
    std::string enemyPreFireAnimation;
    std::string outOfAmmoAnimation;
    std::string criticalFireAnimation;
    std::string dodgeAnimation;
    bool usesDirectionalIdleAnimations = false;
    bool usesDirectionalAnimator = false;
    bool DisablesRendererOnCooldown = false;

    // --- What a shot shows and sounds like ---

    VFXPool muzzleFlashEffects;
    bool usesContinuousMuzzleFlash = false;
    VFXPool finalMuzzleFlashEffects;
    VFXPool CriticalMuzzleFlashEffects;
    VFXPool reloadEffects;
    VFXPool emptyReloadEffects;
    VFXPool activeReloadSuccessEffects;
    VFXPool activeReloadFailedEffects;
    Ref<Light> light;  // grows with the charge
    float baseLightIntensity = 0;
    bool doesScreenShake = true;
    ScreenShakeSettings gunScreenShake{1, 1, 0.5f, 0.5f};
    bool directionlessScreenShake = false;
    Ref<GameObject> shellCasing;
    int shellsToLaunchOnFire = 1;
    int shellCasingOnFireFrameDelay = 0;
    int shellsToLaunchOnReload = 0;
    int reloadShellLaunchFrame = 0;
    Ref<GameObject> clipObject;
    int clipsToLaunchOnReload = 0;
    int reloadClipLaunchFrame = 0;

    std::string gunSwitchGroup;  // chooses its sounds
    bool isAudioLoop = false;
    bool lowersAudioWhileFiring = false;
    bool OverrideFinaleAudio = false;  // the last shot sounds like the others
    bool PreventNormalFireAudio = false;
    std::string OverrideNormalFireAudioEvent;

    // --- One gun in the game, and its owner ---

    // Binds a copy to who carries it and makes it ready to fire.
    void Initialize(GameActor* owner);
    GameActor* CurrentOwner() const { return m_owner; }
    bool OwnerHasSynergy(CustomSynergyType synergy) const;
    Event<void(GameActor* owner)> OnInitializedWithOwner;
    bool NoOwnerOverride = false;  // it is held although it isn't its owner's current gun
    bool HasBeenPickedUp = false;
    bool HasEverBeenAcquiredByPlayer = false;
    bool IsMinusOneGun = false;  // items don't change its shots

    // --- The trigger: pulled, held each frame, released ---

    AttackResult Attack(const ProjectileData* overrideProjectileData = nullptr,
                        GameObject* overrideBulletObject = nullptr);
    // Whether it fired, or went on firing.
    bool ContinueAttack(bool canAttack = true, const ProjectileData* overrideProjectileData = nullptr);
    bool CeaseAttack(bool canAttack = true, const ProjectileData* overrideProjectileData = nullptr);
    bool IsFiring() const { return m_isCurrentlyFiring; }
    // Sparks where its barrel is in a wall, or it would seem empty.
    void StrikeObstacle() const;
    bool MidBurstFire() const { return m_midBurstFire; }
    bool IsCharging() const;
    bool HasChargedProjectileReady() const;
    float GetChargeFraction() const;
    bool LuteCompanionBuffActive() const { return IsLuteCompanionBuff && IsFiring(); }
    void ClearCooldowns();
    // Before another gun comes to hand.
    void OnPrePlayerChange();
    // One shot of the module that has this projectile.
    void ForceFireProjectile(Projectile* targetProjectile);
    // More damage and size for new shots, over a time or for one shot.
    void TriggerTemporaryBoost(float damageMultiplier, float scaleMultiplier, float duration, bool oneShot);

    bool ForceNextShotCritical = false;
    Ref<Projectile> LastProjectile;
    int LastShotIndex = -1;  // in its clip
    Event<void(PlayerController* player, Gun* gun)> OnPostFired;
    Event<void(PlayerController* player, Gun* gun)> OnFinishAttack;
    Event<void(PlayerController* player, Gun* gun)> OnBurstContinued;
    // The last answer is fired instead of the projectile.
    Event<Projectile*(Gun* gun, Projectile* projectile, ProjectileModule* module)> OnPreFireProjectileModifier;
    Event<void(Projectile* projectile)> PostProcessProjectile;

    // --- The volley ---

    // With the changes of the owner's items.
    ProjectileVolleyData* Volley() const { return modifiedVolley ? modifiedVolley : rawVolley; }
    Ref<ProjectileVolleyData> modifiedVolley;
    Ref<ProjectileVolleyData> modifiedFinalVolley;
    Ref<ProjectileVolleyData> modifiedOptionalReloadVolley;
    Event<void(ProjectileVolleyData* volley)> PostProcessVolley;
    // After the modified volleys were made anew: the modules that remain keep their state.
    void ReinitializeModuleData(ProjectileVolleyData* originalSourceVolley);

    // The first module, or that of the current tier.
    ProjectileModule* DefaultModule() const;
    bool HasShootStyle(ShootStyle style) const;
    bool IsAutomatic() const;
    float GetPrimaryCooldown() const;
    const Dictionary<Ref<ProjectileModule>, Ref<ModuleShootData>>& RuntimeModuleData() const { return m_moduleData; }
    const std::vector<Ref<ModuleShootData>>& ActiveBeams() const { return m_activeBeams; }
    int CurrentStrengthTier() const { return m_currentStrengthTier; }
    void SetCurrentStrengthTier(int value);
    std::vector<int> DuctTapeMergedGunIDs;                               // guns merged into this one
    Dictionary<std::string, std::string> AdditionalShootSoundsByModule;  // switch groups by runtimeGuid

    // --- Ammunition and clip ---

    // Money counts as the shots that it pays for.
    int CurrentAmmo() const;
    // With the owner's stats.
    int AdjustedMaxAmmo() const;
    bool InfiniteAmmo() const;
    void GainAmmo(int amt);
    // That of another copy, which is merged into this one.
    void GainAmmo(Gun* g);
    void LoseAmmo(int amt);
    Event<void(PlayerController* player, Gun* gun)> OnAmmoChanged;
    void RegisterNewCustomAmmunition(ActiveAmmunitionData* ammodata);

    int ClipShotsRemaining() const;
    void SetClipShotsRemaining(int value);
    int ClipCapacity() const;
    bool IsEmpty() const;  // no module is loaded
    void MoveBulletsIntoClip(int numBullets);

    // The recharge of guns that need damage.
    float RemainingActiveCooldownAmount() const { return m_remainingActiveCooldownAmount; }
    void SetRemainingActiveCooldownAmount(float value);
    float CurrentActiveItemChargeAmount() const;  // 0 to 1
    void TriggerActiveCooldown();
    void ApplyActiveCooldownDamage(PlayerController* owner, float damageDone);
    Event<float(float damage)> ModifyActiveCooldownDamage;

    // --- Reload ---

    // Whether one began. During a reload it is the attempt at an active reload.
    bool Reload();
    void ForceImmediateReload();
    bool IsReloading() const { return m_isReloading; }
    bool ReloadIsFree() const;
    float AdjustedReloadTime() const;
    void ClearReloadData();
    bool HasFiredHolsterShot = false, HasFiredReloadSynergy = false;  // since the last reload
    Event<void(PlayerController* player, Gun* gun)> OnAutoReload;
    // manual tells a press of the button from a reload that the gun began by itself.
    Event<void(PlayerController* player, Gun* gun, bool manual)> OnReloadPressed;
    // For the bullets that a reload reflects.
    Event<float(float damage)> OnReflectedBulletDamageModifier;
    Event<float(float scale)> OnReflectedBulletScaleModifier;

    // --- Aim ---

    float gunAngle = 0;  // degrees, counter-clockwise from the right
    std::optional<float> OverrideAngleSnap;
    // Turns the gun to the point and returns gunAngle.
    float HandleAimRotation(Vector3 ownerAimPoint, bool limitAimSpeed = false, float aimTimeScale = 1);
    bool ShouldDoLaserSight() const;
    spkTiledSprite* LaserSight() const { return m_extantLaserSight; }
    bool LaserSightIsGreen = false, DoubleWideLaserSight = false, ForceLaserSight = false;
    float CustomLaserSightDistance = 30;
    float CustomLaserSightHeight = 0.25f;
    Ref<AIActor> LastLaserSightEnemy;

    // --- In the hands ---

    GunHandedness Handedness() const;
    bool IsForwardPosition() const;
    IntVector2 GetCarryPixelOffset(PlayableCharacters id) const;
    Transform* PrimaryHandAttachPoint() const { return m_localAttachPoint; }
    Transform* SecondaryHandAttachPoint() const;
    // After the gun was given to another parent.
    void UpdateAttachTransform();
    void HandleSpriteFlip(bool flipped);
    // Mirrored together with the gun.
    void AddAdditionalFlipTransform(Transform* t);

    // --- Looks ---

    spkBaseSprite* GetSprite() const;
    int DefaultSpriteID() const { return m_defaultSpriteID; }
    void SetDefaultSpriteID(int value) { m_defaultSpriteID = value; }
    Ref<GunWeaponPanelSpriteOverride> weaponPanelSpriteOverride;
    void ToggleRenderers(bool value);
    void DespawnVFX();
    bool OverrideAnimations = false;  // something else animates the gun
    void PlayIfExists(const std::string& animName, bool restartIfPlaying = false);
    void PlayIdleAnimation();
    void HandleShootAnimation(ProjectileModule* module);
    void HandleShootEffects(ProjectileModule* module);
    // The holder rolls.
    void HandleRizovoriv(float fullDodgeTime);

    // Takes over how the other gun looks and fires.
    void TransformToTargetGun(Gun* targetGun);
    bool DidTransformGunThisFrame = false;

    // --- In the world ---

    bool IsInWorld() const { return m_isThrown; }
    // Out of ammunition, a held trigger readies the gun to be thrown.
    bool IsPreppedForThrow() const;
    Transform* ThrowPrepTransform();
    void ThrowGun();
    // Out of the owner's hands, as the other player's game told.
    void ThrowGunForNet();
    DebrisObject* DropGun(float dropHeight);
    // A new copy in front of the player.
    DebrisObject* DropInstance(PlayerController* player);
    Event<void()> OnDropped;
    void RegisterMinimapIcon();
    void GetRidOfMinimapIcon();
    // What a new copy takes over from the gun that was picked up.
    void CopyStateFrom(Gun* other);

    std::string DisplayName() const override;
    void Pickup(PlayerController* player) override;
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    bool IsCanShare(PlayerController* interactor) override { return true; }
    void Share(PlayerController* interactor) override;

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void BeforeDrawn() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

private:
    using Module = ProjectileModule;

    PlayerController* OwningPlayer() const;
    float OwnerStat(PlayerStatsStatType stat) const;  // 1 without a player
    ModuleShootData* StateOf(const Module* module) const;
    // Of the volley in force, or the single one.
    std::vector<Ref<Module>> Modules() const;
    void ReportUnloaded(const char* error) const;
    void AddModuleData(const Module* module);
    void MoveBeam(ModuleShootData* from, ModuleShootData* to);

    Ref<GameActor> m_owner;
    Dictionary<Ref<Module>, Ref<ModuleShootData>> m_moduleData;
    std::vector<Ref<ModuleShootData>> m_activeBeams;
    int m_currentStrengthTier = 0;

    // --- Trigger ---

    bool IsReady(const Module* module) const;
    bool IsLoaded(const Module* module) const;
    bool IsLoaded() const;
    bool FiresInTier(const Module* module, int place) const;
    bool IsGunBlocked() const;
    void RollCritical();
    std::vector<Ref<Module>> ModulesToFire() const;
    void UpdateMidBurst();
    bool HandleInitialGunShoot(const std::vector<Ref<Module>>& modules, const ProjectileData* data, GameObject* bullet);
    bool HandleContinueGunShoot(const std::vector<Ref<Module>>& modules, bool canAttack, const ProjectileData* data);
    bool HandleEndGunShoot(bool canAttack, const ProjectileData* data);
    bool HandleSpecificInitialGunShoot(Module* module, const ProjectileData* data, GameObject* bullet,
                                       bool playEffects);
    bool HandleSpecificContinueGunShoot(Module* module, bool canAttack, const ProjectileData* data, bool playEffects);
    bool RawFireVolley(ProjectileVolleyData* volley);
    void Fire(Module* module, const ProjectileData* data, GameObject* bullet = nullptr);
    void IncrementModuleFireCountAndMarkReload(Module* module, const ProjectileModuleChargeProjectile* level);
    void TriggerModuleCooldown(Module* module);
    Routine HandleModuleCooldown(Ref<Module> module);
    void ClearBurstState();
    void HandleOutOfAmmo();
    void AttemptedFireNeedReload();
    void StopFireSound();
    void HoldFire();
    void SlashHeroSword();
    void PushOwnerForward() const;
    bool IsBroken() const;
    void PrepGunForThrow();
    void UnprepGunForThrow();
    bool ThrowIfReady();
    void LeaveEnemy();

    bool m_isCurrentlyFiring = false;
    bool m_midBurstFire = false;
    bool m_continueBurstInUpdate = false;
    bool m_cachedIsGunBlocked = false;
    bool m_isCritting = false;
    bool m_playedEmptyClipSound = false;
    bool m_hasDecrementedFunds = false;
    bool m_isAudioLooping = false;
    bool m_hasSetSwitch = false;
    bool m_reloadWhenDoneFiring = false;
    float m_continuousAttackTime = 0;
    float m_lockedHorizontalCachedAngle = -1;
    float m_gunCooldownModifier = 0;

    // --- Charges and beams ---

    bool BeginCharge(Module* module, bool playEffects);
    bool ContinueCharge(Module* module, bool canAttack, const ProjectileData* data, bool playEffects);
    bool ReleaseCharge(Module* module, bool canAttack, const ProjectileData* data, bool playEffects);
    void ShowCharge(Module* module);
    void PostChargedShot(Module* module, bool isRelease);
    void ClearChargeEffects(ModuleShootData* state);
    void HandleChargeEffects(ProjectileModuleChargeProjectile* oldLevel, ProjectileModuleChargeProjectile* newLevel);
    void DestroyPreviousChargeEffectsIfNecessary(ProjectileModuleChargeProjectile* level);
    void HandleChargeIntensity(const Module* module, const ModuleShootData* state);
    void DoChargeCompletePoof();
    void BeginFiringBeam(Module* module);
    bool ContinueBeam(Module* module, bool canAttack, bool playEffects);
    void EndBeam(ModuleShootData* state);
    void PayForBeam(Module* module, ModuleShootData* state);
    void ClearBeams();
    Vector2 GetBeamAimDirection(float angle) const;

    Vector3 m_unroundedBarrelPosition;
    float m_fractionalAmmoUsage = 0;

    // --- Ammunition ---

    void DecrementAmmoCost(Module* module);
    void ApplyCustomAmmunitionsToProjectile(Projectile* projectile);
    void DecrementCustomAmmunitions(int cost);

    std::vector<Ref<ActiveAmmunitionData>> m_customAmmunitions;
    float m_remainingActiveCooldownAmount = 0;

    // --- Shots ---

    void ShootSingleProjectile(Module* module, const ProjectileData* data, GameObject* bullet);
    Projectile* TemplateOf(Module* module, GameObject* bullet);
    float AngleForShot(Module* module, ModuleShootData* state);
    Projectile* SpawnShot(Projectile* prefab, Vector3 offset, float angle);
    void ScaleShot(Projectile* shot, const Module* module, const ModuleShootData* state);
    void ApplyOwnerStats(Projectile* shot) const;
    void PostProcess(Projectile* shot);
    void ReflectBullets(const ProjectileModuleChargeProjectile& level);
    void ApplyHomingToProjectile(Projectile* projectile);

    // --- What a shot shows and sounds like ---

    void PostShot(Module* module, bool isPull);
    void ShowShot(Module* module);
    void SpawnShellCasings();
    Routine SpawnShellCasingsLater(float seconds);
    void SpawnShellCasingAtPosition(Vector3 position);
    Transform* CasingLaunchPoint() const;
    void DoScreenShake();
    void StopContinuousMuzzleFlash();
    void PlayIfExistsAndNotPlaying(const std::string& animName);

    bool m_isContinuousMuzzleFlashOut = false;
    Ref<Transform> m_casingLaunchAttachPoint;

    // --- Set-up ---

    void SetUp();
    void ApplyProcGunData();
    // So that the primary hand is on the parent.
    void FindDefaultLocalPosition();
    void HandleAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void PlayDirectionalIdle();
    void ResetRuntimeData() const;
    void TakeFormOf(const Gun& target);
    void TakeAmmoLimitOf(const Gun& target);
    int TapedAmmo() const;
    void TakeAnimatorOf(const Gun& target);
    void TakeOrbitalsOf(const Gun& target);
    Routine HandleFrameDelayedTransformation();

    bool m_isSetUp = false;
    bool m_preventIdleLoop = false;
    int m_defaultSpriteID = 0;
    Ref<Transform> m_localAttachPoint;
    Ref<Transform> m_offhandAttachPoint;
    Ref<Transform> m_clipLaunchAttachPoint;

    // --- Aim ---

    Vector2 FindAimOrigin(Vector2 aimPoint) const;
    float LimitTurn(float angle, bool limitAimSpeed, float aimTimeScale) const;
    float DisplayedAngle(float angle);
    void TurnAttachTransform(float angle);
    void UpdateLaserSight(float angle, Vector2 direction);
    void MakeLaserSight();
    std::optional<float> CastLaserSight(Vector2 direction);
    void HandleEnemyHitByLaserSight(AIActor* hitEnemy);
    void DespawnLaserSight();
    void DespawnLockOn();

    Ref<Transform> m_attachTransform;  // the parent, which turns
    Vector2 m_localAimPoint;
    float m_prevGunAngleUnmodified = 0;
    Ref<spkTiledSprite> m_extantLaserSight;
    Ref<GameObject> m_extantLockOnSprite;

    // --- In the hands ---

    std::array<Transform*, 3> ShotPoints() const { return {barrelOffset, muzzleOffset, chargeOffset}; }
    void RememberShotPoints();
    void PlaceShotPoints(bool isMirrored);

    std::array<Vector3, 3> m_authoredShotPoints;
    Vector3 m_defaultLocalPosition;
    std::vector<Ref<Transform>> m_childTransformsToFlip;
    mutable std::optional<GunHandedness> m_cachedGunHandedness;

    // --- Reloading ---

    bool HasShotsToReload();
    bool HaveAmmoToReloadWith();
    void PotentialShuffleAmmoForLargeClipGuns();
    void ReloadForFree();
    void ShowReload();
    void BeginPlayerReload(PlayerController* player);
    Routine HandleReload();
    void FinishReload(bool activeReload, bool silent);
    void SwapTrickForms();
    void RefillClips(bool activeReload);
    void StackActiveReload(bool activeReload);
    void OnActiveReloadPressed(PlayerController* player, Gun* gun, bool manual);
    void OnActiveReloadSuccess();
    void HandleActiveReloadEffects(bool activeReload);
    void ClearOptionalReloadVolleyCooldownAndReloadData();
    ProjectileVolleyData* OptionalReloadVolley() const;
    void SpawnClipAtPosition(Vector3 position);
    const std::string& CurrentReloadAnimation() const;

    bool m_isReloading = false;
    bool m_canAttemptActiveReload = false;
    bool m_hasDoneSingleReloadBlankEffect = false;
    float m_reloadElapsed = 0;
    int m_sequentialActiveReloads = 0;

    // --- Frame ---

    void UpdateInWorld();
    void UpdateReload();
    void ReloadByItself();
    bool IsShowingShot() const;
    void BlankDuringReload();
    void UpdateThrowPreparation();

    // --- Close combat ---

    Routine HandleSlash();
    void HandleHeroSwordSlash(std::vector<Ref<SpeculativeRigidbody>>& alreadyHit, Vector2 arcOrigin, int slashId);
    void SlashBullets(Vector2 arcOrigin, float radius, int slashId);
    void SlashProps(std::vector<Ref<SpeculativeRigidbody>>& alreadyHit, Vector2 arcOrigin, float radius);
    bool IsWithinArc(Vector2 direction, float arcAngle) const;
    void DealDamageToEnemiesInArc(Vector2 arcOrigin, float arcAngle, float arcRadius, float overrideDamage,
                                  float overrideForce, std::vector<Ref<SpeculativeRigidbody>>* alreadyHit = nullptr);
    std::optional<Vector2> FindArcContact(AIActor* enemy, Vector2 arcOrigin, float arcAngle, float arcRadius) const;
    float DealSwordDamageToEnemy(AIActor* targetEnemy, Vector2 arcOrigin, Vector2 contact, float angle,
                                 float overrideDamage, float overrideForce);
    bool ClearsTheWay(SpeculativeRigidbody* body, Vector2 direction) const;

    float m_heroSwordCooldown = 0;

    // --- In the world ---

    static constexpr float kPrepTime = 1.2f;
    Vector3 ThrowPrepPosition();
    Vector3 ThrowPoint();
    void CarryInProjectile(Projectile* projectile);
    void HandleThrownGunBecameDebris(DebrisObject* debris);
    void HandleThrownGunGrounded(DebrisObject* debris);
    void OnTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData* collision);
    bool Invites(PlayerController*) const override { return LiesAbout(); }
    float OutlineDistance() const override { return 0.1f; }
    void ShowBlackOutline();
    bool IsHeldBySomebody() const;
    void CreateAmp();
    void PostRigidbodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);
    Routine HandleTemporaryBoost(float damageMultiplier, float scaleMultiplier, float duration, bool oneShot);

    bool m_isThrown = false;
    bool m_thrownOnGround = false;
    bool m_isPreppedForThrow = false;
    float m_prepThrowTime = -0.3f;
    Ref<Transform> m_throwPrepTransform;
    Ref<RoomHandler> m_minimapIconRoom;
    Ref<GameObject> m_instanceMinimapIcon;
    InterfaceRef<SingleSpawnableGunPlacedObject> m_extantAmp;
};
