/*
 * Carries an enemy's weapon, aims it and fires it as a gun, as a volley of modules or as a bullet
 * script. Initialize has to come before aiming, because it makes the inventory and the two attach
 * points that flipping reads. Aiming hands a point to the gun and keeps the returned angle in
 * GunAngle, which decides the gun's side and its depth against the body. Shooting clears the gun's
 * own cooldown after each attack, and the pause between attacks is kept here by a coroutine and a
 * flag. Gun and hands are hidden through overrides that carry reasons.
 */
#include "actors/AIShooter.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerHandController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/PickupObjectDatabase.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"

CLASS(AIShooter, OrvikBehaviour, equippedGunId, volley, bulletName, customShootCooldownPeriod, doesScreenShake,
      rampBullets, rampStartHeight, rampTime, volleyShootPosition, volleyShootVfx, usesOctantShootVFX,
      volleyShellCasing, volleyShellTransform, IsReallyBigBoy, BackupAimInMoveDirection, bulletScriptAttachPoint,
      gunAttachPoint, overallGunAttachOffset, flippedGunAttachOffset, handObject, AllowTwoHands, ForceVazErTop);
AIShooter* OrvikBehaviour::aiShooter() const { return Sibling(&OrvikCache::aiShooter); }

// --- The gun ---

Gun* AIShooter::CurrentGun() const { return m_inventory ? m_inventory->CurrentGun() : nullptr; }

Gun* AIShooter::EquippedGun() const {
    // Looked up once; a negative id or an id that is no gun is remembered as null too, so the
    // database is not asked again.
    if (!m_cachedGun)
        m_cachedGun = equippedGunId >= 0 ? As<Gun>(PickupObjectDatabase::GetById(equippedGunId)) : nullptr;
    return *m_cachedGun;
}

void AIShooter::Initialize() {
    m_inventory = New<GunInventory>(aiActor());
    if (EquippedGun()) EquipGun();

    Vector3 place = gunAttachPoint->LocalPosition();
    Vector2 offset = PhysicsEngine::PixelToUnit(overallGunAttachOffset);
    Vector2 flippedOffset = PhysicsEngine::PixelToUnit(flippedGunAttachOffset);
    // Mirrors the point across the middle of the body sprite: with the centre at x 0.5, a point at
    // 0.9 goes to 0.1. The overall offset is added to both sides unmirrored, the flipped offset to
    // the mirrored side alone.
    Vector3 mirrored(2 * sprite()->GetUntrimmedBounds().center.x - place.x, place.y, place.z);
    m_attachPoints = {place + Vector3(offset), mirrored + Vector3(flippedOffset + offset)};
    // The hands hang on points of the current gun, so this has to follow EquipGun.
    if (handObject && CurrentGun()) AttachHands();

    constexpr float kAimDistance = 5;
    float side = static_cast<float>(OrvikUtility::RandomSign());
    // Starts with the gun level, to a random side. The attach points must be filled by now, since
    // AimAtPoint flips the gun and moves it to one of them.
    AimAtPoint(Vector2(gunAttachPoint->Position()) + Vector2(kAimDistance * side, 0));
}

void AIShooter::EquipGun() {
    Gun* gun = m_inventory->AddGunToInventory(EquippedGun(), true);
    // Shoot makes one Attack call per shot, so a burst module is set to fire single shots.
    if (gun->singleModule && gun->singleModule->shootStyle == ProjectileModule::ShootStyle::Burst)
        gun->singleModule->shootStyle = ProjectileModule::ShootStyle::SemiAutomatic;
    gun->doesScreenShake = doesScreenShake;
    Audio::SetSwitch("CHR_Enemy", "Armed", gun->gameObject());  // nobody takes it for the hero's
    // As large as an int can be, so the gun does not run dry in practice.
    gun->ammo = std::numeric_limits<int>::max();
    SpriteOutlineManager::AddOutlineToSprite(gun->GetSprite(), Color::Black(), 0.1f, 0.05f,
                                             SpriteOutlineManager::OutlineType::NORMAL);
    sprite()->AttachRenderer(gun->GetSprite());
}

