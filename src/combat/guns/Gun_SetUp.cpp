/*
 * Prepares a gun for use, binds it to an owner, shows and hides it, and turns it into other forms.
 * SetUp runs once per object, while Initialize can run again for each new owner and therefore
 * removes its handlers before adding them. WhenEnabled and WhenDisabled tidy up what a switch of
 * guns interrupts. SwapTrickForms exchanges the two forms a gun carries itself, and
 * TransformToTargetGun copies the form of another gun. Both replace rawVolley, so both then carry
 * over taped modules, reinitialize the module data and have the player's stats recalculated, in
 * that order.
 */
#include "actors/AIAnimator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProceduralDataPoint.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/GunWeaponPanelSpriteOverride.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/core/Asset.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/active/DuctTapeItem.h"
#include "items/synergies/MultiTemporaryOrbitalSynergyProcessor.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTiledSprite.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "view/camera/CameraController.h"

// What differs from one copy of a gun to the next.
class ProceduralGunData : public Asset {
public:
    // One roll of this gives both the current ammunition and its maximum.
    ProceduralDataPoint ammoData;
    ProceduralDataPoint damageData;
    ProceduralDataPoint cooldownData;
};
CLASS(ProceduralGunData, Asset, ammoData, damageData, cooldownData);

// --- Creation ---

void Gun::WhenCreated() { SetUp(); }

void Gun::SetUp() {
    // Creation and Initialize both call this, and whichever comes first does the work.
    if (std::exchange(m_isSetUp, true)) return;
    m_clipLaunchAttachPoint = transform()->Find("Clip");
    m_casingLaunchAttachPoint = transform()->Find("Casing");
    m_localAttachPoint = transform()->Find("PrimaryHand");
    m_offhandAttachPoint = transform()->Find("SecondaryHand");
    if (!gunSwitchGroup.empty()) Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
    // Sprite 0 counts as not chosen yet. The database's copy of the gun is preferred, because the
    // sprite on this one may be showing some other frame by now; its own sprite is the fallback.
    if (m_defaultSpriteID == 0) {
        const PickupObject* original = PickupObjectId >= 0 ? PickupObjectDatabase::GetById(PickupObjectId) : nullptr;
        const spkBaseSprite* shown = original && original->sprite() ? original->sprite() : sprite();
        if (shown) m_defaultSpriteID = shown->spriteId();
    }
    ResetRuntimeData();
    // The volley of the second form is not reached by ResetRuntimeData, which sees only rawVolley
    // or the single module.
    if (alternateVolley)
        for (ProjectileModule* module : alternateVolley->projectiles) module->ResetRuntimeData();
    RememberShotPoints();
    weaponPanelSpriteOverride = GetComponent<GunWeaponPanelSpriteOverride>();
}

void Gun::ResetRuntimeData() const {
    if (rawVolley)
        for (ProjectileModule* module : rawVolley->projectiles) module->ResetRuntimeData();
    else if (singleModule)
        singleModule->ResetRuntimeData();
}

