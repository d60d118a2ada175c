/*
 * Takes a gun from the press of reload to a full clip. Reload checks that shots are missing and
 * can be replaced, raises m_isReloading and starts HandleReload, which waits out
 * AdjustedReloadTime frame by frame. A second press reaches OnActiveReloadPressed and can end the
 * wait early. Both ways meet in FinishReload, where RefillClips sets the shot counts and
 * m_isReloading falls. That flag is the shared signal: whoever clears it also stops the waiting
 * routine at its next frame.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/ChamberGunProcessor.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/SilencerInstance.h"
#include "items/passive/CogOfBattleItem.h"
#include "items/synergies/GunFormeSynergyProcessor.h"
#include "net/PlayerEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// --- Whether there is anything to reload ---

bool Gun::ReloadIsFree() const { return GoopReloadsFree && m_owner && m_owner->CurrentGoop(); }

// Two such clips never hold more than this each.
void Gun::PotentialShuffleAmmoForLargeClipGuns() {
    constexpr int kLargeClip = 100;
    if (!Volley()) return;
    // How far a clip is over the limit. With 250 shots to a clip this is 150, and marking 150 as
    // fired leaves 100. A clip from which more has already been fired keeps its higher count.
    auto excess = [this](const ProjectileModule* module) {
        return module->GetModNumberOfShotsInClip(m_owner) - kLargeClip;
    };
    auto large = std::ranges::count_if(Volley()->projectiles, [&](const Ref<ProjectileModule>& module) {
        return !module->ignoredForReloadPurposes && excess(module) > 0;
    });
    if (large < 2) return;
    for (const ProjectileModule* module : Volley()->projectiles)
        if (ModuleShootData* state = StateOf(module); state && excess(module) > 0)
            state->numberShotsFired = std::max(state->numberShotsFired, excess(module));
}

// Asks whether ammunition is left outside the clips, since ammo also counts the rounds in them.
// With a clip of 10, 4 fired and ammo 6, all 6 rounds are already loaded and the answer is no;
// with ammo 7 it is yes. One module that already holds everything is enough for a no. The call can
// change shot counts, because it shuffles large clips first.
bool Gun::HaveAmmoToReloadWith() {
    PotentialShuffleAmmoForLargeClipGuns();
    if (CanReloadNoMatterAmmo) return true;
    return std::ranges::none_of(Modules(), [this](const Ref<ProjectileModule>& module) {
        if (Volley() && (module->ignoredForReloadPurposes || module->IsDuctTapeModule)) return false;
        if (Volley() && Volley()->ModulesAreTiers && module != DefaultModule()) return false;  // it doesn't fire
        const ModuleShootData* state = StateOf(module);
        return state && module->GetModNumberOfShotsInClip(m_owner) - state->numberShotsFired >= ammo;
    });
}

bool Gun::HasShotsToReload() {
    bool isFree = ReloadIsFree();
    bool anyFired = std::ranges::any_of(Modules(), [this](const Ref<ProjectileModule>& module) {
        return StateOf(module) && StateOf(module)->numberShotsFired != 0;
    });
    if (!anyFired) return false;
    if (isFree) return true;
    // With a volley only an empty gun is refused here, and HaveAmmoToReloadWith judges module by
    // module.
    if (Volley() ? ammo == 0 : ClipShotsRemaining() == ammo) return false;
    return HaveAmmoToReloadWith();
}

// --- The beginning ---

static const PlayerEvent<> s_reload({3827274479, 3872254946}, &PlayerController::RemotePlayerReload);

bool Gun::Reload() {
    // While the reload animation still plays, the sword cannot clear bullets again, so its length
    // is the pause between two blanks. This branch never starts a reload and returns false.
    bool isReloadShown = spriteAnimator() && spriteAnimator()->IsPlaying(reloadAnimation);
    if (IsHeroSword && !HeroSwordDoesntBlank && !m_isCurrentlyFiring && !isReloadShown) {
        SilencerInstance::DestroyBulletsInRange(m_owner->specRigidbody()->HitboxPixelCollider()->UnitCenter(),
                                                blankReloadRadius, true, false);
        PlayIfExists(reloadAnimation);
        return false;
    }
    m_continuousAttackTime = 0;
    ClearBurstState();
    // A press during a reload is an attempt at the active reload. Guns with a negative reloadTime
    // also end here and never get a timed reload.
    if (m_isReloading || reloadTime < 0) {
        if (m_canAttemptActiveReload) OnActiveReloadPressed(nullptr, nullptr, true);
        return false;
    }
    // Asked before ReloadForFree, which raises ammo and clears the goop that the answer depends
    // on.
    bool starts = HasShotsToReload();
    if (ReloadIsFree()) ReloadForFree();
    if (!starts) return false;

    if (IsCharging()) CeaseAttack(false);
    m_reloadElapsed = 0;
    m_hasDoneSingleReloadBlankEffect = false;
    m_isReloading = m_canAttemptActiveReload = true;
    // Registered for this one reload. FinishReload takes it off again, and so does a missed
    // attempt.
    OnReloadPressed.Add<&Gun::OnActiveReloadPressed>(this);
    PlayerController* player = OwningPlayer();
    if (ClipShotsRemaining() == 0) OnAutoReload(player, this);
    ShowReload();
    if (player) BeginPlayerReload(player);
    // The steps since the flag was set may have ended the reload already; starting the routine
    // then would finish it a second time.
    if (m_isReloading) {
        if (AdjustedReloadTime() > 0)
            StartRoutine(HandleReload());
        else
            FinishReload(false, false);
    }
    m_reloadWhenDoneFiring = false;
    s_reload.Tell(player);
    return true;
}

void Gun::ReloadForFree() {
    // RefillClips does not lower ammo, so adding the missing shots to ammo is what makes the
    // reload cost nothing.
    GainAmmo(std::max(0, ClipCapacity() - ClipShotsRemaining()));
    DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(m_owner->CenterPosition(), 2);
}

void Gun::ShowReload() {
    if (GameManager::AUDIO_ENABLED) Audio::Post("Play_WPN_gun_reload_01", gameObject());
    if (!reloadOffset) return;
    // The effect is spawned under an unmirrored parent, and the mirroring follows afterwards. With
    // gunAngle 170 and an own angle of 10, a flipped gun passes 170 - 180 - 10 = -20.
    reloadOffset->SetLocalScale(Vector3::One());
    bool isFlipped = m_owner && m_owner->SpriteFlipped();
    float ownAngle = reloadOffset->LocalEulerAngles().z;
    VFXPool& effects = IsEmpty() && emptyReloadEffects.type != VFXPoolType::None ? emptyReloadEffects : reloadEffects;
    effects.SpawnAtPosition(reloadOffset->Position(), isFlipped ? gunAngle - 180 - ownAngle : gunAngle + ownAngle,
                            reloadOffset, Vector2(), Vector2(), 0.0375f, true);
    if (isFlipped) reloadOffset->SetLocalScale({-1, 1, 1});
}

ProjectileVolleyData* Gun::OptionalReloadVolley() const {
    return modifiedOptionalReloadVolley ? modifiedOptionalReloadVolley : rawOptionalReloadVolley;
}

void Gun::BeginPlayerReload(PlayerController* player) {
    if (OptionalReloadVolley()) {
        // The extra volley's modules need shoot data before they can fire. Their cooldown and
        // reload flags are cleared right after, so that the next reload can fire them again.
        for (const ProjectileModule* module : OptionalReloadVolley()->projectiles) AddModuleData(module);
        RawFireVolley(OptionalReloadVolley());
        ClearOptionalReloadVolleyCooldownAndReloadData();
    }
    player->OnReloadedGun(player, this);
    if (ObjectToInstantiateOnReload) CreateAmp();
    if (AdjustedReloadTime() > 0.1f) ReloadBar::OnReload(player, AdjustedReloadTime());
}

float Gun::AdjustedReloadTime() const {
    const PlayerController* player = OwningPlayer();
    float time = reloadTime * AdditionalReloadMultiplier;
    if (!player) return time;
    const Gun* current = player->CurrentGun();
    // A gun in the second hand takes the time of the first one, so both finish together. This goes
    // one step deep at most, because the current gun is not itself the secondary one.
    if (player->CurrentSecondaryGun() == this && current && current != this) return current->AdjustedReloadTime();
    time *= OwnerStat(PlayerStatsStatType::ReloadSpeed);
    Rules::ReloadTime(time);
    return time;
}

// --- Its time ---

const std::string& Gun::CurrentReloadAnimation() const {
    return IsEmpty() && !emptyReloadAnimation.empty() ? emptyReloadAnimation : reloadAnimation;
}

Routine Gun::HandleReload() {
    // Kept as a copy, because the choice depends on whether the gun is empty and the names
    // themselves can be swapped while the routine waits.
    std::string clip = CurrentReloadAnimation();
    bool isAnimated = spriteAnimator() && spriteAnimator()->GetClipByName(clip);
    PlayIfExists(clip);
    for (const ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module)) state->needsReload = true;
    bool hasLaunchedShells = false, hasLaunchedClips = false;
    // The duration is asked for again each frame, so a change of stats during the reload counts at
    // once.
    for (float elapsed = 0; elapsed < AdjustedReloadTime(); elapsed += OrvikTime::DeltaTime()) {
        co_await NextFrame();
        // Something else has finished or broken off the reload, and FinishReload must not run
        // again from here.
        if (!m_isReloading) co_return;
        // -1 stands for no frame of the reload clip being shown. The launches compare with >= so
        // that a skipped frame loses nothing: for launch frame 5, a jump from 4 to 6 still
        // launches. The exchanges limit each launch to once per reload.
        int frame = isAnimated && spriteAnimator()->IsPlaying(clip) ? spriteAnimator()->CurrentFrame() : -1;
        if (frame >= reloadShellLaunchFrame && !std::exchange(hasLaunchedShells, true))
            for (int i = 0; i < shellsToLaunchOnReload; ++i)
                SpawnShellCasingAtPosition(CasingLaunchPoint()->Position());
        // Without an animation there is no frame to wait for, so the clip drops on the first pass.
        if ((frame >= reloadClipLaunchFrame || !isAnimated) && !std::exchange(hasLaunchedClips, true))
            for (int i = 0; i < clipsToLaunchOnReload; ++i)
                SpawnClipAtPosition(
                    (m_clipLaunchAttachPoint ? m_clipLaunchAttachPoint.Get() : CasingLaunchPoint())->Position());
        if (OwningPlayer() && sprite()) HandleSpriteFlip(OwningPlayer()->SpriteFlipped());
    }
    FinishReload(false, false);
}

void Gun::SpawnClipAtPosition(Vector3 position) {
    if (!clipObject) return;
    position.z = -0.05f;
    GameObject* clip = SpawnManager::SpawnDebris(clipObject, position, Quaternion::Euler(0, 0, gunAngle));
    DebrisObject* debris = clip ? clip->GetComponent<DebrisObject>() : nullptr;
    if (!debris) return;
    const PlayerController* player = OwningPlayer();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (room && room->area->PrototypeRoomSpecialSubcategory ==
                    PrototypeDungeonRoomRoomSpecialSubCategory::CATACOMBS_BRIDGE_ROOM) {
        // The sideways part grows with the distance between barrel and aim point. With the clip's
        // right side towards positive x, the barrel at 5 and the aim at 9, it is 0.5 * (5 - 9) =
        // -2.
        float side = clip->transform()->Right().x > 0 ? 0.5f : -0.5f;
        debris->Trigger({side * (barrelOffset->Position().x - m_localAimPoint.x), 0, 1}, 0.5f);
    } else {
        debris->Trigger({0, -1, 0}, 0.25f);
    }
}

// --- The end ---

void Gun::FinishReload(bool activeReload, bool silent) {
    // Forms are swapped before the refill, so that RefillClips fills the modules of the new form
    // and the swap can still see whether the clip was empty. A silent finish refills without
    // swapping, animating or touching the active reload streak.
    if (!silent && IsTrickGun) SwapTrickForms();
    HasFiredHolsterShot = HasFiredReloadSynergy = false;
    OnReloadPressed.Remove<&Gun::OnActiveReloadPressed>(this);
    RefillClips(activeReload);
    if (!silent) {
        // Comes after the refill, because the choice of idle animation looks at the shots in the
        // clip.
        PlayIdleAnimation();
        m_sequentialActiveReloads = activeReload ? m_sequentialActiveReloads + 1 : 0;
        if (LocalActiveReload && activeReloadData.ActiveReloadStacks) StackActiveReload(activeReload);
        HandleActiveReloadEffects(activeReload);
    }
    m_isReloading = false;
}

void Gun::RefillClips(bool activeReload) {
    for (const ProjectileModule* module : Modules()) {
        ModuleShootData* state = StateOf(module);
        if (!state) continue;
        if (activeReload) state->numberShotsActiveReload = state->numberShotsFired;
        // Shots that ammo cannot cover stay marked as fired: a clip of 10 with ammo 4 gets 6 and
        // holds 4, with ammo 50 it gets 0 and is full.
        state->numberShotsFired = std::max(module->GetModNumberOfShotsInClip(m_owner) - ammo, 0);
        state->needsReload = false;
        state->activeReloadDamageModifier = 1;
    }
}

void Gun::ForceImmediateReload() {
    if (gameObject()->IsActive()) ClearBeams();
    bool wasReloading = m_isReloading;
    // Finishing a running reload shows its usual effects; filling the clip out of nowhere stays
    // silent.
    if (wasReloading || HaveAmmoToReloadWith()) FinishReload(false, !wasReloading);
}

void Gun::MoveBulletsIntoClip(int numBullets) {
    for (const ProjectileModule* module : Modules()) {
        ModuleShootData* state = StateOf(module);
        if (!state) continue;
        // What lies outside the clip. With a clip of 6, 4 fired and ammo 5, the clip holds 2 and
        // the reserve is 3. Asked for 4, it moves 3 and the clip then holds 5. The total in ammo
        // does not change.
        int reserve = ammo - (module->GetModNumberOfShotsInClip(m_owner) - state->numberShotsFired);
        int moved = std::min({numBullets, state->numberShotsFired, reserve});
        if (moved < 1) continue;
        state->numberShotsFired -= moved;
        state->needsReload = false;
    }
}

void Gun::ClearReloadData() {
    // Breaks the reload off without refilling; shots fired stay as they are.
    for (const ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module)) state->needsReload = false;
    m_isReloading = false;
}

void Gun::ClearOptionalReloadVolleyCooldownAndReloadData() {
    // There must be an optional reload volley when this is called.
    for (const ProjectileModule* module : OptionalReloadVolley()->projectiles)
        if (ModuleShootData* state = StateOf(module)) state->onCooldown = state->needsReload = false;
}

// --- A second press at the right moment ---

void Gun::OnActiveReloadPressed(PlayerController*, Gun*, bool) {
    PlayerController* player = OwningPlayer();
    // A negative reloadTime passes without a running reload. One attempt is allowed for each
    // reload.
    if ((!m_isReloading && reloadTime >= 0) || !player || !m_canAttemptActiveReload) return;
    bool isAllowed =
        LocalActiveReload || (player->IsPrimaryPlayer() ? ActiveReloadActivated : ActiveReloadActivatedPlayerTwo);
    // A press that comes too early returns here and does not use up the attempt.
    if (!isAllowed || ReloadBar::IsTooEarly(player)) return;
    if (ReloadBar::Press(player)) {
        OnActiveReloadSuccess();
        if (auto* formes = GetComponent<GunFormeSynergyProcessor>()) formes->JustActiveReloaded = true;
        if (auto* chamber = GetComponent<ChamberGunProcessor>()) chamber->JustActiveReloaded = true;
    }
    // Hit or miss, the attempt is spent. After a miss the reload runs on to its normal end.
    m_canAttemptActiveReload = false;
    OnReloadPressed.Remove<&Gun::OnActiveReloadPressed>(this);
}

void Gun::OnActiveReloadSuccess() {
    // Must come first, because the refill resets every damage modifier to 1. It also raises the
    // streak, so the first success already has exponent 2: a damageMultiply of 1.25 gives 1.5625.
    FinishReload(true, false);
    float factor = 1;
    if (OwningPlayer()->IsPrimaryPlayer() ? ActiveReloadActivated : ActiveReloadActivatedPlayerTwo)
        factor = CogOfBattleItem::ACTIVE_RELOAD_DAMAGE_MULTIPLIER;
    if (LocalActiveReload)
        factor *= Mathf::Pow(activeReloadData.damageMultiply, static_cast<float>(m_sequentialActiveReloads + 1));
    for (const ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module)) state->activeReloadDamageModifier = factor;
}

void Gun::StackActiveReload(bool activeReload) {
    // With MaxTier 3 successive hits lead through tiers 1, 2 and 2 again. A reload that ends
    // without a hit goes back to tier 0.
    if (activeReloadData.ActiveReloadIncrementsTier)
        SetCurrentStrengthTier(activeReload ? std::min(m_currentStrengthTier + 1, activeReloadData.MaxTier - 1) : 0);
    // Hits add up: with a reloadSpeedMultiplier of 2 the time factor goes 1, 0.5, 0.25, until a
    // reload without a hit restores 1.
    AdditionalReloadMultiplier = activeReload ? AdditionalReloadMultiplier / activeReloadData.reloadSpeedMultiplier : 1;
}

void Gun::HandleActiveReloadEffects(bool activeReload) {
    // The failed effects also belong to a reload that simply ran out, with no press at all.
    if (!m_owner || m_owner->CurrentGun() != this) return;
    VFXPool& effects = activeReload ? activeReloadSuccessEffects : activeReloadFailedEffects;
    Vector2 center = m_owner->CenterPosition();
    effects.SpawnAtPosition({center.x, center.y + 2, 0}, 0, m_owner->transform(), {}, {}, 5.0f, true);
}
