/*
 * Lists the many settings of a gun for the CLASS macro and gives the bodies of its methods. The
 * small queries at the top build on the others: whether the gun is automatic is read from its
 * default module, and the charge of a gun that recharges like an active item is worked out from
 * m_remainingActiveCooldownAmount. That amount counts down what is still missing, so a full charge
 * is 0 there and 1 in the fraction shown to callers.
 */
#include "combat/Gun.h"

#include "combat/Projectile.h"
#include "combat/ProjectileModule.h"
#include "combat/ProjectileVolleyData.h"
#include "input/InputFunctionInteractKeyType.h"

// The order follows the subject: identity and stat modifiers, the volley and its damage,
// ammunition, reloading, special kinds of gun, offsets and hands, animations, effects, shells and
// clips, and sound. GunInventory counts guns by the gunClass listed here. The running cooldown,
// m_remainingActiveCooldownAmount, is not in the list, whereas the full amount that it is measured
// against, ActiveItemStyleRechargeAmount, is.
CLASS(Gun, PickupObject, gunName, prefabName, gunClass, StarterGunForAchievement, currentGunStatModifiers,
      passiveStatModifiers, currentGunDamageTypeModifiers, ArmorToGainOnPickup, UnswitchableGun, procGunData, rawVolley,
      singleModule, rawOptionalReloadVolley, damageModifier, CanAttackThroughObjects, rampBullets, rampStartHeight,
      rampTime, AppliesHoming, AppliedHomingAngularVelocity, AppliedHomingDetectRadius, UsesBossDamageModifier,
      CustomBossDamageModifier, CanSneakAttack, SneakAttackDamageMultiplier, CanCriticalFire, CriticalChance,
      CriticalDamageMultiplier, CriticalReplacementProjectile, GainsRateOfFireAsContinueAttack,
      RateOfFireMultiplierAdditionPerSecond, ClearsCooldownsLikeAWP, ammo, maxAmmo, CanGainAmmo, LocalInfiniteAmmo,
      RequiresFundsToShoot, CurrencyCostPerShot, UsesRechargeLikeActiveItem, ActiveItemStyleRechargeAmount,
      AdditionalClipCapacity, reloadTime, AdditionalReloadMultiplier, CanReloadNoMatterAmmo, GoopReloadsFree,
      LocalActiveReload, activeReloadData, blankDuringReload, blankReloadRadius, reflectDuringReload,
      blankKnockbackPower, blankDamageToEnemies, blankDamageScalingOnEmptyClip, ObjectToInstantiateOnReload, IsTrickGun,
      TrickGunAlternatesHandedness, alternateVolley, alternateShootAnimation, alternateReloadAnimation,
      alternateIdleAnimation, alternateSwitchGroup, IsHeroSword, HeroSwordDoesntBlank, IsLuteCompanionBuff,
      IsUndertaleGun, MovesPlayerForwardOnChargeFire, LockedHorizontalOnCharge, LockedHorizontalCenterFireOffset,
      LockedHorizontalOnReload, barrelOffset, muzzleOffset, chargeOffset, reloadOffset, carryPixelOffset,
      carryPixelUpOffset, carryPixelDownOffset, leftFacingPixelOffset, UsesPerCharacterCarryPixelOffsets,
      PerCharacterPixelOffsets, gunHandedness, overrideOutOfAmmoHandedness, additionalHandState, gunPosition, forceFlat,
      preventRotation, IgnoresAngleQuantization, PreventOutlines, OnlyUsesIdleInWeaponBox, SuppressLaserSight,
      thrownObject, shootAnimation, usesContinuousFireAnimation, reloadAnimation, emptyReloadAnimation, idleAnimation,
      chargeAnimation, dischargeAnimation, emptyAnimation, introAnimation, finalShootAnimation, enemyPreFireAnimation,
      outOfAmmoAnimation, criticalFireAnimation, dodgeAnimation, usesDirectionalIdleAnimations, usesDirectionalAnimator,
      DisablesRendererOnCooldown, muzzleFlashEffects, usesContinuousMuzzleFlash, finalMuzzleFlashEffects,
      CriticalMuzzleFlashEffects, reloadEffects, emptyReloadEffects, activeReloadSuccessEffects,
      activeReloadFailedEffects, light, baseLightIntensity, doesScreenShake, gunScreenShake, directionlessScreenShake,
      shellCasing, shellsToLaunchOnFire, shellCasingOnFireFrameDelay, shellsToLaunchOnReload, reloadShellLaunchFrame,
      clipObject, clipsToLaunchOnReload, reloadClipLaunchFrame, gunSwitchGroup, isAudioLoop, lowersAudioWhileFiring,
      OverrideFinaleAudio, PreventNormalFireAudio, OverrideNormalFireAudioEvent, DuctTapeMergedGunIDs,
      HasEverBeenAcquiredByPlayer);

