/*
 * Runs the trigger: Attack opens a pull, ContinueAttack goes on with it while held, and
 * CeaseAttack closes it. Each hands the modules to a Handle method, which takes those that are
 * ready and acts by shoot style. An ordinary shot goes through Fire, which shoots, takes ammo and
 * starts a cooldown routine; IsReady keeps the module out until that ends. m_isCurrentlyFiring
 * marks an open pull, while clip, burst and charge are counted in each module's state. In a
 * session each stage is also told to the other machine, which replays it on its copy.
 */
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/ToldGun.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/PeersFrame.h"
#include "core/UsualFrames.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

// The gun of this machine's player in a session; its trigger is told to the other one, whose copy of the gun answers in
// a frame as long as his own.
static const PlayerEvent<ToldGun> s_startFire({3942434689, 1188761280}, [](PlayerController* player,
                                                                           const ToldGun& told) {
    // The peer's frame length holds until the handler returns, so the whole call runs with it. A
    // second gun is driven directly, the main one through the player; if there is no copy, the
    // message is dropped.
    const PeersFrame frame(told.frameTime);
    if (Gun* gun = told.CopyOf(*player)) told.isSecond ? void(gun->Attack()) : player->RemotePlayerStartFire();
});
static const PlayerEvent<ToldGun, bool> s_continueFire({4216992257, 12668219}, [](PlayerController* player,
                                                                                  const ToldGun& told, bool canAttack) {
    const PeersFrame frame(told.frameTime);
    if (Gun* gun = told.CopyOf(*player))
        told.isSecond ? void(gun->ContinueAttack(canAttack)) : player->RemotePlayerContinueFire(canAttack);
});
static const PlayerEvent<ToldGun, bool> s_stopFire({3988337859, 223571540}, [](PlayerController* player,
                                                                               const ToldGun& told, bool canAttack) {
    const PeersFrame frame(told.frameTime);
    if (Gun* gun = told.CopyOf(*player))
        told.isSecond ? void(gun->CeaseAttack(canAttack)) : player->RemotePlayerStopFire(canAttack);
});

// --- Which modules fire ---

bool Gun::IsReady(const ProjectileModule* module) const {
    // A module without a state is never ready, so callers that have passed this test can use
    // StateOf without asking for null.
    const ModuleShootData* state = StateOf(module);
    return state && !state->needsReload && !state->onCooldown;
}

// By damage, from the first shot of a pull on; what else fires in that pull still has its turn.
static bool IsRecharging(const Gun& gun) {
    return gun.UsesRechargeLikeActiveItem && gun.RemainingActiveCooldownAmount() > 0;
}

// Once a pull has begun: a gun that is taped on doesn't wait for the other one.
static bool Waits(const Gun& gun, const ProjectileModule& module) {
    return IsRecharging(gun) && !module.IsDuctTapeModule;
}

// The last shots of a clip may have a volley of their own.
std::vector<Ref<ProjectileModule>> Gun::ModulesToFire() const {
    const ProjectileModule* module = DefaultModule();
    bool isFinal = modifiedFinalVolley && module->HasFinalVolleyOverride() && StateOf(module) &&
                   module->IsFinalShot(StateOf(module), m_owner);
    return isFinal ? modifiedFinalVolley->projectiles : Modules();
}

// Mid burst means at least one shot out and at least one to come: with a burstShotCount of 3,
// counts of 1 and 2 qualify, 0 and 3 don't. It has to run after the shots, since they move the
// counter.
void Gun::UpdateMidBurst() {
    m_midBurstFire = std::ranges::any_of(Modules(), [this](const Ref<ProjectileModule>& module) {
        return module->shootStyle == ShootStyle::Burst && StateOf(module) &&
               StateOf(module)->numberShotsFiredThisBurst > 0 &&
               StateOf(module)->numberShotsFiredThisBurst < module->burstShotCount;
    });
}

void Gun::RollCritical() {
    if (!CanCriticalFire) return;
    // Coolness counts in hundredths, so 5 adds 0.05. A stealthed owner adds 10 instead, far above
    // any roll from 0 to 1.
    float chance = CriticalChance +
                   (m_owner && m_owner->IsStealthed() ? 10 : static_cast<float>(PlayerStats::GetTotalCoolness()) / 100);
    // Taken out before the roll, so a forced critical is used up even where the roll would have
    // won. A lost roll leaves m_isCritting as it was.
    bool isForced = std::exchange(ForceNextShotCritical, false);
    if (Random::Value() < chance || isForced) m_isCritting = true;
}