void AIShooter::AttachHands() {
    const Gun* gun = CurrentGun();
    // A two-handed gun gets both hands or, with AllowTwoHands off, none; other kinds of handedness
    // get none either. The caller has checked that there is a gun and a hand to copy.
    if (gun->Handedness() == GunHandedness::OneHanded) {
        AttachHand(gun->PrimaryHandAttachPoint());
    } else if (gun->Handedness() == GunHandedness::TwoHanded && AllowTwoHands) {
        AttachHand(gun->PrimaryHandAttachPoint());
        AttachHand(gun->SecondaryHandAttachPoint());
    }
}

void AIShooter::AttachHand(Transform* place) {
    auto* hand = GameObject::Instantiate(handObject->gameObject())->GetComponent<PlayerHandController>();
    hand->transform()->SetParent(transform());
    CurrentGun()->GetSprite()->AttachRenderer(hand->sprite());
    hand->attachPoint = place;
    m_attachedHands.emplace_back(hand);
    // Follows the body: hands made while its renderer is off start out hidden too.
    hand->ForceRenderersOff = !renderer()->IsEnabled();
    healthHaver()->RegisterBodySprite(hand->sprite());
}

void AIShooter::WhenStarted() { healthHaver()->OnPreDeath.Add<&AIShooter::HandlePreDeath>(this); }

void AIShooter::HandlePreDeath(Vector2) {
    // Stops the pattern source before the death itself, provided one was ever made.
    if (m_cachedOrvikBulletSource) m_cachedOrvikBulletSource->SetEnabled(false);
    ToggleGunAndHandRenderers(false, "OnPreDeath");
}

void AIShooter::EachFrame() {
    // Repeated each frame because it also refreshes the depth, but not before the enemy has been
    // engaged.
    if (aiActor()->HasBeenEngaged()) HandleGunFlipping();
    if (aiActor()->IsFalling() && m_cachedOrvikBulletSource) m_cachedOrvikBulletSource->SetEnabled(false);
    // The gun follows the way the actor faces as long as it has no target.
    if (BackupAimInMoveDirection && !aiActor()->TargetRigidbody())
        AimInDirection(OrvikMathCollege::DegreesToVector(aiActor()->FacingDirection()));
}

// --- Aiming ---

static constexpr float kOverrideAimDistance = 5;

std::optional<Vector2> AIShooter::OverrideAimDirection() const {
    if (!OverrideAimPoint) return {};
    return (*OverrideAimPoint - aiActor()->CenterPosition()).Normalized();
}

void AIShooter::SetOverrideAimDirection(std::optional<Vector2> direction) {
    OverrideAimPoint.reset();
    // Kept as a point in the world, so the direction shifts when the actor moves. From (2, 3),
    // direction (1, 0) stores (7, 3); after a move to (2, 8), OverrideAimDirection gives about
    // (0.71, -0.71). An empty direction just clears the override.
    if (direction) OverrideAimPoint = aiActor()->CenterPosition() + *direction * kOverrideAimDistance;
}

float AIShooter::AimTimeScale() const {
    // Both scales multiply: 0.5 here with 0.5 on the actor turns the gun at a quarter.
    return aiActor() ? m_aimTimeScale * aiActor()->LocalTimeScale : m_aimTimeScale;
}

void AIShooter::AimAtTarget() {
    if (OverrideAimPoint)
        AimAtOverride();
    else if (const SpeculativeRigidbody* target = aiActor()->TargetRigidbody())
        AimAtPoint(target->GetUnitCenter(ColliderType::HitBox));
}

void AIShooter::AimInDirection(Vector2 direction) {
    AimAtPoint(aiActor()->CenterPosition() + direction * kOverrideAimDistance);
}

// What is too near would make the gun jump about.
void AIShooter::AimAtPoint(Vector2 point) {
    // An override beats whatever point the caller passes, so AimInDirection and the shooting
    // methods that aim through here obey it too.
    if (OverrideAimPoint) return AimAtOverride();
    if (!CurrentGun()) return;
    float minDistance = IsReallyBigBoy ? 10 : 5;
    Vector2 center = specRigidbody()->UnitCenter();
    Vector2 way = point - center;
    // A point nearer than the minimum is pushed outwards along the same line: from a centre of (0,
    // 0) with a minimum of 5, (3, 0) becomes (5, 0). Points further away stay as they are.
    if (way.Magnitude() < minDistance) point = center + way.Normalized() * minDistance;
    GunAngle = CurrentGun()->HandleAimRotation(point, true, AimTimeScale());
    HandleGunFlipping();
}

