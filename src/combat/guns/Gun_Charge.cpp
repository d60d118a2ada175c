/*
 * Runs the shots that last longer than one frame: charged shots and beams. A charge starts in
 * BeginCharge, grows with each ContinueCharge and ends there, at the module's own time limit, or
 * in ReleaseCharge. Its progress lives in the module's ModuleShootData: chargeTime picks the
 * level, and lastChargeProjectile is the level whose effects are on show, until ClearChargeEffects
 * resets it. A beam is spawned by BeginFiringBeam, steered and paid for by ContinueBeam, and taken
 * out of m_activeBeams by EndBeam.
 */
#include "actors/AIActor.h"
#include "actors/KnockbackDoer.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/ShotSound.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"

// --- Charges ---

bool Gun::IsCharging() const {
    return m_isCurrentlyFiring && std::ranges::any_of(Modules(), [this](const Ref<ProjectileModule>& module) {
               return module->shootStyle == ShootStyle::Charged && !StateOf(module)->chargeFired;
           });
}

bool Gun::HasChargedProjectileReady() const {
    return m_isCurrentlyFiring && std::ranges::any_of(Modules(), [this](const Ref<ProjectileModule>& module) {
               if (module->shootStyle != ShootStyle::Charged) return false;
               const auto* level = module->GetChargeProjectile(StateOf(module)->chargeTime);
               return level && level->Projectile;
           });
}

float Gun::GetChargeFraction() const {
    // The slowest module decides. With two modules that need 1 and 2 seconds, both charged for 1
    // second, the fractions are 1 and 0.5 and the result is 0.5.
    std::optional<float> least;
    for (const ProjectileModule* module : Modules()) {
        if (module->shootStyle != ShootStyle::Charged || module->LongestChargeTime() <= 0) continue;
        float fraction = Mathf::Clamp01(StateOf(module)->chargeTime / module->LongestChargeTime());
        least = std::min(least.value_or(1), fraction);
    }
    // With no charged module, least is still unset, so the answer is 0 and not a full charge.
    return m_isCurrentlyFiring ? least.value_or(0) : 0;
}

bool Gun::BeginCharge(ProjectileModule* module, bool playEffects) {
    ModuleShootData* state = StateOf(module);
    // The state of the previous charge has to go first: with chargeFired still set, ContinueCharge
    // and ReleaseCharge would return at once.
    state->chargeTime = 0;
    state->chargeFired = false;
    if (!playEffects) return true;
    PlayIfExists(chargeAnimation);
    state->lastChargeProjectile = module->GetChargeProjectile(0);
    HandleChargeEffects(nullptr, state->lastChargeProjectile);
    HandleChargeIntensity(module, state);
    if (GameManager::AUDIO_ENABLED) Audio::Post("Play_WPN_gun_charge_01", gameObject());
    return true;
}

bool Gun::ContinueCharge(ProjectileModule* module, bool canAttack, const ProjectileData* data, bool playEffects) {
    ModuleShootData* state = StateOf(module);
    if (state->chargeFired) return true;
    // The owner's stat scales the time itself, so at 1.5 a level that needs 1.5 seconds is reached
    // after 1 second.
    state->chargeTime += OrvikTime::DeltaTime() * OwnerStat(PlayerStatsStatType::ChargeAmountMultiplier);
    // A maxChargeTime of 0 or less leaves the shot to ReleaseCharge. With a limit of 2, it goes
    // off on the first call with chargeTime at 2 or more. If the owner cannot attack or the barrel
    // is blocked, the charge is held and tried again on the next call.
    if (module->maxChargeTime <= 0 || state->chargeTime < module->maxChargeTime || !canAttack || m_cachedIsGunBlocked) {
        if (playEffects) ShowCharge(module);
        return false;
    }
    if (playEffects) {
        if (!usesContinuousFireAnimation) PlayIfExists(shootAnimation, true);
        // The sound reads lastChargeProjectile, which ClearChargeEffects sets to null, so it has
        // to be posted first.
        if (state->lastChargeProjectile) PostChargedShot(module, false);
        ClearChargeEffects(state);
        ShowShot(module);
    }
    Fire(module, data);
    state->chargeFired = true;
    return true;
}

static int LevelNumber(const ProjectileModule& module, const ProjectileModuleChargeProjectile* level) {
    auto found = std::find(module.chargeProjectiles.begin(), module.chargeProjectiles.end(), level);
    // A level that is null or not in the list gives -1. Callers add to the number, so this case
    // gets an event number too.
    return found == module.chargeProjectiles.end() ? -1 : static_cast<int>(found - module.chargeProjectiles.begin());
}