// Binds the gun to its owner, who may be null; the steps that need one check for it.
void Gun::Initialize(GameActor* owner) {
    SetUp();
    m_owner = owner;
    UpdateAttachTransform();
    // The rule adjusts ammunition only for a gun nobody has picked up yet, so that passing it on
    // does not apply the rule twice.
    if (!HasBeenPickedUp) Rules::AmmoOfGun(ammo);

    if (spriteAnimator()) {
        // Removing first keeps the handler registered once, however often the gun is initialized.
        // The same holds for the two other events below.
        spriteAnimator()->AnimationCompleted.Remove<&Gun::HandleAnimationComplete>(this);
        spriteAnimator()->AnimationCompleted.Add<&Gun::HandleAnimationComplete>(this);
    }
    if (spkBaseSprite* shown = sprite()) {
        shown->automaticallyManagesDepth = false;
        shown->SetIsPerpendicular(!forceFlat);
        shown->independentOrientation = true;
        // A flat gun is drawn as part of its owner, slightly above, so its depth has to be updated
        // after the height is set.
        if (forceFlat && owner && owner->sprite()) {
            owner->sprite()->AttachRenderer(shown);
            shown->HeightOffGround = 0.25f;
            shown->UpdateZDepth();
        }
    }

    // Forgets shots fired, cooldowns and charge of the former owner before the data is built anew.
    m_moduleData = {};
    ReinitializeModuleData(nullptr);
    if (procGunData) ApplyProcGunData();
    // Lights below the gun have to change sides with it. The count keeps one that is already
    // listed from being added twice, which would matter when Initialize runs again.
    for (Transform* child : transform()->Children())
        if (child->GetComponent<Light>() &&
            std::count(m_childTransformsToFlip.begin(), m_childTransformsToFlip.end(), child) == 0)
            AddAdditionalFlipTransform(child);
    FindDefaultLocalPosition();
    // Taken off in any case, so a gun that no longer homes loses the handler too.
    PostProcessProjectile.Remove<&Gun::ApplyHomingToProjectile>(this);
    if (AppliesHoming) PostProcessProjectile.Add<&Gun::ApplyHomingToProjectile>(this);
    if (owner && owner->specRigidbody()) {
        owner->specRigidbody()->OnPostRigidbodyMovement.Remove<&Gun::PostRigidbodyMovement>(this);
        owner->specRigidbody()->OnPostRigidbodyMovement.Add<&Gun::PostRigidbodyMovement>(this);
    }
    // Last, so that listeners find the gun complete.
    OnInitializedWithOwner(owner);
}

void Gun::ApplyProcGunData() {
    // A single roll for both, so the gun starts full.
    ammo = maxAmmo = procGunData->ammoData.GetRandomIntValue();
    damageModifier = procGunData->damageData.GetRandomIntValue();
    m_gunCooldownModifier = procGunData->cooldownData.GetRandomValue();
}

void Gun::FindDefaultLocalPosition() {
    const spkSpriteCollectionData* collection = sprite() ? sprite()->Collection() : nullptr;
    const auto* points = collection ? collection->GetAttachPoints(m_defaultSpriteID) : nullptr;
    if (!points) return;
    // The negated hand point moves the sprite so that the hand lies on the origin: a point at
    // (0.5, 0.25) gives (-0.5, -0.25). Without attach points the former position stays.
    for (const spkSpriteDefinitionAttachPoint& point : *points)
        if (point.name == "PrimaryHand") m_defaultLocalPosition = -point.position;
}

std::string Gun::DisplayName() const {
    return encounterTrackable() ? encounterTrackable()->GetModifiedDisplayName() : gunName;
}

spkBaseSprite* Gun::GetSprite() const { return sprite(); }

// --- In hand and put away ---

void Gun::WhenEnabled() {
    // A thrown gun is active without being held and must not be switched off by the check below.
    if (m_isThrown) return;
    if (!NoOwnerOverride) {
        const PlayerController* player = OwningPlayer();
        bool isSecondary = player && player->inventory && player->CurrentSecondaryGun() == this;
        // Only the gun in one of the owner's hands may stay active. Any other switches itself off
        // again at once.
        if (!m_owner || (m_owner->CurrentGun() != this && !isSecondary)) return gameObject()->SetActive(false);
        HandleSpriteFlip(m_owner->SpriteFlipped());
    }
    if (!m_owner) return;
    transform()->SetLocalPosition(OrvikUtility::QuantizeVector(transform()->LocalPosition()));
    transform()->SetLocalRotation({});
    if (ClearsCooldownsLikeAWP) ClearCooldowns();
    // Lowering the flag also ends a HandleReload that is still waiting. A module keeps needsReload
    // only if its clip is empty: with 6 shots to a clip, 4 fired clears it and 6 fired leaves it
    // as it was.
    if (std::exchange(m_isReloading, false))  // and yet what was left in the clip can be fired
        for (const ProjectileModule* module : Modules())
            if (ModuleShootData* state = StateOf(module))
                state->needsReload &= state->numberShotsFired >= module->GetModNumberOfShotsInClip(m_owner);
    // Putting it away has interrupted what it would have done by itself.
    m_reloadWhenDoneFiring = OwningPlayer() && ClipCapacity() == 1 && IsEmpty() && HasShotsToReload();
    // The intro plays each time the gun is drawn, if its clip exists; otherwise the gun goes
    // straight to idle.
    if (!introAnimation.empty() && spriteAnimator() && spriteAnimator()->GetClipByName(introAnimation))
        PlayIfExists(introAnimation);
    else
        PlayIdleAnimation();
    SetLayerRecursively(gameObject(), Layers::FG_Reflection);
}

