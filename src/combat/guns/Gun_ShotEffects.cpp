/*
 * Shows and sounds a shot: the firing clip, the muzzle flash, the thrown casings, the camera shake
 * and the audio events. The trigger code starts the clip, then calls ShowShot, then PostShot; the
 * clip has to come before ShowShot because a casing delay is timed by the clip that is playing.
 * Two flags outlive a shot, m_isContinuousMuzzleFlashOut and m_isAudioLooping. They keep a held
 * gun from starting its flash or its loop again until the stop methods clear them.
 */
#include "actors/AIAnimator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/ShotSound.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"

void Gun::StrikeObstacle() const {
    constexpr float kAboveTop = 4;
    Audio::Post("Play_WPN_bullet_impact_01", gameObject());
    ProjectileModule* module = DefaultModule();
    const Projectile* shot = module ? module->GetCurrentProjectile() : nullptr;
    const Vector3 place = barrelOffset->Position();
    // The strike looks like the bullet's own hit if its template has vertical tile effects. A gun
    // without a default module or projectile falls through to plain splinters.
    if (shot && shot->hitEffects && shot->hitEffects->HasTileMapVerticalEffects())
        return shot->hitEffects->HandleTileMapImpactVertical(place, kAboveTop, 0, {}, {}, false);
    Projectile::StrikeSplinters(place);
}

// --- Clips ---

void Gun::HandleShootAnimation(ProjectileModule* module) {
    if (!spriteAnimator()) return;
    // Each later choice overwrites the one before: normal, final shot, critical, charge level. A
    // critical final shot therefore shows criticalFireAnimation, unless the charge level reached
    // brings a clip of its own.
    std::string clip = shootAnimation;
    if (module && !finalShootAnimation.empty() && module->IsFinalShot(StateOf(module), m_owner))
        clip = finalShootAnimation;
    if (m_isCritting && !criticalFireAnimation.empty()) clip = criticalFireAnimation;
    if (module && module->shootStyle == ShootStyle::Charged) {
        const auto* level = module->GetChargeProjectile(StateOf(module)->chargeTime);
        if (level && level->UsesOverrideShootAnimation()) clip = level->OverrideShootAnimation;
    }
    PlayIfExists(clip, true);
}

void Gun::PlayIfExists(const std::string& animName, bool restartIfPlaying) {
    if (OverrideAnimations || animName.empty()) return;
    // The directional animator goes first and ignores restartIfPlaying. Only a name it doesn't
    // have reaches the sprite animator, where a missing clip leaves the current one running.
    if (usesDirectionalAnimator && aiAnimator() && aiAnimator()->HasDirectionalAnimation(animName)) {
        aiAnimator()->PlayUntilFinished(animName);
        return;
    }
    spkSpriteAnimator* animator = spriteAnimator();
    if (!animator || !animator->GetClipByName(animName)) return;
    if (restartIfPlaying && animator->IsPlaying(animName))
        animator->PlayFromFrame(0);
    else
        animator->Play(animName);
}

void Gun::PlayIfExistsAndNotPlaying(const std::string& animName) {
    // Asks the same animator that PlayIfExists would choose; asking the other one could restart a
    // clip that is still running.
    bool isDirectional = usesDirectionalAnimator && aiAnimator() && aiAnimator()->HasDirectionalAnimation(animName);
    bool isPlaying =
        isDirectional ? aiAnimator()->IsPlaying(animName) : spriteAnimator() && spriteAnimator()->IsPlaying(animName);
    if (!isPlaying) PlayIfExists(animName);
}

// --- Flash, casings and shake ---

void Gun::ShowShot(ProjectileModule* module) {
    HandleShootEffects(module);
    if (doesScreenShake) DoScreenShake();
}

void Gun::HandleShootEffects(ProjectileModule* module) {
    Transform* anchor = muzzleOffset ? muzzleOffset.Get() : barrelOffset.Get();
    VFXPool* flash = &muzzleFlashEffects;
    if (module && finalMuzzleFlashEffects.type != VFXPoolType::None && module->IsFinalShot(StateOf(module), m_owner))
        flash = &finalMuzzleFlashEffects;
    if (m_isCritting && CriticalMuzzleFlashEffects.type != VFXPoolType::None) flash = &CriticalMuzzleFlashEffects;
    if (module && module->shootStyle == ShootStyle::Charged) {
        auto* level = module->GetChargeProjectile(StateOf(module)->chargeTime);
        if (level && level->UsesOverrideMuzzleFlashVfxPool()) flash = &level->OverrideMuzzleFlashVfxPool;
    }
    // The exchange runs only for a continuous flash: the first shot finds false and spawns, later
    // ones find true and skip. Other guns spawn a flash with each call.
    if (!usesContinuousMuzzleFlash || !std::exchange(m_isContinuousMuzzleFlashOut, true))
        flash->SpawnAtPosition(anchor->Position() - Vector3(0, 0, 0.1f), preventRotation ? 0 : gunAngle, anchor, {}, {},
                               -0.05f, true);
    if (shellsToLaunchOnFire <= 0) return;
    if (shellCasingOnFireFrameDelay < 1) return SpawnShellCasings();
    if (!gameObject()->IsActive()) return;
    const spkSpriteAnimationClip* clip = spriteAnimator() ? spriteAnimator()->currentClip.Get() : nullptr;
    // Frames become seconds by the rate of the clip now playing: a delay of 6 frames at 12 a
    // second waits 0.5. Without a clip the wait is 0 and the routine throws at once.
    StartRoutine(SpawnShellCasingsLater(clip ? static_cast<float>(shellCasingOnFireFrameDelay) / clip->fps : 0));
}