void Gun::ShowCharge(ProjectileModule* module) {
    ModuleShootData* state = StateOf(module);
    PlayIfExistsAndNotPlaying(chargeAnimation);
    auto* level = module->GetChargeProjectile(state->chargeTime);
    if (level != state->lastChargeProjectile) {
        // BeginCharge uses event 01, so the first level in the list, number 0, gives 02 and the
        // next gives 03. With no level, -1 gives 01.
        if (GameManager::AUDIO_ENABLED)
            Audio::Post(Format("Play_WPN_gun_charge_{0:02}", LevelNumber(*module, level) + 2), gameObject());
        HandleChargeEffects(state->lastChargeProjectile, level);
        state->lastChargeProjectile = level;
    }
    HandleChargeIntensity(module, state);
    if (PlayerController* player = OwningPlayer())
        player->DoSustainedVibration(level && level->Projectile ? Vibration::Strength::Light
                                                                : Vibration::Strength::UltraLight);
}

bool Gun::ReleaseCharge(ProjectileModule* module, bool canAttack, const ProjectileData* data, bool playEffects) {
    ModuleShootData* state = StateOf(module);
    if (state->chargeFired) return false;
    state->chargeTime += OrvikTime::DeltaTime() * OwnerStat(PlayerStatsStatType::ChargeAmountMultiplier);
    const auto* level = module->GetChargeProjectile(state->chargeTime);
    // Released too early, at a level without a projectile, or against a blocked barrel, the charge
    // is lost without a shot and chargeFired stays false.
    if (!canAttack || !level || !level->Projectile || m_cachedIsGunBlocked) {
        if (playEffects) {
            dischargeAnimation.empty() ? PlayIdleAnimation() : PlayIfExists(dischargeAnimation);
            ClearChargeEffects(state);
            if (canAttack && OwningPlayer()) Audio::Post("Play_WPN_gun_fizzle_01", gameObject());
            // An attack was allowed and the level has a projectile, so the blocked barrel is the
            // one reason left for the failure.
            if (canAttack && OwningPlayer() && level && level->Projectile) StrikeObstacle();
        }
        if (module->triggerCooldownForAnyChargeAmount) TriggerModuleCooldown(module);
        return false;
    }
    if (playEffects) {
        if (!usesContinuousFireAnimation) HandleShootAnimation(module);
        PostChargedShot(module, true);
        ShowShot(module);
    }
    // Stands outside the playEffects block, so that level, light and charge sound are reset after
    // a silent shot too. It comes after PostChargedShot, which still needs the level.
    ClearChargeEffects(state);
    Fire(module, data);
    state->chargeFired = true;
    return true;
}

void Gun::PostChargedShot(ProjectileModule* module, bool isRelease) {
    const ModuleShootData* state = StateOf(module);
    const auto* level = state->lastChargeProjectile.Get();
    if (!GameManager::AUDIO_ENABLED) return;
    bool isPrevented = isRelease && PreventNormalFireAudio;
    // A looping sound is started once and left alone while m_isAudioLooping is set; other guns
    // post one for each shot.
    if (!isPrevented && (!isAudioLoop || !m_isAudioLooping)) {
        bool isFinale = module->IsFinalShot(state, m_owner) && !OverrideFinaleAudio;
        std::string event = Format("{0}{1:02}", isFinale ? "Play_WPN_gun_finale_" : "Play_WPN_gun_shot_",
                                   LevelNumber(*module, level) + 1);
        if (isRelease && !isFinale && PickupObjectId == GlobalItemIds::Dudavor && state->chargeTime >= 2)
            event = "Play_WPN_Dudavor_Blast_01";
        SoundShot(*this, *module, event, level);
        m_isAudioLooping = true;
    }
    if (level && level->UsesAdditionalTonewellEvent()) Audio::Post(level->AdditionalTonewellEvent, gameObject());
}

void Gun::ClearChargeEffects(ModuleShootData* state) {
    // A null new level marks the end of the charge, so effects with delayed destruction are
    // removed as well.
    HandleChargeEffects(state->lastChargeProjectile, nullptr);
    if (light) light->intensity = baseLightIntensity;
    state->lastChargeProjectile = nullptr;
    Audio::Post("Stop_WPN_gun_charge_01", gameObject());
}