void AIShooter::AimAtOverride() {
    if (!CurrentGun() || !OverrideAimPoint) return;
    // The override point is taken as it is, without the minimum distance and without AimTimeScale.
    GunAngle = CurrentGun()->HandleAimRotation(*OverrideAimPoint);
    HandleGunFlipping();
}

void AIShooter::ExternalHandleGunFlipping() { HandleGunFlipping(); }

void AIShooter::HandleGunFlipping() {
    constexpr float kLeft = 105, kRight = 75;  // between them it stays on its side
    Gun* gun = CurrentGun();
    if (!gun) return;
    // The gap between the two limits keeps the gun from flickering from side to side. Turning from
    // 60 to 100 it stays on the right, at 106 it goes left, and on the way back it stays there
    // until the angle is below 75. The absolute value makes this the same for aiming down.
    if (std::abs(GunAngle) > kLeft) {
        gunAttachPoint->SetLocalPosition(m_attachPoints.left);
        gun->HandleSpriteFlip(true);
    } else if (std::abs(GunAngle) < kRight) {
        gunAttachPoint->SetLocalPosition(m_attachPoints.right);
        gun->HandleSpriteFlip(false);
    }
    PlaceGunInDepth();
}

// Behind the body while it aims up.
void AIShooter::PlaceGunInDepth() {
    constexpr float kBehind = -0.075f, kBefore = 0.875f;
    const Gun* gun = CurrentGun();
    bool isBehind =
        !ForceVazErTop && GunAngle >= GameActor::BACKFACING_ANGLE_MIN && GunAngle <= GameActor::BACKFACING_ANGLE_MAX;
    // A two-handed gun not aimed up gets 0.875. Others stay at -0.075 whichever way they point,
    // and then just the hands change, between 0.05 and 0.15. The caller has checked the gun.
    bool isBefore = !isBehind && gun->Handedness() == GunHandedness::TwoHanded;
    if (!gun->forceFlat) gun->GetSprite()->HeightOffGround = isBefore ? kBefore : kBehind;
    for (PlayerHandController* hand : m_attachedHands)
        hand->handHeightFromGun = hand->sprite()->HeightOffGround = isBehind ? 0.05f : 0.15f;
    // Comes last, so that the heights set above take effect.
    sprite()->UpdateZDepth();
}

// --- Shooting ---

bool AIShooter::CanShootOtherEnemies() const { return aiActor() && aiActor()->CanTargetEnemies(); }

AIBulletBankEntry* AIShooter::GetBulletEntry(const std::string& overrideBulletName) const {
    const std::string& name = overrideBulletName.empty() ? bulletName : overrideBulletName;
    // No name at all is a normal case, in which the gun or module uses its own projectile; it
    // gives null without an error.
    if (name.empty()) return nullptr;
    if (bulletBank())
        for (AIBulletBankEntry& entry : bulletBank()->Bullets)
            if (entry.Name == name) return &entry;
    // Reached when the bank is missing or has no such entry. The name must match in case here and
    // the first match wins, while the bank's GetBullet ignores case and takes the last.
    Log::Error("Unknown bullet type {0} on {1}", name, Name());
    return nullptr;
}

void AIShooter::Shoot(const std::string& overrideBulletName) {
    if (HasVolley()) return ShootVolleyAtTarget(overrideBulletName);
    Gun* gun = CurrentGun();
    if (!EquippedGun() || !gun) return;
    const AIBulletBankEntry* entry = GetBulletEntry(overrideBulletName);
    // The handler is attached around this one attack and removed again, so repeated shots do not
    // pile it up on the gun.
    gun->PostProcessProjectile.Add<&AIShooter::HandleProjectile>(this);
    gun->Attack(entry && entry->OverrideProjectile ? &entry->ProjectileData : nullptr,
                entry ? entry->BulletObject.Get() : nullptr);
    gun->PostProcessProjectile.Remove<&AIShooter::HandleProjectile>(this);
    // The gun's own waiting and reloading would hold back the next Shoot; the pause between shots
    // comes from Cooldown instead.
    gun->ClearCooldowns();
    gun->ClearReloadData();
}