namespace {
// Beams and charges are left out, so a tier made of them doesn't cost the other tiers a shot.
bool FiresShots(const ProjectileModule& module) {
    using enum ProjectileModuleShootStyle;
    return module.shootStyle != Beam && module.shootStyle != Charged;
}

// All tiers spend their clips together.
struct TierClips {
    std::vector<ProjectileModule*> others;  // ready, but not of the current tier
    bool hasShot = false;                   // the current tier

    std::vector<ProjectileModule*> ToSpend() const { return hasShot ? others : std::vector<ProjectileModule*>(); }
};
}  // namespace

// --- The pull ---

void Gun::ReportUnloaded(const char* error) const {
    std::string states;
    for (const ProjectileModule* module : Modules())
        states += !StateOf(module) ? " none" : StateOf(module)->needsReload ? " empty" : " loaded";
    Log::Message("{0} of {1}: modules{2}, {3} shots, reloads in {4}", Name(), m_owner ? m_owner->Name() : "nobody",
                 states, ammo, reloadTime);
    Log::Error("{0}", error);
}

Gun::AttackResult Gun::Attack(const ProjectileData* overrideProjectileData, GameObject* overrideBulletObject) {
    if (m_isCurrentlyFiring && m_midBurstFire) return AttackResult::Fail;
    if (!std::exchange(m_hasSetSwitch, true) && !gunSwitchGroup.empty())
        Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
    m_playedEmptyClipSound = false;
    m_continuousAttackTime = 0;
    if (m_isReloading) {
        Reload();
        return AttackResult::Reload;
    }
    // Whoever presses again before he has let go keeps his beam, and has no second one.
    if (m_isCurrentlyFiring && !m_activeBeams.empty())
        return ContinueAttack(true, overrideProjectileData) ? AttackResult::Success : AttackResult::Fail;
    ammo = std::max(ammo, 0);
    if (CurrentAmmo() == 0 && !InfiniteAmmo()) {
        HandleOutOfAmmo();
        return AttackResult::Empty;
    }
    if (CurrentAmmo() == 0 && IsBroken()) return AttackResult::Fail;
    // Asked once a call; the methods below read the cached answer, so the modules of one pull
    // agree on it.
    m_cachedIsGunBlocked = IsGunBlocked();
    m_isCurrentlyFiring = true;
    RollCritical();
    // Taken before the shots change the gun, but sent only at the end, so a pull that comes to
    // nothing isn't told.
    const ToldGun told = ToldGun::Of(*this);
    if (IsHeroSword) {
        SlashHeroSword();
    } else {
        // With a reloadTime above 0 the pull closes here and the gun reloads; at 0 it goes on and
        // tries to fire in the same pull.
        if (!IsLoaded()) {
            AttemptedFireNeedReload();
            if (reloadTime > 0) {
                m_isCurrentlyFiring = false;
                return AttackResult::OnCooldown;
            }
        }
        // A pull in which nothing fired counts as not begun, so ContinueAttack can try a new one
        // while the trigger is held.
        m_isCurrentlyFiring = HandleInitialGunShoot(ModulesToFire(), overrideProjectileData, overrideBulletObject);
        UpdateMidBurst();
        if (!m_isCurrentlyFiring) return AttackResult::OnCooldown;
    }
    if (lowersAudioWhileFiring) HeldSound::Begin(this, "play_state_volume_lower_01");
    if (PlayerController* player = OwningPlayer()) OnPostFired(player, this);
    s_startFire.Tell(OwningPlayer(), told);
    return AttackResult::Success;
}

