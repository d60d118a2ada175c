/*
 * Keeps the firing state of a gun's modules apart from the modules themselves: m_moduleData maps a
 * module to its ModuleShootData, and m_activeBeams holds the states of beams in use. Modules come
 * from the volley if there is one, otherwise from singleModule. When the volley is replaced,
 * ReinitializeModuleData gives the new modules their states and carries over what the former ones
 * were doing. Stats and synergies count only when the owner is a player.
 */
#include "combat/guns/Gun.h"

#include "combat/guns/ActiveAmmunitionData.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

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
      shootAnimation, usesContinuousFireAnimation, reloadAnimation, emptyReloadAnimation, idleAnimation,
      chargeAnimation, dischargeAnimation, emptyAnimation, introAnimation, finalShootAnimation, enemyPreFireAnimation,
      outOfAmmoAnimation, criticalFireAnimation, dodgeAnimation, usesDirectionalIdleAnimations, usesDirectionalAnimator,
      DisablesRendererOnCooldown, muzzleFlashEffects, usesContinuousMuzzleFlash, finalMuzzleFlashEffects,
      CriticalMuzzleFlashEffects, reloadEffects, emptyReloadEffects, activeReloadSuccessEffects,
      activeReloadFailedEffects, light, baseLightIntensity, doesScreenShake, gunScreenShake, directionlessScreenShake,
      shellCasing, shellsToLaunchOnFire, shellCasingOnFireFrameDelay, shellsToLaunchOnReload, reloadShellLaunchFrame,
      clipObject, clipsToLaunchOnReload, reloadClipLaunchFrame, gunSwitchGroup, isAudioLoop, lowersAudioWhileFiring,
      OverrideFinaleAudio, PreventNormalFireAudio, OverrideNormalFireAudioEvent, DuctTapeMergedGunIDs,
      HasEverBeenAcquiredByPlayer);
WORLD_STATIC(Gun::ActiveReloadActivated);
WORLD_STATIC(Gun::ActiveReloadActivatedPlayerTwo);

PlayerController* Gun::OwningPlayer() const { return As<PlayerController>(m_owner); }

float Gun::OwnerStat(PlayerStatsStatType stat) const {
    const PlayerController* player = OwningPlayer();
    // 1 is neutral in a product, so guns without a player can multiply by the result as well.
    return player && player->stats ? player->stats->GetStatValue(stat) : 1;
}

bool Gun::OwnerHasSynergy(CustomSynergyType synergy) const {
    return OwningPlayer() && OwningPlayer()->HasActiveBonusSynergy(synergy);
}

// --- The volley ---

ModuleShootData* Gun::StateOf(const ProjectileModule* module) const {
    // The map is keyed by the module's address, so a copy of a module has no state until it is
    // added. The const_cast only fits the key type, and the lookup changes nothing.
    const Ref<ModuleShootData>* state = m_moduleData.Find(const_cast<ProjectileModule*>(module));
    return state ? state->Get() : nullptr;
}

std::vector<Ref<ProjectileModule>> Gun::Modules() const {
    // A volley hides singleModule completely. The list is a copy, empty when the gun has neither.
    if (Volley()) return Volley()->projectiles;
    return singleModule ? std::vector{singleModule} : std::vector<Ref<ProjectileModule>>();
}

static int TierOf(const ProjectileModule& module, int place) {
    // A clone belongs to the tier of its source, not to its own place: at place 5 with a
    // CloneSourceIndex of 1 it fires in tier 1.
    return module.CloneSourceIndex >= 0 ? module.CloneSourceIndex : place;
}

bool Gun::FiresInTier(const ProjectileModule* module, int place) const {
    return TierOf(*module, place) == m_currentStrengthTier;
}

ProjectileModule* Gun::DefaultModule() const {
    if (!Volley()) return singleModule;
    const std::vector<Ref<ProjectileModule>>& modules = Volley()->projectiles;
    if (modules.empty()) {
        Log::Error("Projectile count = 0, gun name = {0} - {1} - {2}", Name(), gunName, prefabName);
        return nullptr;
    }
    // Picks the first module of the current tier. If no module belongs to that tier, the first of
    // the volley stands in.
    if (Volley()->ModulesAreTiers)
        for (size_t i = 0; i < modules.size(); ++i)
            if (FiresInTier(modules[i], static_cast<int>(i))) return modules[i];
    return modules[0];
}