void AIShooter::ShootAtTarget(const std::string& overrideBulletName) {
    if (healthHaver()->IsDead()) return;
    if (!aiActor()->OverrideTarget) aiActor()->OverrideTarget = nullptr;
    const SpeculativeRigidbody* target = aiActor()->TargetRigidbody();
    if (!target) return;
    // A volley works out its own angle from its muzzle and leaves the gun's aim alone.
    if (!HasVolley()) AimAtPoint(target->GetUnitCenter(ColliderType::HitBox));
    Shoot(overrideBulletName);
}

void AIShooter::ShootInDirection(Vector2 direction, const std::string& overrideBulletName) {
    if (healthHaver()->IsDead()) return;
    if (HasVolley()) return ShootVolleyInDirection(direction, overrideBulletName);
    AimInDirection(direction);
    Shoot(overrideBulletName);
}

void AIShooter::ShootAtTarget(Vector2 targetPosition) {
    if (volley) return ShootVolleyAtTarget(targetPosition);
    AimAtPoint(targetPosition);
    Shoot();
}

void AIShooter::ContinueShoot(Vector2 targetPosition) {
    AimAtPoint(targetPosition);
    // Aims first, so the attack in progress goes on towards the new place.
    if (CurrentGun()) CurrentGun()->ContinueAttack();
}

void AIShooter::CeaseAttack() {
    if (CurrentGun()) CurrentGun()->CeaseAttack();
}

void AIShooter::Reload() {
    if (CurrentGun()) CurrentGun()->Reload();
}

void AIShooter::StartPreFireAnim() {
    const Gun* gun = CurrentGun();
    if (gun && !gun->enemyPreFireAnimation.empty()) gun->spriteAnimator()->Play(gun->enemyPreFireAnimation);
}

bool AIShooter::IsPreFireComplete() const {
    const Gun* gun = CurrentGun();
    // No gun or no animation counts as complete, so whoever waits for this does not wait forever.
    return !gun || gun->enemyPreFireAnimation.empty() || !gun->spriteAnimator()->IsPlaying(gun->enemyPreFireAnimation);
}

void AIShooter::Cooldown() {
    // The first source that applies wins: a custom period of 1.5 is used even if the volley's
    // first module says 0.5. A volley must have at least one module, and with none of the three no
    // cooldown starts.
    if (customShootCooldownPeriod > 0)
        Cooldown(customShootCooldownPeriod);
    else if (volley)
        Cooldown(volley->projectiles.at(0)->cooldownTime);
    else if (CurrentGun())
        Cooldown(CurrentGun()->GetPrimaryCooldown());
}

void AIShooter::Cooldown(float seconds) { StartRoutine(HandleCooldown(seconds)); }

Routine AIShooter::HandleCooldown(float seconds) {
    // Raised before the wait, so the flag is already up during the whole pause.
    m_onCooldown = true;
    co_await Seconds(seconds);
    m_onCooldown = false;
}

// --- Patterns ---

Transform* AIShooter::BulletSourceTransform() const {
    // A set attach point comes first, then the gun's barrel, then the volley's muzzle. Without
    // these it is the place where a gun would hang or, at last, the actor itself.
    if (bulletScriptAttachPoint) return bulletScriptAttachPoint;
    if (CurrentGun()) return CurrentGun()->barrelOffset;
    if (volley) return volleyShootPosition;
    return gunAttachPoint ? gunAttachPoint.Get() : transform();
}

BulletScriptSource* AIShooter::OrvikBulletSource() {
    if (!m_cachedOrvikBulletSource) {
        // The point is chosen when the source is first needed; while that source exists, changing
        // the gun later does not move it. A source already on the point is used before a new one
        // is added.
        GameObject* point = BulletSourceTransform()->gameObject();
        m_cachedOrvikBulletSource = point->GetComponent<BulletScriptSource>();
        if (!m_cachedOrvikBulletSource) m_cachedOrvikBulletSource = point->AddComponent<BulletScriptSource>();
    }
    return m_cachedOrvikBulletSource;
}

void AIShooter::ShootBulletScript(const BulletScriptSelector& bulletScript) {
    BulletScriptSource* source = OrvikBulletSource();
    // The source needs its manager and script before Initialize; the bank set here is what turns
    // the script's bullets into projectiles.
    source->BulletManager = bulletBank();
    source->BulletScript = bulletScript;
    source->Initialize();
}