void Gun::StopContinuousMuzzleFlash() {
    if (!usesContinuousMuzzleFlash) return;
    muzzleFlashEffects.DestroyAll();
    m_isContinuousMuzzleFlashOut = false;
}

Routine Gun::SpawnShellCasingsLater(float seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    // The gun may have lost its owner during the wait, and then nothing is thrown.
    if (m_owner) SpawnShellCasings();
}

Transform* Gun::CasingLaunchPoint() const {
    return m_casingLaunchAttachPoint ? m_casingLaunchAttachPoint.Get() : barrelOffset.Get();
}

void Gun::SpawnShellCasings() {
    for (int i = 0; i < shellsToLaunchOnFire; ++i) SpawnShellCasingAtPosition(CasingLaunchPoint()->Position());
}

void Gun::SpawnShellCasingAtPosition(Vector3 position) {
    constexpr float kForce = 1.5f;
    if (!shellCasing) return;
    position.z = transform()->Position().z;
    GameObject* casing = SpawnManager::SpawnDebris(shellCasing, position, Quaternion::Euler(0, 0, gunAngle));
    if (ShellCasing* shell = casing->GetComponent<ShellCasing>()) shell->Trigger();
    DebrisObject* debris = casing->GetComponent<DebrisObject>();
    if (!debris || !m_owner) return;
    float up = kForce * Random::Value() + 1, strength = kForce * (kForce + Random::Value());
    // Against the way the casing points: at gunAngle 0 its right axis has x 1, so it flies towards
    // negative x. With random values from 0 to 1, strength lies between 2.25 and 3.75, and up
    // between 1 and 2.5.
    Vector3 force(casing->transform()->Right().x > 0 ? -strength : strength, 0, up);
    const PlayerController* player = OwningPlayer();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (room && room->area->PrototypeRoomSpecialSubcategory ==
                    PrototypeDungeonRoomRoomSpecialSubCategory::CATACOMBS_BRIDGE_ROOM) {
        Vector2 back =
            (Vector2(barrelOffset->Position()) - Vector2(player->unadjustedAimPoint)).Normalized() * strength;
        force = {back.x, back.y, up};
    }
    float heightAboveOwner = position.y - m_owner->transform()->Position().y;
    float startingHeight = heightAboveOwner + 0.5f * Random::Value();
    bool aimsUp = gunAngle > 25 && gunAngle < 155;
    // heightAboveOwner cancels out, so the boost hangs on the random part and the aim alone. At 1
    // above the owner and a random 0.4, startingHeight is 1.2 and the boost comes to 0, then 0.25
    // is added, or taken off when aiming up.
    debris->additionalHeightBoost = heightAboveOwner + 0.2f - startingHeight + (aimsUp ? -0.25f : 0.25f);
    debris->Trigger(force, startingHeight);
}

void Gun::DoScreenShake() {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (camera)
        camera->DoGunScreenShake(gunScreenShake, directionlessScreenShake ? Vector2() : GetBeamAimDirection(0), {},
                                 OwningPlayer());
}

// --- Sounds ---

void Gun::PostShot(ProjectileModule* module, bool isPull) {
    if (!GameManager::AUDIO_ENABLED || (isAudioLoop && m_isAudioLooping)) return;
    // The module's own switch is meant for this one sound; a gun with a switch group sets it again
    // at the end, so that the next module doesn't inherit this one.
    if (const std::string* own = AdditionalShootSoundsByModule.Find(module->runtimeGuid))
        Audio::SetSwitch("WPN_Guns", *own, gameObject());
    bool isFinale = module->IsFinalShot(StateOf(module), m_owner) && !OverrideFinaleAudio;
    // With the normal audio prevented, the override event sounds only where isPull is true. Held
    // fire and beams pass false and stay silent.
    if (!PreventNormalFireAudio)
        SoundShot(*this, *module, isFinale ? "Play_WPN_gun_finale_01" : "Play_WPN_gun_shot_01");
    else if (isPull && !OverrideNormalFireAudioEvent.empty())
        SoundShot(*this, *module, OverrideNormalFireAudioEvent);
    m_isAudioLooping = true;
    if (!gunSwitchGroup.empty()) Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
}

void Gun::StopFireSound() {
    if (GameManager::AUDIO_ENABLED) Audio::Post("Stop_WPN_gun_loop_01", gameObject());
    m_isAudioLooping = false;
}