bool Gun::HandleInitialGunShoot(const std::vector<Ref<ProjectileModule>>& modules, const ProjectileData* data,
                                GameObject* bullet) {
    if (IsRecharging(*this)) return false;
    bool isTiered = Volley() && Volley()->ModulesAreTiers;
    bool isLoaded = false, hasFired = false, playEffects = true, isTierSeen = false;
    TierClips clips;
    for (size_t i = 0; i < modules.size(); ++i) {
        ProjectileModule* module = modules[i];
        const ModuleShootData* state = StateOf(module);
        if (!state || state->needsReload) continue;
        // Set before the cooldown test: a loaded module that is only cooling down is no reason for
        // the error below.
        isLoaded = true;
        if (!IsReady(module)) continue;
        bool isOfTier = isTiered && !module->IsDuctTapeModule && FiresInTier(module, static_cast<int>(i));
        if (isTiered && !module->IsDuctTapeModule && !isOfTier) {
            clips.others.push_back(module);
            playEffects = false;
            continue;
        }
        // Modules passed over have switched the effects off, so the first of the current tier
        // switches them on again. If the list holds one module of another tier and then two of the
        // current one, the first goes to others, the second gets flash and sound, and the third
        // fires without a show.
        if (isOfTier) playEffects = !std::exchange(isTierSeen, true);
        bool fires = HandleSpecificInitialGunShoot(module, data, bullet, playEffects);
        clips.hasShot |= fires && isOfTier && FiresShots(*module);
        hasFired |= fires;
        playEffects = false;
    }
    // Only after the loop is it known whether the current tier shot, because the others may stand
    // before it in the list.
    for (ProjectileModule* module : clips.ToSpend()) IncrementModuleFireCountAndMarkReload(module, nullptr);
    if (!isLoaded) ReportUnloaded("Trying to shoot a gun without being loaded, should never happen.");
    return hasFired;
}

bool Gun::HandleSpecificInitialGunShoot(ProjectileModule* module, const ProjectileData* data, GameObject* bullet,
                                        bool playEffects) {
    // Charge goes first, so a blocked gun still reaches BeginCharge, while the other styles stop
    // at the test below.
    if (module->shootStyle == ShootStyle::Charged) return BeginCharge(module, playEffects);
    if (m_cachedIsGunBlocked) return false;
    if (module->shootStyle == ShootStyle::Beam) {
        if (playEffects) {
            PlayIfExists(shootAnimation);
            HandleShootEffects(module);
        }
        if (playEffects || AdditionalShootSoundsByModule.Contains(module->runtimeGuid)) PostShot(module, false);
        BeginFiringBeam(module);
        return true;
    }
    if (playEffects) {
        HandleShootAnimation(module);
        ShowShot(module);
    }
    // A module with a sound of its own is heard even when another one has the flash and the clip.
    if (playEffects || AdditionalShootSoundsByModule.Contains(module->runtimeGuid)) PostShot(module, true);
    Fire(module, data, bullet);
    return true;
}

void Gun::Fire(ProjectileModule* module, const ProjectileData* data, GameObject* bullet) {
    // The shot comes first because it raises numberShotsFiredThisBurst, and the cooldown reads
    // that count to choose its length. In a burst of 3, shots 1 and 2 are followed by
    // burstCooldownTime, shot 3 by cooldownTime.
    ShootSingleProjectile(module, data, bullet);
    DecrementAmmoCost(module);
    TriggerModuleCooldown(module);
}

// All that is ready, without a show.
bool Gun::RawFireVolley(ProjectileVolleyData* volley) {
    if (IsRecharging(*this)) return false;
    bool hasFired = false;
    for (size_t i = 0; i < volley->projectiles.size(); ++i) {
        ProjectileModule* module = volley->projectiles[i];
        if (!IsReady(module)) continue;
        if (!volley->ModulesAreTiers || FiresInTier(module, static_cast<int>(i)))
            hasFired |= HandleSpecificInitialGunShoot(module, nullptr, nullptr, false);
        else if (!m_cachedIsGunBlocked)
            IncrementModuleFireCountAndMarkReload(module, nullptr);
    }
    return hasFired;
}

// --- Held ---