bool Gun::HasShootStyle(ShootStyle style) const {
    // Looks at the modules of all tiers, not just those that fire now.
    return std::ranges::any_of(Modules(),
                               [style](const Ref<ProjectileModule>& m) { return m && m->shootStyle == style; });
}
// Needs a default module, so the gun must have a volley with modules or a singleModule.
bool Gun::IsAutomatic() const { return DefaultModule()->shootStyle == ShootStyle::Automatic; }
// Needs at least one module, and takes the first one whatever the current tier is.
float Gun::GetPrimaryCooldown() const { return Modules()[0]->cooldownTime; }

void Gun::SetCurrentStrengthTier(int value) {
    m_currentStrengthTier = value;
    // The tier is stored first, so that the recalculation finds the new one on the gun.
    if (PlayerController* player = OwningPlayer(); player && player->stats) player->stats->RecalculateStats(player);
}

void Gun::AddModuleData(const ProjectileModule* module) {
    // An existing state is kept, so calling this twice does not refill a clip.
    if (!module || StateOf(module)) return;
    Ref<ModuleShootData> state = New<ModuleShootData>();
    int clip = module->GetModNumberOfShotsInClip(m_owner);
    // A clip can't hold more than the ammunition left, so the difference counts as fired: with a
    // clip of 10 and 4 rounds, 6 are marked as spent.
    if (ammo < clip) state->numberShotsFired = clip - ammo;
    m_moduleData[const_cast<ProjectileModule*>(module)] = state;
}

void Gun::MoveBeam(ModuleShootData* from, ModuleShootData* to) {
    // The list refers to states, not modules, so a beam that changes its state has to be
    // redirected here too.
    for (Ref<ModuleShootData>& active : m_activeBeams)
        if (active == from) active = to;
}

void Gun::ReinitializeModuleData(ProjectileVolleyData* originalSourceVolley) {
    std::vector<Ref<ProjectileModule>> modules = Modules();
    // First pass: modules without a state get a new one, and a beam that is still firing passes to
    // the module at the same place in the new volley.
    for (size_t i = 0; i < modules.size(); ++i) {
        if (StateOf(modules[i])) continue;
        AddModuleData(modules[i]);
        if (!originalSourceVolley || i >= originalSourceVolley->projectiles.size()) continue;
        ModuleShootData* former = StateOf(originalSourceVolley->projectiles[i]);
        // Only a running beam is worth copying here. Other modules start fresh unless the last
        // pass finds them again by runtimeGuid.
        if (!former || !former->beam) continue;
        ModuleShootData* state = StateOf(modules[i]);
        state->alternateAngleSign = former->alternateAngleSign;
        state->beam = former->beam;
        state->beamKnockbackID = former->beamKnockbackID;
        state->angleForShot = former->angleForShot;
        MoveBeam(former, state);
    }
    // These volleys get states as well, but inherit nothing by place.
    for (const ProjectileVolleyData* volley : {modifiedFinalVolley.Get(), modifiedOptionalReloadVolley.Get()})
        if (volley)
            for (const ProjectileModule* module : volley->projectiles) AddModuleData(module);
    if (!originalSourceVolley) return;
    // What is still the same module goes on as it was.
    for (const ProjectileModule* former : originalSourceVolley->projectiles) {
        Ref<ModuleShootData> state = StateOf(former);
        // An empty runtimeGuid identifies nothing; without this test all modules lacking one would
        // match each other.
        if (!state || former->runtimeGuid.empty()) continue;
        for (const Ref<ProjectileModule>& module : modules) {
            if (module->runtimeGuid != former->runtimeGuid) continue;
            // Must come before the map is changed. The first pass may have moved the beam to the
            // new module's fresh state, and StateOf can only find that state until the next line
            // replaces it.
            if (state->beam) MoveBeam(StateOf(module), state);
            // Shares the former state object itself instead of a copy, so shots fired and all else
            // in it continue. Several modules with the same runtimeGuid then use one state.
            m_moduleData[module] = state;
        }
    }
}

RECORD(ActiveReloadData, damageMultiply, knockbackMultiply, usesOverrideAngleVariance, overrideAngleVariance,
       reloadSpeedMultiplier, ActiveReloadStacks, ActiveReloadIncrementsTier, MaxTier);

RECORD(CharacterCarryPixelOffset, character, carryPixelOffset);