void Gun::HandleChargeEffects(ProjectileModuleChargeProjectile* oldLevel, ProjectileModuleChargeProjectile* newLevel) {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (oldLevel) {
        // A level with delayed destruction keeps its effects while the next one plays. They are
        // removed later, through the chain of previousChargeProjectile.
        if (!newLevel || !oldLevel->DelayedVFXDestruction()) DestroyPreviousChargeEffectsIfNecessary(oldLevel);
        if (oldLevel->UsesScreenShake() && camera) camera->StopContinuousScreenShake(this);
    }
    if (!newLevel) return;
    // Also written when oldLevel is null, which cuts the chain left by an earlier charge.
    newLevel->previousChargeProjectile = oldLevel;
    Transform* anchor = chargeOffset ? chargeOffset.Get() : muzzleOffset ? muzzleOffset.Get() : barrelOffset.Get();
    if (newLevel->UsesVfx()) {
        newLevel->VfxPool.SpawnAtPosition(anchor->Position() - Vector3(0, 0, 0.1f), gunAngle, anchor, {}, {}, 2.0f,
                                          true);
        // Effects of a hidden gun must stay hidden, so they follow the gun's renderer; with no
        // renderer they are off.
        newLevel->VfxPool.ToggleRenderers(renderer() && renderer()->IsEnabled());
    }
    if (newLevel->ShouldDoChargePoof() && OwningPlayer()) DoChargeCompletePoof();
    if (newLevel->UsesScreenShake() && camera)
        camera->DoContinuousScreenShake(newLevel->ScreenShake, this, OwningPlayer() != nullptr);
}

void Gun::DestroyPreviousChargeEffectsIfNecessary(ProjectileModuleChargeProjectile* level) {
    // Walks back while the earlier level has delayed destruction. With levels A, B and C, and A
    // and B delayed, clearing C removes A, B and C. If B is not delayed, the walk stops at C,
    // because A and B were removed when C began.
    auto* previous = level->previousChargeProjectile.Get();
    if (previous && previous->DelayedVFXDestruction()) DestroyPreviousChargeEffectsIfNecessary(previous);
    if (level->UsesVfx()) level->VfxPool.DestroyAll();
}

// From the light of this level to that of the next one.
void Gun::HandleChargeIntensity(const ProjectileModule* module, const ModuleShootData* state) {
    const auto* level = module->GetChargeProjectile(state->chargeTime);
    if (!light || !level) return;
    auto intensityOf = [this](const ProjectileModuleChargeProjectile* l) {
        return l->UsesLightIntensity() ? l->LightIntensity : baseLightIntensity;
    };
    size_t next = LevelNumber(*module, level) + 1;
    light->intensity = intensityOf(level);
    if (next >= module->chargeProjectiles.size()) return;
    // Example: levels at 1 and 3 seconds with lights 2 and 6. At 1.5 seconds InverseLerp gives
    // 0.25, and the light is 3.
    const auto* nextLevel = module->chargeProjectiles[next].Get();
    light->intensity = Mathf::Lerp(intensityOf(level), intensityOf(nextLevel),
                                   Mathf::InverseLerp(level->ChargeTime, nextLevel->ChargeTime, state->chargeTime));
}