bool Gun::ContinueAttack(bool canAttack, const ProjectileData* overrideProjectileData) {
    PlayerController* player = OwningPlayer();
    // Told before the code below can close the pull. Ammo is folded into canAttack, so the peer
    // hears false once this side has run dry.
    if (m_isCurrentlyFiring && !m_isReloading)
        s_continueFire.Tell(player, ToldGun::Of(*this), canAttack && CurrentAmmo() > 0);
    ammo = std::max(ammo, 0);
    if (!m_isCurrentlyFiring) {
        // For these styles a held trigger opens a new pull by itself, say after a reload. A gun
        // that has none of them needs a fresh press.
        bool goesOn = HasShootStyle(ShootStyle::Charged) || HasShootStyle(ShootStyle::Automatic) ||
                      HasShootStyle(ShootStyle::Burst);
        return goesOn && IsLoaded() && !m_isReloading && CurrentAmmo() > 0 && canAttack &&
               Attack(overrideProjectileData) == AttackResult::Success;
    }
    if (m_isReloading) return false;
    if (CurrentAmmo() <= 0) {
        CeaseAttack(false);
        return false;
    }
    // The flag lives for one pull: Attack clears it and the first call with an empty clip sets it,
    // so the click sounds once.
    if (ClipShotsRemaining() == 0 && !std::exchange(m_playedEmptyClipSound, true) && GameManager::AUDIO_ENABLED)
        Audio::Post("Play_WPN_gun_empty_01", gameObject());
    m_cachedIsGunBlocked = IsGunBlocked();
    m_continuousAttackTime += OrvikTime::DeltaTime();
    if (!canAttack || m_cachedIsGunBlocked) HoldFire();
    if (!m_activeBeams.empty() && player && GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::BEAM_WEAPON_FIRE_TIME, OrvikTime::DeltaTime());
    RollCritical();
    if (!IsLoaded()) {
        CeaseAttack(false);
        if (!Volley()) UpdateMidBurst();
        return false;
    }
    bool hasFired = HandleContinueGunShoot(ModulesToFire(), canAttack, overrideProjectileData);
    UpdateMidBurst();
    if (hasFired && player) OnPostFired(player, this);
    return hasFired;
}

// Stops what is seen and heard but leaves m_isCurrentlyFiring alone, so fire can resume without a
// new press once the gun is free again.
void Gun::HoldFire() {
    if (!m_activeBeams.empty())
        ClearBeams();
    else if (isAudioLoop && m_isAudioLooping)
        StopFireSound();
    ClearBurstState();
    StopContinuousMuzzleFlash();
    m_continuousAttackTime = 0;
}

bool Gun::HandleContinueGunShoot(const std::vector<Ref<ProjectileModule>>& modules, bool canAttack,
                                 const ProjectileData* data) {
    bool isTiered = Volley() && Volley()->ModulesAreTiers;
    bool isLoaded = false, hasFired = false, playEffects = true;
    TierClips clips;
    for (size_t i = 0; i < modules.size(); ++i) {
        ProjectileModule* module = modules[i];
        const ModuleShootData* state = StateOf(module);
        if (!state || state->needsReload) continue;
        isLoaded = true;
        // Waits is asked for each module, so a recharging gun holds its own modules back while the
        // taped ones go on.
        if (!IsReady(module) || Waits(*this, *module)) continue;
        bool isOfTier = FiresInTier(module, static_cast<int>(i));
        // Without tiers playEffects can only fall: it ends with the first shot or the first
        // externally added module. With tiers it is decided anew for each module that isn't taped
        // on.
        if (isTiered && !module->IsDuctTapeModule)
            playEffects = isOfTier && !module->isExternalAddedModule;
        else
            playEffects &= !module->isExternalAddedModule;
        if (!isTiered || module->IsDuctTapeModule || isOfTier) {
            bool fires = HandleSpecificContinueGunShoot(module, canAttack, data, playEffects);
            clips.hasShot |= fires && isTiered && isOfTier && FiresShots(*module);
            hasFired |= fires;
        } else {
            clips.others.push_back(module);
        }
        playEffects &= !hasFired;
    }
    for (ProjectileModule* module : clips.ToSpend()) IncrementModuleFireCountAndMarkReload(module, nullptr);
    if (!isLoaded) ReportUnloaded("Attempting to continue fire without being loaded. This should never happen.");
    return hasFired;
}

bool Gun::HandleSpecificContinueGunShoot(ProjectileModule* module, bool canAttack, const ProjectileData* data,
                                         bool playEffects) {
    if (module->shootStyle == ShootStyle::Charged) return ContinueCharge(module, canAttack, data, playEffects);
    if (module->shootStyle == ShootStyle::Beam) return ContinueBeam(module, canAttack, playEffects);
    if (module->shootStyle == ShootStyle::SemiAutomatic || m_cachedIsGunBlocked || !canAttack) return false;
    ModuleShootData* state = StateOf(module);
    // A full count here means that the burst is over and the trigger still held. Set back to 0,
    // the counter makes the next shot number 1 of a new burst.
    if (module->shootStyle == ShootStyle::Burst && state->numberShotsFiredThisBurst >= module->burstShotCount) {
        state->numberShotsFiredThisBurst = 0;
        OnBurstContinued(OwningPlayer(), this);
    }
    if (playEffects) {
        bool isFinal = !finalShootAnimation.empty() && module->IsFinalShot(state, m_owner);
        if (!usesContinuousFireAnimation) PlayIfExists(isFinal ? finalShootAnimation : shootAnimation, true);
        ShowShot(module);
    }
    if (playEffects || AdditionalShootSoundsByModule.Contains(module->runtimeGuid)) PostShot(module, false);
    Fire(module, data);
    return true;
}