void Gun::WhenDisabled() {
    // A gun can be disabled when there is no game manager, so its existence is checked before the
    // camera is asked for.
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    // A beam shakes the screen for as long as it fires, and nothing would stop that shaking once
    // the gun is hidden.
    if (!m_activeBeams.empty() && doesScreenShake && camera) camera->StopContinuousScreenShake(this);
    DespawnLockOn();
    DespawnVFX();
    // The gun may have been interrupted in the middle of an animation; the default sprite keeps
    // that frame from showing when it returns.
    if (sprite() && sprite()->Collection()) sprite()->SetSpriteId(m_defaultSpriteID);
    m_reloadWhenDoneFiring = false;
}

void Gun::WhenDestroyed() {
    GetRidOfMinimapIcon();
    PickupObject::WhenDestroyed();
}

void Gun::DespawnVFX() {
    DespawnLaserSight();
    m_isContinuousMuzzleFlashOut = false;
    // Charge levels can bring muzzle flashes of their own, which are not among the gun's pools
    // below.
    for (const ProjectileModule* module : Modules())
        for (ProjectileModuleChargeProjectile* level : module->chargeProjectiles)
            if (level->UsesOverrideMuzzleFlashVfxPool()) level->OverrideMuzzleFlashVfxPool.DestroyAll();
    for (VFXPool* pool : {&muzzleFlashEffects, &finalMuzzleFlashEffects, &reloadEffects, &emptyReloadEffects,
                          &activeReloadSuccessEffects, &activeReloadFailedEffects})
        pool->DestroyAll();
}

void Gun::ToggleRenderers(bool value) {
    const PlayerController* player = OwningPlayer();
    // A ghost's gun stays invisible even when the renderers are switched on.
    renderer()->SetEnabled(value && !(player && player->IsGhost));
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), value);
    if (m_extantLaserSight) m_extantLaserSight->renderer()->SetEnabled(value);
    const ModuleShootData* state = DefaultModule() ? StateOf(DefaultModule()) : nullptr;
    auto* level = state ? state->lastChargeProjectile.Get() : nullptr;
    // Walks back from the latest charge level to earlier ones whose effects are still alive. It
    // stops at the first earlier level without delayed destruction, since its effects ended when
    // the next level began.
    for (; level; level = level->previousChargeProjectile) {
        if (level->UsesVfx()) level->VfxPool.ToggleRenderers(value);
        if (!level->previousChargeProjectile || !level->previousChargeProjectile->DelayedVFXDestruction()) break;
    }
}

// --- Idle ---

void Gun::HandleAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    // A gun that hides during its cooldown stays on its last frame until the pending reload
    // starts.
    if (clip && !(DisablesRendererOnCooldown && m_reloadWhenDoneFiring)) PlayIdleAnimation();
}