// --- Volleys ---

template <class Fire>
void AIShooter::ForEachShot(Fire&& fire) {
    for (ProjectileModule* module : volley->projectiles) {
        // Asked once per module, so a shot and its mirrored twin share one angle. The count goes
        // up after both, which lets them use the same current projectile.
        float angle = module->GetAngleForShot();
        fire(module, module->positionOffset, angle, false);
        if (module->mirror) fire(module, module->InversePositionOffset(), angle, true);
        module->IncrementShootCount();
    }
}

Projectile* AIShooter::SpawnVolleyShot(ProjectileModule* module, const std::string& overrideBulletName,
                                       Vector3 position, float angle) const {
    // A named entry's object comes before the module's own projectile; an entry without an object
    // still applies its data. With neither object the result is null, which the callers skip.
    const AIBulletBankEntry* entry = GetBulletEntry(overrideBulletName);
    const Projectile* usual = module->GetCurrentProjectile();
    GameObject* prefab = entry && entry->BulletObject ? entry->BulletObject.Get()
                         : usual                      ? usual->gameObject()
                                                      : nullptr;
    GameObject* object =
        prefab ? SpawnManager::SpawnProjectile(prefab, position, Quaternion::Euler(0, 0, angle), true) : nullptr;
    if (!object) return nullptr;
    auto* projectile = object->GetComponent<Projectile>();
    // Copied before the phantom's multiplier, which would otherwise be lost.
    if (entry && entry->OverrideProjectile) projectile->baseData.SetAll(entry->ProjectileData);
    if (aiActor() && aiActor()->IsBlackPhantom())
        projectile->baseData.speed *= aiActor()->BlackPhantomProperties.BulletSpeedMultiplier;
    projectile->SetShooter(specRigidbody());
    return projectile;
}

// The twin leans to the other side of the aim: aiming at 30 with a module angle of 10, the pair
// flies at 40 and 20.
static float MirrorIf(bool isMirrored, float angle) { return isMirrored ? -angle : angle; }

void AIShooter::ShootVolleyAtTarget(const std::string& overrideBulletName) {
    const SpeculativeRigidbody* target = aiActor()->TargetRigidbody();
    if (!target) return;
    Vector3 muzzle = volleyShootPosition->Position();
    float aim = ToAngle(target->GetUnitCenter(ColliderType::HitBox) - Vector2(muzzle));
    ForEachShot([&](ProjectileModule* module, Vector3 offset, float angle, bool isMirrored) {
        // The offset turns with the aim: at an aim of 90, a module offset of (1, 0) puts the shot
        // one unit above the muzzle instead of to its right.
        Projectile* shot = SpawnVolleyShot(module, overrideBulletName, muzzle + Quaternion::Euler(0, 0, aim) * offset,
                                           aim + MirrorIf(isMirrored, angle));
        if (!shot) return;
        // What these shots can hit follows the actor's targeting at the moment of firing.
        shot->collidesWithEnemies = aiActor()->CanTargetEnemies();
        shot->collidesWithPlayer = aiActor()->CanTargetPlayers();
        PostProcessProjectile(shot);
    });
}

void AIShooter::ShootVolleyInDirection(Vector2 direction, const std::string& overrideBulletName) {
    Vector3 muzzle = volleyShootPosition->Position();
    float aim = ToAngle(direction);
    ForEachShot([&](ProjectileModule* module, Vector3 offset, float angle, bool isMirrored) {
        Projectile* shot = SpawnVolleyShot(module, overrideBulletName, muzzle + Quaternion::Euler(0, 0, aim) * offset,
                                           aim + MirrorIf(isMirrored, angle));
        if (!shot) return;
        shot->SetOwnerSafe(aiActor(), aiActor()->GetActorName());
        PostProcessProjectile(shot);
    });
    // The casing falls from the muzzle when no transform of its own is set.
    SpawnVolleyShellCasing((volleyShellTransform ? volleyShellTransform : volleyShootPosition)->Position());
    ShowVolleyShot(aim);
    Audio::Post("Play_ANM_Gull_Shoot_01", gameObject());
}

