/*
 * Runs a gun held by an enemy: creates it, points it at the body's target, sorts it before or
 * behind the body and fires it in bursts. StartFiring opens a burst, and EachFrame carries it on
 * through UpdateBurst until the count is reached or CeaseAttack is called. m_shotCooldown runs
 * between shots, m_cooldown between bursts. WhenStarted must have run first, since the per-frame
 * methods use m_body and m_gun without testing them.
 */
#include "actors/GunHandController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerHandController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/PickupObjectDatabase.h"

RECORD(GunHandControllerDirectionalAnimationBoolSixWay, Back, BackRight, ForwardRight, Forward, ForwardLeft, BackLeft);
RECORD(GunHandControllerDirectionalAnimationBoolEightWay, North, NorthEast, East, SouthEast, South, SouthWest, West,
       NorthWest);
CLASS(GunHandController, OrvikBehaviour, GunId, OverrideProjectile, UsesOverrideProjectileData, OverrideProjectileData,
      GunFlipMaster, handObject, isEightWay, gunBehindBody, gunBehindBodyEight, PreFireDelay, NumShots, ShotCooldown,
      Cooldown, RampBullets, RampStartHeight, RampTime);

// Expects degrees from -180 to 180 with 0 to the right, as only the absolute value tells right
// from left: 350 would count as left. Back is a narrower arc tested inside the back-facing one, so
// BackRight and BackLeft get what remains of that.
bool GunHandControllerDirectionalAnimationBoolSixWay::IsBehindBody(float angle) const {
    bool isRight = std::abs(angle) < 90;
    if (angle >= GameActor::BACKFACING_ANGLE_MIN && angle <= GameActor::BACKFACING_ANGLE_MAX) {
        if (angle >= GameActor::BACKWARDS_ANGLE_MIN && angle < GameActor::BACKWARDS_ANGLE_MAX) return Back;
        return isRight ? BackRight : BackLeft;
    }
    if (angle >= GameActor::FORWARDS_ANGLE_MIN && angle <= GameActor::FORWARDS_ANGLE_MAX) return Forward;
    return isRight ? ForwardRight : ForwardLeft;
}

bool GunHandControllerDirectionalAnimationBoolEightWay::IsBehindBody(float angle) const {
    const bool counterClockwise[] = {East, NorthEast, North, NorthWest, West, SouthWest, South, SouthEast};
    // Adding half a sector centres each on its direction: 100 gives 122.5 / 45, index 2, North;
    // -90 wraps to 292.5 / 45, index 6, South. The % 8 catches a value rounded up to 360.
    return counterClockwise[static_cast<int>(Mathf::Repeat(angle + 22.5f, 360) / 45) % 8];
}

void GunHandController::WhenStarted() {
    m_body = transform()->Parent()->gameObject()->GetComponent<AIActor>();
    // The gun comes first, because the hand, the projectile and the settings below need it.
    CreateGun();
    if (handObject) AttachHand();
    ChooseProjectile();
    m_gun->ammo = std::numeric_limits<int>::max();
    if (m_gun->DefaultModule()) m_gun->DefaultModule()->numberOfShotsInClip = 0;
    if (RampBullets) {
        m_gun->rampBullets = true;
        m_gun->rampStartHeight = RampStartHeight;
        m_gun->rampTime = RampTime;
    }
    SpriteOutlineManager::AddOutlineToSprite(m_gun->GetSprite(), Color::Black(), 0.35f);
    // Starts as if a burst had just ended, so IsReady stays false for the first Cooldown seconds.
    m_cooldown = Cooldown;
}

void GunHandController::CreateGun() {
    GameObject* pivot = GameObject::Create("gun", transform());
    GameObject* object = GameObject::Instantiate(PickupObjectDatabase::GetById(GunId)->gameObject());
    object->transform()->SetParent(pivot->transform(), false);
    // The leading :: is needed because the method Gun hides the class in here.
    m_gun = object->GetComponent<::Gun>();
    m_gun->NoOwnerOverride = true;
    m_gun->Initialize(m_body);
    object->SetActive(true);
    m_gun->GetSprite()->HeightOffGround = 0.05f;
    m_body->sprite()->AttachRenderer(m_gun->GetSprite());
}

void GunHandController::AttachHand() {
    auto* hand = GameObject::Instantiate(handObject->gameObject())->GetComponent<PlayerHandController>();
    hand->transform()->SetParent(transform());
    m_gun->GetSprite()->AttachRenderer(hand->sprite());
    hand->attachPoint = m_gun->PrimaryHandAttachPoint();
    m_body->healthHaver()->RegisterBodySprite(hand->sprite());
    if (healthHaver()) healthHaver()->RegisterBodySprite(hand->sprite());
}