void Gun::PlayIdleAnimation() {
    // Playing or stopping an animation can complete one, and the completion handler calls this
    // method again. The flag breaks that circle, so it must be lowered on the way out.
    if (m_preventIdleLoop) return;
    m_preventIdleLoop = true;
    // The most specific state wins: no ammunition at all, then an empty clip, then the direction,
    // then plain idle. Each of the first two counts only if it has an animation.
    if (!outOfAmmoAnimation.empty() && ammo == 0) {
        PlayIfExists(outOfAmmoAnimation);
    } else if (!emptyAnimation.empty() && ClipShotsRemaining() <= 0) {
        PlayIfExists(emptyAnimation);
    } else if (usesDirectionalIdleAnimations) {
        PlayDirectionalIdle();
    } else if (spkSpriteAnimator* animator = spriteAnimator()) {
        if (!idleAnimation.empty() && animator->GetClipByName(idleAnimation)) {
            PlayIfExists(idleAnimation);
        } else {
            // With no idle clip the gun rests on its default sprite, and a running animation would
            // overwrite that.
            animator->Stop();
            sprite()->SetSpriteId(m_defaultSpriteID);
        }
    }
    m_preventIdleLoop = false;
}

void Gun::PlayDirectionalIdle() {
    // The names go clockwise from east. Their order and the 90 degrees added below belong
    // together; changing one alone would turn the gun the wrong way.
    static constexpr std::array kDirections = {"_E", "_SE", "_S", "_SW", "_W", "_NW", "_N", "_NE"};
    float angle = gunAngle;
    // A player's gun follows the raw aim point as seen from the attach point; other owners use
    // gunAngle.
    if (const PlayerController* player = OwningPlayer())
        angle = ToAngle(Vector2(player->unadjustedAimPoint) - Vector2(m_attachTransform->Position()));
    PlayIfExistsAndNotPlaying(idleAnimation + kDirections[OrvikMathCollege::AngleToOctant(angle + 90)]);
}

void Gun::HandleRizovoriv(float fullDodgeTime) {
    if (dodgeAnimation.empty()) return;
    // The directional animator is given the duration and handles the timing itself.
    if (usesDirectionalAnimator && aiAnimator()) {
        aiAnimator()->PlayUntilFinished(dodgeAnimation, false, {}, fullDodgeTime);
        return;
    }
    spkSpriteAnimator* animator = spriteAnimator();
    spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(dodgeAnimation) : nullptr;
    // The rate is chosen so that the whole clip fits the dodge: 12 frames in 0.6 seconds play at
    // 20 frames per second. fullDodgeTime has to be above zero.
    if (clip) animator->Play(clip, 0, static_cast<float>(clip->frames.size()) / fullDodgeTime);
}

// --- Other forms ---

static bool IsTaped(const ProjectileVolleyData* volley) {
    return volley && std::ranges::any_of(volley->projectiles, &ProjectileModule::IsDuctTapeModule);
}

// What is taped onto a gun fires in each of its forms.
static void MoveTape(ProjectileVolleyData* formerVolley, Gun& gun) {
    if (!IsTaped(formerVolley)) return;
    gun.rawVolley = DuctTapeItem::TransferDuctTapeModules(formerVolley, gun.rawVolley, &gun);
}

// All at once: a reload may be broken off at any time.
void Gun::SwapTrickForms() {
    // Without a sound group for both forms the present one stays, so that no form is left with an
    // empty group.
    if (!gunSwitchGroup.empty() && !alternateSwitchGroup.empty()) {
        std::swap(gunSwitchGroup, alternateSwitchGroup);
        Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
    }
    // Read before the names are swapped. The last frame of the reload that just played shows the
    // new form, so it becomes the default sprite.
    const spkSpriteAnimationClip* clip =
        spriteAnimator() ? spriteAnimator()->GetClipByName(CurrentReloadAnimation()) : nullptr;
    if (clip && !clip->Empty()) m_defaultSpriteID = clip->frames.back().spriteId;
    std::swap(reloadAnimation, alternateReloadAnimation);
    std::swap(shootAnimation, alternateShootAnimation);
    // A gun with only one idle animation keeps it in both forms.
    if (!alternateIdleAnimation.empty()) std::swap(idleAnimation, alternateIdleAnimation);
    std::swap(rawVolley, alternateVolley);
    // After the swap alternateVolley is the form that was just left, and the tape is taken from
    // there.
    MoveTape(alternateVolley, *this);
    ReinitializeModuleData(nullptr);
    PlayerController* player = OwningPlayer();
    if (player && player->stats) player->stats->RecalculateStats(player);
    if (!TrickGunAlternatesHandedness) return;
    // Read before the cached value is overwritten. One-handed becomes two-handed with an offset of
    // 10 pixels, and the next swap turns both back.
    bool wasOneHanded = Handedness() == GunHandedness::OneHanded;
    m_cachedGunHandedness = wasOneHanded ? GunHandedness::TwoHanded : GunHandedness::OneHanded;
    carryPixelOffset = wasOneHanded ? IntVector2(10, 0) : IntVector2();
    if (player) player->ProcessHandAttachment();
}