void Gun::DoChargeCompletePoof() {
    // Needs an owner, as the effect is parented to him and centred on his body.
    // UpdateThrowPreparation uses it too.
    GameObject* poof = SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/VFX_DBZ_Charge"));
    if (poof) {
        poof->transform()->SetParent(m_owner->transform());
        poof->transform()->SetPosition(m_owner->specRigidbody()->UnitCenter());
        if (spkBaseSprite* sprite = poof->GetComponent<spkBaseSprite>()) {
            sprite->HeightOffGround = -1;
            sprite->UpdateZDepth();
        }
    }
    if (OwningPlayer()) OwningPlayer()->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

// --- Beams ---

Vector2 Gun::GetBeamAimDirection(float angle) const { return OrvikMathCollege::DegreesToVector(gunAngle + angle); }

void Gun::BeginFiringBeam(ProjectileModule* module) {
    ModuleShootData* state = StateOf(module);
    GameObject* object = SpawnManager::SpawnProjectile(module->GetCurrentProjectile(state, m_owner)->gameObject(),
                                                       m_unroundedBarrelPosition, {}, true);
    Projectile* projectile = object->GetComponent<Projectile>();
    projectile->SetOwner(m_owner);
    LastProjectile = projectile;
    BeamController* beam = object->GetComponent<BeamController>();
    beam->Owner = m_owner;
    beam->Gun = this;
    beam->HitsPlayers = Is<AIActor>(m_owner.Get());
    beam->HitsEnemies = OwningPlayer() != nullptr;
    if (OwningPlayer()) ApplyOwnerStats(projectile);
    if (CameraController* camera = GameManager::Instance()->MainCameraController(); camera && doesScreenShake)
        camera->DoContinuousScreenShake(gunScreenShake, this);

    // The angle is chosen once and kept in the state. ContinueBeam adds it to the current
    // gunAngle, so the beam turns with the gun at a steady offset.
    state->angleForShot = module->GetAngleForShot(state->alternateAngleSign, OwnerStat(PlayerStatsStatType::Accuracy));
    beam->Direction = GetBeamAimDirection(state->angleForShot);
    beam->Origin = m_unroundedBarrelPosition;
    state->beam = beam;
    // -1 stands for no knockback. A real id is needed later to update and end the push, which
    // points against the beam.
    state->beamKnockbackID = -1;
    if (beam->knocksShooterBack && m_owner->knockbackDoer())
        state->beamKnockbackID =
            m_owner->knockbackDoer()->ApplyContinuousKnockback(-beam->Direction, beam->knockbackStrength);
    m_activeBeams.emplace_back(state);
}

bool Gun::ContinueBeam(ProjectileModule* module, bool canAttack, bool playEffects) {
    ModuleShootData* state = StateOf(module);
    if (m_cachedIsGunBlocked) return false;
    // A module without a listed beam, for instance after EndBeam, gets a fresh start here instead
    // of an update.
    if (canAttack && std::count(m_activeBeams.begin(), m_activeBeams.end(), state) == 0)
        return HandleSpecificInitialGunShoot(module, nullptr, nullptr, playEffects);
    BeamController* beam = state->beam;
    if (!beam) return true;
    beam->Direction = GetBeamAimDirection(state->angleForShot);
    beam->Origin = m_unroundedBarrelPosition;
    if (beam->knocksShooterBack && m_owner->knockbackDoer())
        m_owner->knockbackDoer()->UpdateContinuousKnockback(-beam->Direction, beam->knockbackStrength,
                                                            state->beamKnockbackID);
    if (beam->ShouldUseAmmo()) PayForBeam(module, state);
    return true;
}

void Gun::PayForBeam(ProjectileModule* module, ModuleShootData* state) {
    // The sum belongs to the whole gun and carries fractions from frame to frame. With a cost of
    // 4, a fire rate of 1 and frames of 0.125 seconds, each frame adds 0.5. The second frame
    // stands at exactly 1 and pays nothing; the third reaches 1.5, pays 1 and keeps 0.5.
    m_fractionalAmmoUsage +=
        OwnerStat(PlayerStatsStatType::RateOfFire) * OrvikTime::DeltaTime() * static_cast<float>(module->ammoCost);
    if (m_fractionalAmmoUsage <= 1) return;
    int used = Mathf::FloorToInt(m_fractionalAmmoUsage);
    m_fractionalAmmoUsage -= static_cast<float>(used);
    if (!InfiniteAmmo()) ammo = std::max(0, ammo - used);
    // The clip is used up even with infinite ammo, so such a gun still has to reload.
    if (module->numberOfShotsInClip > 0) {
        state->numberShotsFired += used;
        int clip = module->GetModNumberOfShotsInClip(m_owner);
        if (clip > 0 && state->numberShotsFired >= clip) state->needsReload = true;
    }
    DecrementCustomAmmunitions(used);
}

void Gun::EndBeam(ModuleShootData* state) {
    // Taken aside first, because state->beam is set to null before CeaseAttack. By then the gun no
    // longer lists the beam.
    BeamController* beam = state->beam;
    if (m_owner && m_owner->knockbackDoer()) m_owner->knockbackDoer()->EndContinuousKnockback(state->beamKnockbackID);
    state->beamKnockbackID = -1;
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (doesScreenShake && camera) camera->StopContinuousScreenShake(this);
    std::erase(m_activeBeams, state);
    state->beam = nullptr;
    if (beam) beam->CeaseAttack();
}

void Gun::ClearBeams() {
    // EndBeam erases from m_activeBeams, so the loop has to go over a copy.
    for (const Ref<ModuleShootData>& state : std::vector(m_activeBeams)) {
        Ref<BeamController> beam = state->beam;
        EndBeam(state);
        state->beam = beam;  // known until it is gone
    }
    StopFireSound();
}