// Judges by the default module alone, so another module of the volley with a different shootStyle
// does not change the answer. The module is used without a null check, so the gun must have a
// default module before this is asked.
bool Gun::IsAutomatic() const { return DefaultModule()->shootStyle == ShootStyle::Automatic; }

// Passes on the whole recharge amount as what remains. It goes through the setter and does not
// touch the field itself, so whatever the setter does also holds for a cooldown started here. A
// remainder equal to the whole amount is a charge of 0 in CurrentActiveItemChargeAmount.
void Gun::TriggerActiveCooldown() { SetRemainingActiveCooldownAmount(ActiveItemStyleRechargeAmount); }

// Turns what remains into the part already charged, from 0 for just used to 1 for ready. With
// ActiveItemStyleRechargeAmount at 200 and 50 remaining, it gives 1 - 50 / 200 = 0.75. The
// recharge amount is the divisor, so it must be above zero for a gun that is asked this.
float Gun::CurrentActiveItemChargeAmount() const {
    // The clamp matters when the remainder lies outside the range from 0 to the full amount. With
    // an amount of 200, a remainder of 250 would give -0.25 and becomes 0, and one of -20 would
    // give 1.1 and becomes 1.
    return std::clamp(1 - m_remainingActiveCooldownAmount / ActiveItemStyleRechargeAmount, 0.0f, 1.0f);
}

// The answer is fixed and reads no state of the gun, so it is the same whether the gun lies on the
// ground or is held.
InputFunctionInteractKeyType Gun::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }

