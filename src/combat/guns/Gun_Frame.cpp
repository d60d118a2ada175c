/*
 * Does the gun's work for one frame: timers, bursts, reloads that start without a button, and the
 * bullets cleared or reflected around the holder during a reload. EachFrame leads and picks the
 * rest by the gun's state: without an owner, reloading, or prepared for a throw. The timers are
 * advanced by the time of one frame, so they rely on one call of EachFrame per frame.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ShotSound.h"
#include "core/OrvikTime.h"
#include "core/UsualFrames.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Mathf.h"
#include "items/active/SilencerInstance.h"
#include "items/passive/PassiveReflectItem.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

void Gun::EachFrame() {
    m_isCritting = false;
    if (m_heroSwordCooldown > 0) m_heroSwordCooldown -= OrvikTime::DeltaTime();
    PlayerController* player = OwningPlayer();
    if (!m_owner) UpdateInWorld();
    // For a character with random guns the cooldown also falls by 25 units a second, so 100 units
    // are gone after 4 seconds.
    if (UsesRechargeLikeActiveItem && player && player->CharacterUsesRandomGuns)
        SetRemainingActiveCooldownAmount(std::max(0.0f, m_remainingActiveCooldownAmount - 25 * OrvikTime::DeltaTime()));
    UpdateReload();
    if (m_continueBurstInUpdate) {
        ContinueAttack(true);
        if (!m_midBurstFire) CeaseAttack(false);
    }
    SoundCharge(*this);
    if (player && sprite() && sprite()->FlipX())
        for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(sprite()))
            if (outline) outline->SetScale(sprite()->scale());
    if (m_owner) GetRidOfMinimapIcon();
    if (m_isReloading && blankDuringReload && m_owner) BlankDuringReload();
    if (m_isPreppedForThrow) UpdateThrowPreparation();
    if (m_isThrown && sprite()) sprite()->SetFlipY(false);
}

void Gun::UpdateInWorld() {
    constexpr int kFramesBetweenRatChecks = 50;
    HandlePickupCurseParticles();
    if (m_isBeingEyedByRat || Time::FrameCount() % kFramesBetweenRatChecks != 0 || !sprite()) return;
    if (ShouldBeTakenByRat(sprite()->WorldCenter()))
        GameManager::Instance()->Dungeon()->StartRoutine(this, HandleRatTheft());
}

// --- Reloads that begin by themselves ---

bool Gun::IsShowingShot() const {
    const spkSpriteAnimator* animator = spriteAnimator();
    return animator && std::ranges::any_of(std::array{&shootAnimation, &finalShootAnimation, &criticalFireAnimation},
                                           [animator](const std::string* clip) {
                                               return !clip->empty() && animator->IsPlaying(*clip);
                                           });
}

void Gun::UpdateReload() {
    constexpr float kEmptyClipTime = 0.2f;
    if (IsShowingShot()) return;
    // Comes after the test for the shot animation, so a reload does not cut that off, and before
    // the tests below, so it needs neither a player nor the wait on an empty clip.
    if (m_reloadWhenDoneFiring) return ReloadByItself();
    const PlayerController* player = OwningPlayer();
    if (!player || m_isReloading || player->gunReloadDisplayTimer <= kEmptyClipTime || IsLoaded()) return;
    bool isToy =
        gunClass == GunClass::SILLY && InfiniteAmmo() && !rawVolley && singleModule && singleModule->ammoCost == 0;
    if (!isToy) ReloadByItself();
}

void Gun::ReloadByItself() {
    Reload();
    OnReloadPressed(OwningPlayer(), this, false);
}

// --- Bullets around the holder ---

void Gun::BlankDuringReload() {
    constexpr float kHitTime = 0.125f;
    m_reloadElapsed += OrvikTime::DeltaTime();
    if (spriteAnimator() && !spriteAnimator()->IsPlaying(reloadAnimation)) return;
    Vector2 center = m_owner->specRigidbody()->HitboxPixelCollider()->UnitCenter();
    if (reflectDuringReload) {
        float scale = OnReflectedBulletScaleModifier.IsEmpty() ? 1 : OnReflectedBulletScaleModifier(1);
        float damage = OnReflectedBulletDamageModifier.IsEmpty() ? 1 : OnReflectedBulletDamageModifier(1);
        PassiveReflectItem::ReflectBulletsInRange(center, blankReloadRadius, true, m_owner, 10, scale, damage);
    } else {
        SilencerInstance::DestroyBulletsInRange(center, blankReloadRadius, true, false);
    }
    float damage = blankDamageToEnemies;
    if (blankDamageScalingOnEmptyClip > 1) {
        // Example: damage 10, scaling 4 and 2 of 6 shots left. A third is filled, so the damage
        // goes two thirds of the way from 10 to 40 and becomes 30.
        float filled = static_cast<float>(ClipShotsRemaining()) / static_cast<float>(ClipCapacity());
        damage = Mathf::Lerp(damage, damage * blankDamageScalingOnEmptyClip, 1 - filled);
    }
    if (damage <= 0) {
        // This push is repeated on each frame of the reload animation, hence the factor from
        // UsualFrames.
        Exploder::DoRadialKnockback(center, blankKnockbackPower * UsualFrames::Passed(), blankReloadRadius + 1.25f);
    } else if (m_reloadElapsed > kHitTime && !std::exchange(m_hasDoneSingleReloadBlankEffect, true)) {
        // The blow lands once. The time is tested first, because exchange sets the flag as soon as
        // it is evaluated and would otherwise use up the blow before 0.125 seconds.
        Vector2 hand = m_localAttachPoint ? Vector2(m_localAttachPoint->Position()) : center;
        DealDamageToEnemiesInArc(hand, 45, 2 * blankReloadRadius, damage, blankKnockbackPower);
    }
}

// --- Ready to be thrown ---

void Gun::UpdateThrowPreparation() {
    PlayerController* player = OwningPlayer();
    float before = m_prepThrowTime;
    m_prepThrowTime += OrvikTime::DeltaTime();
    if (m_prepThrowTime < kPrepTime) {
        // The gun's position depends on m_prepThrowTime, so the flip is applied again with its
        // present value to move the gun towards the throw pose.
        HandleSpriteFlip(GetSprite()->FlipY());
        player->DoSustainedVibration(Vibration::Strength::UltraLight);
    } else {
        player->DoSustainedVibration(Vibration::Strength::Light);
        // Comparing the time before and after makes each step happen on one frame: the poof when
        // kPrepTime is reached, the hands when 0 is reached from below.
        if (before < kPrepTime) DoChargeCompletePoof();
    }
    if (before < 0 && m_prepThrowTime >= 0) player->ProcessHandAttachment();
}