// --- The release ---

bool Gun::CeaseAttack(bool canAttack, const ProjectileData* overrideProjectileData) {
    // HandleOutOfAmmo may have made the gun ready to throw. Letting go either throws it, which
    // ends the call, or takes the readiness back.
    if (m_isPreppedForThrow) {
        if (ThrowIfReady()) return true;
        UnprepGunForThrow();
    }
    if (!m_isCurrentlyFiring) return false;
    // The trigger is up but the burst isn't done, so the pull stays open and
    // m_continueBurstInUpdate asks for the rest. With canAttack false the burst is cut off
    // instead.
    if (m_midBurstFire && canAttack) {
        m_continueBurstInUpdate = true;
        return true;
    }
    m_continueBurstInUpdate = false;
    HeldSound::End(this, "play_state_volume_lower_01", "stop_state_volume_lower_01");
    m_isCurrentlyFiring = m_hasDecrementedFunds = false;
    m_continuousAttackTime = 0;
    m_cachedIsGunBlocked = IsGunBlocked();
    RollCritical();
    const ToldGun told = ToldGun::Of(*this);
    // The gun turns back to the angle it was locked to before HandleEndGunShoot runs, so a
    // released charge flies along that angle.
    if (LockedHorizontalOnCharge) {
        gunAngle = m_lockedHorizontalCachedAngle;
        TurnAttachTransform(gunAngle);
    }
    PlayerController* player = OwningPlayer();
    bool hasFired = HandleEndGunShoot(canAttack, overrideProjectileData);
    if (hasFired && MovesPlayerForwardOnChargeFire && player) PushOwnerForward();
    ClearBeams();
    if (usesContinuousFireAnimation && spriteAnimator()) spriteAnimator()->StopAndResetFrame();
    StopContinuousMuzzleFlash();
    if (!m_isReloading && DefaultModule()->GetModNumberOfShotsInClip(m_owner) == 1) m_reloadWhenDoneFiring = true;
    // An unfinished count would shorten the next burst: left at 2 of 3, the next pull would have
    // one shot before the long cooldown.
    for (const ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module)) state->numberShotsFiredThisBurst = 0;
    if (player) OnFinishAttack(player, this);
    s_stopFire.Tell(player, told, canAttack);
    return hasFired;
}

bool Gun::HandleEndGunShoot(bool canAttack, const ProjectileData* data) {
    bool hasFired = false;
    for (ProjectileModule* module : Modules()) {
        if (!IsReady(module) || Waits(*this, *module)) continue;
        // Only charges and beams have something left to do on release; the other styles shoot
        // while the trigger is down.
        if (module->shootStyle == ShootStyle::Charged) {
            hasFired |= ReleaseCharge(module, canAttack, data, !hasFired);
        } else if (module->shootStyle == ShootStyle::Beam) {
            if (!hasFired) PlayIdleAnimation();
            if (StateOf(module)->beam) EndBeam(StateOf(module));
            hasFired = true;
        }
    }
    return hasFired;
}

// --- Clips, cooldowns and bursts ---

void Gun::IncrementModuleFireCountAndMarkReload(ProjectileModule* module,
                                                const ProjectileModuleChargeProjectile* level) {
    ModuleShootData* state = StateOf(module);
    ++state->numberShotsFired;
    ++state->numberShotsFiredThisBurst;
    state->numberShotsActiveReload = std::max(0, state->numberShotsActiveReload - 1);
    if (level && level->DepleteAmmo()) {
        // A level that depletes empties the clips of the other modules as well, so that the gun
        // reloads as one. Taped ones keep theirs.
        for (auto [other, otherState] : m_moduleData) {
            if (other->IsDuctTapeModule) continue;
            otherState->numberShotsFired = other->GetModNumberOfShotsInClip(m_owner);
            otherState->needsReload = true;
        }
    }
    int clip = module->GetModNumberOfShotsInClip(m_owner);
    // The count runs up to the clip size: with 6, the sixth shot asks for a reload. A size of 0 or
    // less never does.
    if (clip > 0 && state->numberShotsFired >= clip) state->needsReload = true;
    if (module->shootStyle != ShootStyle::Charged) module->IncrementShootCount();
}