void AIShooter::ShootVolleyAtTarget(Vector2 targetPosition) {
    Vector2 center = aiActor()->CenterPosition();
    float aim = ToAngle(targetPosition - center);
    ForEachShot([&](ProjectileModule* module, Vector3 offset, float angle, bool isMirrored) {
        // These shots begin around the actor's centre, not at volleyShootPosition, with the offset
        // turned by the aim plus the module's angle. The empty name leaves the choice to
        // bulletName.
        SpawnVolleyShot(module, {}, Vector3(center) + Quaternion::Euler(0, 0, aim + angle) * offset,
                        aim + MirrorIf(isMirrored, angle));
    });
}

void AIShooter::ShowVolleyShot(float angle) const {
    // All of these are needed, even if the octant below is not used; the volley fires without a
    // flash otherwise.
    if (!gunAttachPoint || !volleyShellTransform || !volleyShootVfx) return;
    Vector3 muzzle = volleyShootPosition->Position();
    if (usesOctantShootVFX) {
        Vector2 direction = muzzle - volleyShellTransform->Position();
        // Replaces the passed angle by one of eight, from the line between shell transform and
        // muzzle: octant 0 gives 90 degrees, 2 gives 0 and 6 gives -180.
        angle = 90.0f - 45 * OrvikMathCollege::VectorToOctant(direction);
    }
    GameObject* flash = SpawnManager::SpawnVFX(volleyShootVfx, muzzle, Quaternion::Euler(0, 0, angle));
    auto* flashSprite = flash ? flash->GetComponent<spkBaseSprite>() : nullptr;
    if (!flashSprite) return;
    flashSprite->HeightOffGround = 2;
    sprite()->AttachRenderer(flashSprite);
    flashSprite->SetIsPerpendicular(true);
    flashSprite->SetUsesOverrideMaterial(true);
}

void AIShooter::SpawnVolleyShellCasing(Vector3 position) const {
    constexpr float kForce = 1.5f;
    if (!volleyShellCasing) return;
    GameObject* casing = SpawnManager::SpawnDebris(volleyShellCasing, position);
    if (!casing) return;
    if (auto* shell = casing->GetComponent<ShellCasing>()) shell->Trigger();
    auto* debris = casing->GetComponent<DebrisObject>();
    if (!debris) return;
    // The casing goes up at 1 to 2.5 and sideways at 1.5 * 1.5 = 2.25 to 1.5 * 2.5 = 3.75.
    float up = 1 + kForce * Random::Value(), strength = kForce * (kForce + Random::Value());
    // Thrown against the casing's own right: one whose right points to positive x flies to the
    // left.
    float side = casing->transform()->Right().x > 0 ? -1.0f : 1.0f;
    // Its height above the actor's origin, plus up to half a unit by chance, is how far it has to
    // fall.
    float height = casing->transform()->Position().y - aiActor()->transform()->Position().y + 0.5f * Random::Value();
    debris->Trigger({side * strength, 0, up}, height);
}

// --- Showing and hiding ---

static void Show(OverridableBool& isHidden, bool value, const std::string& reason) {
    // The flag stores hiding, so the value is turned round. With a reason, just that reason's
    // override changes. Without one the base changes, and showing also drops all reasons,
    // including "OnPreDeath"; hiding leaves them in place.
    if (!reason.empty()) return isHidden.SetOverride(reason, !value);
    isHidden.BaseValue = !value;
    if (value) isHidden.ClearOverrides();
}

void AIShooter::ToggleGunRenderers(bool value, const std::string& reason) {
    Show(m_hideGunRenderers, value, reason);
    UpdateGunRenderers();
}

void AIShooter::ToggleHandRenderers(bool value, const std::string& reason) {
    Show(m_hideHandRenderers, value, reason);
    UpdateHandRenderers();
}

void AIShooter::ToggleGunAndHandRenderers(bool value, const std::string& reason) {
    ToggleGunRenderers(value, reason);
    ToggleHandRenderers(value, reason);
}

void AIShooter::UpdateGunRenderers() {
    // Acts on the gun held at this moment; one that is taken up later needs another call to get
    // the same state.
    if (CurrentGun()) CurrentGun()->ToggleRenderers(!m_hideGunRenderers.Value());
}

void AIShooter::UpdateHandRenderers() {
    // Hands take the hidden state as it is, while the gun above takes its opposite.
    for (PlayerHandController* hand : m_attachedHands) hand->ForceRenderersOff = m_hideHandRenderers.Value();
}