void Gun::TransformToTargetGun(Gun* targetGun) {
    ClipShotsRemaining();  // no more than there is ammunition
    // Must happen while Modules() still gives the old form; afterwards their charge effects could
    // no longer be found and would stay behind.
    for (ProjectileModule* module : Modules())
        if (ModuleShootData* state = StateOf(module); state && state->lastChargeProjectile) ClearChargeEffects(state);
    // The reference keeps the old volley alive until its taped modules have been moved.
    Ref<ProjectileVolleyData> previousVolley = rawVolley;  // without what items make of it
    // From here on the gun uses the target's own volley. The target is only read, and this object
    // stays the same gun in its owner's hands.
    rawVolley = targetGun->rawVolley;
    singleModule = targetGun->singleModule;
    modifiedVolley = nullptr;
    if (spkBaseSprite* form = targetGun->sprite(); form && sprite()) {
        // The new default sprite has to be set before FindDefaultLocalPosition, which looks up the
        // attach points by it.
        m_defaultSpriteID = form->spriteId();
        sprite()->SetSprite(form->Collection(), m_defaultSpriteID);
        if (spriteAnimator() && targetGun->spriteAnimator())
            spriteAnimator()->library = targetGun->spriteAnimator()->library;
        FindDefaultLocalPosition();
    }
    TakeAmmoLimitOf(*targetGun);
    TakeFormOf(*targetGun);
    TakeAnimatorOf(*targetGun);
    TakeOrbitalsOf(*targetGun);
    // Done before the tape is moved, so the reset covers only the modules that came from the
    // target.
    ResetRuntimeData();
    if (IsTaped(previousVolley)) rawVolley = DuctTapeItem::TransferDuctTapeModules(previousVolley, rawVolley, this);
    ReinitializeModuleData(nullptr);
    if (PlayerController* player = OwningPlayer(); player && player->stats) player->stats->RecalculateStats(player);
    // A routine is started only on an active object; a gun that is put away plays its intro when
    // it is next enabled.
    if (gameObject()->IsActive()) StartRoutine(HandleFrameDelayedTransformation());
    DidTransformGunThisFrame = true;
}

// What the guns that are taped onto it have brought.
int Gun::TapedAmmo() const {
    int all = 0;
    // An id that does not lead to a gun adds nothing, and one listed twice counts twice.
    for (int id : DuctTapeMergedGunIDs)
        if (const auto* taped = As<Gun>(PickupObjectDatabase::GetById(id))) all += taped->maxAmmo;
    return all;
}