void Gun::TriggerModuleCooldown(ProjectileModule* module) {
    if (UsesRechargeLikeActiveItem) TriggerActiveCooldown();
    Routines::Start(nullptr, this, HandleModuleCooldown(module));
}

// A wait ends with a picture, and at sixty a second each gun has the rate that it is known for. Where pictures are
// longer or shorter, a shot that comes too late makes the next wait shorter, and one too early longer, so that as many
// shots fall.
static float InPictures(ModuleShootData& state, float wait) {
    constexpr float kUsual = 1 / 60.0f, kRounding = 1e-3f;
    if (std::abs(UsualFrames::Passed() - 1) < kRounding) return wait;
    const float picture = Time::DeltaTime(), now = Time::GameTime();
    // A shot within two pictures of its due time goes on with the old schedule, which makes its
    // error good. One that falls further off starts afresh from now.
    const bool isDue = std::abs(now - state.nextShotTime) < 2 * picture;
    // The trigger is asked in the picture after the wait.
    state.nextShotTime = (isDue ? state.nextShotTime : now) + (std::ceil(wait / kUsual - kRounding) + 1) * kUsual;
    // At thirty pictures a second, a wait of 0.1 from time 10 is six usual pictures and one for
    // the trigger, so the shot is due at 10.117 and 0.082 is returned. It falls at 10.133, still
    // counts as due, and the next is set for 10.233 by a wait of only 0.066.
    return std::max(state.nextShotTime - now - picture - kRounding, 0.0f);
}

// Goes on while the gun is put away.
Routine Gun::HandleModuleCooldown(Ref<ProjectileModule> module) {
    Ref<Gun> self = this;
    ModuleShootData* state = StateOf(module);
    state->onCooldown = true;
    float rate = OwnerStat(PlayerStatsStatType::RateOfFire);
    // With 0.5 more for each second, two seconds of holding raise a rate of 1 to 2 and halve the
    // wait.
    if (GainsRateOfFireAsContinueAttack) rate += RateOfFireMultiplierAdditionPerSecond * m_continuousAttackTime;
    bool isInBurst =
        module->shootStyle == ShootStyle::Burst && state->numberShotsFiredThisBurst < module->burstShotCount;
    float wait = (isInBurst ? module->burstCooldownTime : module->cooldownTime + m_gunCooldownModifier) / rate;
    co_await GameSeconds(InPictures(*state, wait));
    // The gun or the module's state may be gone after the wait, so the pointer from before it
    // can't be used again.
    state = self ? StateOf(module) : nullptr;
    if (!state) co_return;
    state->onCooldown = state->chargeFired = false;
    state->chargeTime = 0;
}

void Gun::ClearCooldowns() {
    for (const ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module)) state->onCooldown = false;
    if (UsesRechargeLikeActiveItem) SetRemainingActiveCooldownAmount(0);
}

void Gun::ClearBurstState() {
    // Only the burst counters fall back to 0. numberShotsFired stays, so shots already out are
    // still missing from the clip.
    m_midBurstFire = m_continueBurstInUpdate = false;
    for (const ProjectileModule* module : Modules())
        if (module->shootStyle == ShootStyle::Burst && StateOf(module)) StateOf(module)->numberShotsFiredThisBurst = 0;
}

void Gun::HandleOutOfAmmo() {
    if (GameManager::AUDIO_ENABLED) Audio::Post("Play_WPN_gun_empty_01", gameObject());
    // A gun that no player holds goes to LeaveEnemy. A player's gun is only made ready here; the
    // throw itself comes from CeaseAttack on release.
    if (!OwningPlayer())
        LeaveEnemy();
    else if (CanBeDropped)
        PrepGunForThrow();
}

void Gun::AttemptedFireNeedReload() {
    Reload();
    if (OwningPlayer()) OnReloadPressed(OwningPlayer(), this, false);
}

void Gun::OnPrePlayerChange() { UnprepGunForThrow(); }