void GunHandController::ChooseProjectile() {
    if (OverrideProjectile) m_gun->DefaultModule()->projectiles = {OverrideProjectile};
    if (UsesOverrideProjectileData) {
        m_overrideProjectileData = OverrideProjectileData;
        return;
    }
    // A copy, so changing the damage leaves the projectile's own data as it was. singleModule must
    // have at least one projectile.
    m_overrideProjectileData = m_gun->singleModule->projectiles[0]->baseData;
    m_overrideProjectileData.damage = 0.5f;
}

void GunHandController::EachFrame() {
    PlaceGunInDepth();
    // Without a target the last location stays, and the gun keeps aiming there.
    if (const SpeculativeRigidbody* target = m_body->TargetRigidbody())
        m_targetLocation = target->GetUnitCenter(ColliderType::HitBox);
    m_gunAngle = m_gun->HandleAimRotation(m_targetLocation);
    HandleGunFlipping();
    UpdateBurst();
}

void GunHandController::PlaceGunInDepth() {
    constexpr float kBehind = -0.2f, kBefore = 0.1f;
    float facing = m_body->aiAnimator()->FacingDirection();
    bool isBehind = isEightWay ? gunBehindBodyEight.IsBehindBody(facing) : gunBehindBody.IsBehindBody(facing);
    m_gun->GetSprite()->HeightOffGround = isBehind ? kBehind : kBefore;
}

void GunHandController::HandleGunFlipping() {
    constexpr float kLeft = 105, kRight = 75;  // between them it stays on its side
    // Two limits keep the gun from flickering near the vertical: at 110 it flips, back at 80 it
    // stays flipped, and at 74 it returns.
    bool isFlipped = m_gunFlipped ? std::abs(m_gunAngle) >= kRight : std::abs(m_gunAngle) > kLeft;
    // The master's state replaces the own decision. Whether it is from this frame or the last
    // depends on which hand is updated first.
    if (GunFlipMaster) isFlipped = GunFlipMaster->m_gunFlipped;
    if (isFlipped == m_gunFlipped) return;
    m_gun->HandleSpriteFlip(isFlipped);
    m_gunFlipped = isFlipped;
}

void GunHandController::UpdateBurst() {
    if (m_isFiring && (m_body->IsFrozen || m_body->healthHaver()->IsDead())) CeaseAttack();
    if (!m_isFiring) {
        m_cooldown = std::max(0.0f, m_cooldown - OrvikTime::DeltaTime());
        return;
    }
    // With NumShots 3, ShotCooldown 0.2 and PreFireDelay 0.5, shots come about 0.5, 0.7 and 0.9
    // seconds after StartFiring, and the third ends the burst. Without a delay StartFiring itself
    // fires the first, and the others follow after about 0.2 and 0.4.
    m_shotCooldown -= OrvikTime::DeltaTime();
    if (m_shotCooldown > 0) return;
    Fire();
    // Set afresh, not added to, so a long frame delays the rest of the burst instead of firing
    // several shots at once.
    m_shotCooldown = ShotCooldown;
    if (m_shotsFired >= NumShots) CeaseAttack();
}

void GunHandController::StartFiring() {
    m_isFiring = true;
    m_shotsFired = 0;
    if (PreFireDelay <= 0) Fire(0);  // straight at the aim
    m_shotCooldown = PreFireDelay > 0 ? PreFireDelay : ShotCooldown;
}

void GunHandController::Fire(std::optional<float> angleOffset) {
    if (!m_gun) return;
    // An offset makes the shot exact by switching off the module's variance and alternation.
    // Nothing in this class puts the old values back.
    if (ProjectileModule* module = angleOffset ? m_gun->DefaultModule() : nullptr) {
        module->angleFromAim = *angleOffset;
        module->angleVariance = 0;
        module->alternateAngle = false;
    }
    // The gun's own cooldown and reload are cleared before each shot, so that the clock of the
    // burst sets the pace.
    m_gun->CeaseAttack();
    m_gun->ClearCooldowns();
    m_gun->ClearReloadData();
    m_gun->Attack(&m_overrideProjectileData);
    ++m_shotsFired;
}

// Restarts the pause between bursts even when none was under way, so repeated calls put off
// IsReady.
void GunHandController::CeaseAttack() {
    if (m_gun) m_gun->CeaseAttack();
    m_isFiring = false;
    m_cooldown = Cooldown;
}