void Gun::Initialize(GameActor* owner) { NotBuiltYet(); }
bool Gun::OwnerHasSynergy(CustomSynergyType synergy) const { return NotBuiltYet(); }
Gun::AttackResult Gun::Attack(const ProjectileData* overrideProjectileData, GameObject* overrideBulletObject) {
    return NotBuiltYet();
}
bool Gun::ContinueAttack(bool canAttack, const ProjectileData* overrideProjectileData) { return NotBuiltYet(); }
bool Gun::CeaseAttack(bool canAttack, const ProjectileData* overrideProjectileData) { return NotBuiltYet(); }
bool Gun::IsCharging() const { return NotBuiltYet(); }
bool Gun::HasChargedProjectileReady() const { return NotBuiltYet(); }
float Gun::GetChargeFraction() const { return NotBuiltYet(); }
void Gun::ClearCooldowns() { NotBuiltYet(); }
void Gun::OnPrePlayerChange() { NotBuiltYet(); }
void Gun::ForceFireProjectile(Projectile* targetProjectile) { NotBuiltYet(); }
void Gun::TriggerTemporaryBoost(float damageMultiplier, float scaleMultiplier, float duration, bool oneShot) {
    NotBuiltYet();
}
void Gun::ReinitializeModuleData(ProjectileVolleyData* originalSourceVolley) { NotBuiltYet(); }
// IsAutomatic uses the result at once, without a null check, so a gun that can be asked whether it
// is automatic must get a module from here.
ProjectileModule* Gun::DefaultModule() const { return NotBuiltYet(); }
bool Gun::HasShootStyle(ShootStyle style) const { return NotBuiltYet(); }
float Gun::GetPrimaryCooldown() const { return NotBuiltYet(); }
void Gun::SetCurrentStrengthTier(int value) { NotBuiltYet(); }
int Gun::CurrentAmmo() const { return NotBuiltYet(); }
int Gun::AdjustedMaxAmmo() const { return NotBuiltYet(); }
bool Gun::InfiniteAmmo() const { return NotBuiltYet(); }
void Gun::GainAmmo(int amt) { NotBuiltYet(); }
void Gun::GainAmmo(Gun* g) { NotBuiltYet(); }
void Gun::LoseAmmo(int amt) { NotBuiltYet(); }
void Gun::RegisterNewCustomAmmunition(ActiveAmmunitionData* ammodata) { NotBuiltYet(); }
int Gun::ClipShotsRemaining() const { return NotBuiltYet(); }
void Gun::SetClipShotsRemaining(int value) { NotBuiltYet(); }
int Gun::ClipCapacity() const { return NotBuiltYet(); }
bool Gun::IsEmpty() const { return NotBuiltYet(); }
void Gun::MoveBulletsIntoClip(int numBullets) { NotBuiltYet(); }
// The value is in the units of ActiveItemStyleRechargeAmount and says how much is still missing,
// not how much is charged. TriggerActiveCooldown passes the full amount.
void Gun::SetRemainingActiveCooldownAmount(float value) { NotBuiltYet(); }
void Gun::ApplyActiveCooldownDamage(PlayerController* owner, float damageDone) { NotBuiltYet(); }
bool Gun::Reload() { return NotBuiltYet(); }
void Gun::ForceImmediateReload(bool forceImmediate) { NotBuiltYet(); }
bool Gun::ReloadIsFree() const { return NotBuiltYet(); }
float Gun::AdjustedReloadTime() const { return NotBuiltYet(); }
void Gun::ClearReloadData() { NotBuiltYet(); }
float Gun::HandleAimRotation(Vector3 ownerAimPoint, bool limitAimSpeed, float aimTimeScale) { return NotBuiltYet(); }
bool Gun::ShouldDoLaserSight() const { return NotBuiltYet(); }
GunHandedness Gun::Handedness() const { return NotBuiltYet(); }
bool Gun::IsForwardPosition() const { return NotBuiltYet(); }
IntVector2 Gun::GetCarryPixelOffset(PlayableCharacters id) const { return NotBuiltYet(); }
Transform* Gun::SecondaryHandAttachPoint() const { return NotBuiltYet(); }
void Gun::UpdateAttachTransform() { NotBuiltYet(); }
void Gun::HandleSpriteFlip(bool flipped) { NotBuiltYet(); }
void Gun::AddAdditionalFlipTransform(Transform* t) { NotBuiltYet(); }
spkBaseSprite* Gun::GetSprite() const { return NotBuiltYet(); }
void Gun::ToggleRenderers(bool value) { NotBuiltYet(); }
void Gun::DespawnVFX() { NotBuiltYet(); }
void Gun::PlayIfExists(const std::string& animName, bool restartIfPlaying) { NotBuiltYet(); }
void Gun::PlayIdleAnimation() { NotBuiltYet(); }
void Gun::HandleShootAnimation(ProjectileModule* module) { NotBuiltYet(); }
void Gun::HandleShootEffects(ProjectileModule* module) { NotBuiltYet(); }
void Gun::HandleRizovoriv(float fullDodgeTime) { NotBuiltYet(); }
void Gun::TransformToTargetGun(Gun* targetGun) { NotBuiltYet(); }
bool Gun::IsPreppedForThrow() const { return NotBuiltYet(); }
Transform* Gun::ThrowPrepTransform() { return NotBuiltYet(); }
void Gun::ThrowGun() { NotBuiltYet(); }
void Gun::ThrowGunForNet() { NotBuiltYet(); }
DebrisObject* Gun::DropGun(float dropHeight) { return NotBuiltYet(); }
DebrisObject* Gun::DropInstance(PlayerController* player) { return NotBuiltYet(); }
void Gun::RegisterMinimapIcon() { NotBuiltYet(); }
void Gun::GetRidOfMinimapIcon() { NotBuiltYet(); }
void Gun::CopyStateFrom(Gun* other) { NotBuiltYet(); }
std::string Gun::DisplayName() const { return NotBuiltYet(); }
void Gun::Pickup(PlayerController* player) { NotBuiltYet(); }
void Gun::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void Gun::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
float Gun::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void Gun::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void Gun::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void Gun::Interact(PlayerController* interactor) { NotBuiltYet(); }
std::string Gun::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) { return NotBuiltYet(); }
void Gun::Share(PlayerController* interactor) { NotBuiltYet(); }
void Gun::WhenCreated() { NotBuiltYet(); }
void Gun::WhenEnabled() { NotBuiltYet(); }
void Gun::EachFrame() { NotBuiltYet(); }
void Gun::WhenDisabled() { NotBuiltYet(); }
void Gun::WhenDestroyed() { NotBuiltYet(); }