// The share of the ammunition that is left stays the same, and nobody loses his last shot.
void Gun::TakeAmmoLimitOf(const Gun& target) {
    const int limit = target.maxAmmo + TapedAmmo();
    if (target.maxAmmo <= 0 || limit == maxAmmo) return;
    // Taken before maxAmmo changes, since the adjusted maximum is derived from it.
    int before = InfiniteAmmo() ? maxAmmo : AdjustedMaxAmmo();
    maxAmmo = limit;
    int after = AdjustedMaxAmmo();
    // With no stat changes, 50 of 200 becomes 25 of 100. A single round of 200 would come to 0.5
    // and round down to 0, so the clamp lifts it to 1. An empty gun takes the other branch and
    // stays empty.
    if (before > 0 && after > 0 && ammo > 0 && !InfiniteAmmo())
        ammo = std::clamp(
            Mathf::FloorToInt(static_cast<float>(ammo) / static_cast<float>(before) * static_cast<float>(after)), 1,
            after);
    else
        ammo = std::min(ammo, maxAmmo);
}

// Assigns the listed fields one after another. A field missing from the lists in TakeFormOf keeps
// the value of the former gun, so a new field that belongs to a gun's form has to be added there.
template <class... Fields>
static void CopyFields(Gun& to, const Gun& from, Fields... fields) {
    ((to.*fields = from.*fields), ...);
}

void Gun::TakeFormOf(const Gun& target) {
    // The rate is taken over only together with a change of the flag; two guns that agree on it
    // keep the present rate.
    if (GainsRateOfFireAsContinueAttack != target.GainsRateOfFireAsContinueAttack)
        CopyFields(*this, target, &Gun::GainsRateOfFireAsContinueAttack, &Gun::RateOfFireMultiplierAdditionPerSecond);
    CopyFields(*this, target, &Gun::gunSwitchGroup, &Gun::isAudioLoop, &Gun::gunClass,
               &Gun::currentGunDamageTypeModifiers);
    CopyFields(*this, target, &Gun::carryPixelOffset, &Gun::carryPixelUpOffset, &Gun::carryPixelDownOffset,
               &Gun::leftFacingPixelOffset, &Gun::UsesPerCharacterCarryPixelOffsets, &Gun::PerCharacterPixelOffsets,
               &Gun::gunPosition, &Gun::forceFlat, &Gun::gunHandedness);
    CopyFields(*this, target, &Gun::reloadTime, &Gun::blankDuringReload, &Gun::blankReloadRadius,
               &Gun::reflectDuringReload, &Gun::blankKnockbackPower, &Gun::blankDamageToEnemies,
               &Gun::blankDamageScalingOnEmptyClip, &Gun::GoopReloadsFree);
    CopyFields(*this, target, &Gun::doesScreenShake, &Gun::gunScreenShake, &Gun::directionlessScreenShake,
               &Gun::AppliesHoming, &Gun::AppliedHomingAngularVelocity, &Gun::AppliedHomingDetectRadius,
               &Gun::rampBullets, &Gun::rampStartHeight, &Gun::rampTime);
    CopyFields(*this, target, &Gun::shootAnimation, &Gun::usesContinuousFireAnimation, &Gun::reloadAnimation,
               &Gun::emptyReloadAnimation, &Gun::idleAnimation, &Gun::chargeAnimation, &Gun::dischargeAnimation,
               &Gun::emptyAnimation, &Gun::introAnimation, &Gun::finalShootAnimation, &Gun::enemyPreFireAnimation,
               &Gun::dodgeAnimation, &Gun::usesDirectionalAnimator, &Gun::usesDirectionalIdleAnimations);
    CopyFields(*this, target, &Gun::muzzleFlashEffects, &Gun::usesContinuousMuzzleFlash, &Gun::finalMuzzleFlashEffects,
               &Gun::reloadEffects, &Gun::emptyReloadEffects, &Gun::activeReloadSuccessEffects,
               &Gun::activeReloadFailedEffects);
    CopyFields(*this, target, &Gun::shellCasing, &Gun::shellsToLaunchOnFire, &Gun::shellCasingOnFireFrameDelay,
               &Gun::shellsToLaunchOnReload, &Gun::reloadShellLaunchFrame, &Gun::clipObject,
               &Gun::clipsToLaunchOnReload, &Gun::reloadClipLaunchFrame);
    CopyFields(*this, target, &Gun::IsTrickGun, &Gun::TrickGunAlternatesHandedness, &Gun::alternateVolley,
               &Gun::alternateShootAnimation, &Gun::alternateReloadAnimation, &Gun::alternateIdleAnimation,
               &Gun::alternateSwitchGroup);
    // Comes after the copying, so that it is the target's group that is set. A target without one
    // leaves the last switch in force.
    if (!gunSwitchGroup.empty()) Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
    // A trick swap may have left its own handedness here, which would hide the one just copied.
    m_cachedGunHandedness = std::nullopt;
    // Points are matched by index, and one that either gun lacks keeps its former place. The
    // authored positions are changed first, then the points are placed from them.
    for (size_t i = 0; i < m_authoredShotPoints.size(); ++i)
        if (ShotPoints()[i] && target.ShotPoints()[i])
            m_authoredShotPoints[i] = target.ShotPoints()[i]->LocalPosition();
    PlaceShotPoints(false);
}

void Gun::TakeAnimatorOf(const Gun& target) {
    // Destroyed at once and not at the end of the frame, so that the old animator is gone before a
    // new one is added. If the target has none, the gun is left without.
    if (AIAnimator* own = GetComponent<AIAnimator>()) GameObject::DestroyNow(own);
    const AIAnimator* from = target.GetComponent<AIAnimator>();
    if (!from) return;
    AIAnimator* to = gameObject()->AddComponent<AIAnimator>();
    // Copies configuration only. The new animator starts with its own running state, and settings
    // outside this list keep their defaults.
    auto copy = [&](auto... fields) { ((to->*fields = from->*fields), ...); };
    copy(&AIAnimator::facingType, &AIAnimator::DirectionParent, &AIAnimator::faceSouthWhenStopped,
         &AIAnimator::faceTargetWhenStopped, &AIAnimator::directionalType, &AIAnimator::RotationQuantizeTo,
         &AIAnimator::RotationOffset, &AIAnimator::ForceKillVfxOnPreDeath, &AIAnimator::SuppressAnimatorFallback,
         &AIAnimator::IsBodySprite, &AIAnimator::IdleAnimation, &AIAnimator::MoveAnimation,
         &AIAnimator::FlightAnimation, &AIAnimator::HitAnimation, &AIAnimator::OtherAnimations, &AIAnimator::OtherVFX,
         &AIAnimator::OtherScreenShake, &AIAnimator::IdleFidgetAnimations);
}

void Gun::TakeOrbitalsOf(const Gun& target) {
    auto* own = GetComponent<MultiTemporaryOrbitalSynergyProcessor>();
    const auto* from = target.GetComponent<MultiTemporaryOrbitalSynergyProcessor>();
    // A gun that already has the component keeps it with its own settings when the target has one
    // too. Only the two unequal cases change anything: remove it here, or add it below.
    if (own && !from) GameObject::Destroy(own);
    if (own || !from) return;
    own = gameObject()->AddComponent<MultiTemporaryOrbitalSynergyProcessor>();
    own->RequiredSynergy = from->RequiredSynergy;
    own->OrbitalPrefab = from->OrbitalPrefab;
}

Routine Gun::HandleFrameDelayedTransformation() {
    // Waits until the transformation is complete and one frame has passed before the new animation
    // starts.
    co_await NextFrame();
    if (!gunSwitchGroup.empty()) Audio::SetSwitch("WPN_Guns", gunSwitchGroup, gameObject());
    if (spriteAnimator() && !introAnimation.empty())
        PlayIfExists(introAnimation);
    else
        PlayIdleAnimation();
    // The flips below end on the owner's real facing, so they need an owner. Going through both
    // sides first makes each of them run at least once, whichever way the gun faced before.
    if (!m_owner) co_return;
    // Seats the points of the new form.
    for (bool isFlipped : {false, true, m_owner->SpriteFlipped()}) HandleSpriteFlip(isFlipped);
}
