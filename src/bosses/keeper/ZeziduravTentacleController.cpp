#include "bosses/keeper/ZeziduravTentacleController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/DirectionalAnimation.h"
#include "actors/HealthHaver.h"
#include "bosses/keeper/ZeziduravController.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/SpawningProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/PickupObjectDatabase.h"

using namespace Vector2Extensions;

RECORD(ZeziduravTentacleControllerDirectionalAnimationBool, Back, BackRight, ForwardRight, Forward, ForwardLeft,
       BackLeft);
CLASS(ZeziduravTentacleController, OrvikBehaviour, IdleAnimation, ShootAnimation, GunId, OverrideProjectile,
      UsesOverrideProjectileData, OverrideProjectileData, FireTime, ShotCooldown, Cooldown, gunBehindTentacle,
      tentacleBehindBody, RampBullets, RampStartHeight, RampTime, SpawnBullets, MinSpawnRadius, MaxSpawnRadius,
      MaxConcurrentAdds);

// Left and right are the boss's own while it shows its back, and the viewer's while it shows its face.
bool ZeziduravTentacleControllerDirectionalAnimationBool::IsBehind(float facing) const {
    const bool isEast = std::abs(facing) < 90;
    if (facing >= GameActor::BACKFACING_ANGLE_MIN && facing <= GameActor::BACKFACING_ANGLE_MAX) {
        if (facing >= GameActor::BACKWARDS_ANGLE_MIN && facing < GameActor::BACKWARDS_ANGLE_MAX) return Back;
        return isEast ? BackLeft : BackRight;
    }
    if (facing >= GameActor::FORWARDS_ANGLE_MIN && facing <= GameActor::FORWARDS_ANGLE_MAX) return Forward;
    return isEast ? ForwardRight : ForwardLeft;
}

void ZeziduravTentacleController::WhenStarted() {
    m_body = transform()->Parent()->GetComponent<ZeziduravController>();
    m_gunAttachPoint = transform()->Find("gun");
    CreateGun();
    ChooseProjectile();
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.3f);
    SpriteOutlineManager::AddOutlineToSprite(m_gun->GetSprite(), Color::Black(), 0.35f);
    m_body->healthHaver()->RegisterBodySprite(sprite());
    m_body->sprite()->AttachRenderer(sprite());  // nothing gets between them
    m_cooldown = Cooldown;
    spriteAnimator()->AnimationCompleted.Add<&ZeziduravTentacleController::HandleAnimationCompleted>(this);
}

void ZeziduravTentacleController::CreateGun() {
    GameObject* object = GameObject::Instantiate(PickupObjectDatabase::GetById(GunId)->gameObject());
    object->transform()->SetParent(m_gunAttachPoint, false);
    m_gun = object->GetComponent<::Gun>();
    m_gun->NoOwnerOverride = true;
    m_gun->Initialize(m_body->aiActor());
    object->SetActive(true);
    m_gun->GetSprite()->HeightOffGround = 0.05f;
    sprite()->AttachRenderer(m_gun->GetSprite());
}

void ZeziduravTentacleController::ChooseProjectile() {
    ProjectileModule* module = m_gun->DefaultModule();
    if (OverrideProjectile) module->projectiles = {OverrideProjectile};
    if (UsesOverrideProjectileData) {
        m_overrideProjectileData = OverrideProjectileData;
    } else {
        m_overrideProjectileData = module->projectiles[0]->baseData;
        m_overrideProjectileData.damage = 0.5f;
    }
    m_gun->ammo = std::numeric_limits<int>::max();
    module->numberOfShotsInClip = 0;
    module->usesOptionalFinalProjectile = false;
    if (!RampBullets) return;
    m_gun->rampBullets = true;
    m_gun->rampStartHeight = RampStartHeight;
    m_gun->rampTime = RampTime;
}

// --- Each frame ---

void ZeziduravTentacleController::EachFrame() {
    UpdateAnimation();
    PlaceInDepth();
    Aim();
    UpdateAttack();
}

float ZeziduravTentacleController::Facing() const {
    return OrvikMathCollege::ClampAngle180(m_body->aiAnimator()->FacingDirection());
}

// A shot's animation keeps its time while the body turns.
void ZeziduravTentacleController::UpdateAnimation() {
    spkSpriteAnimator* animator = spriteAnimator();
    const DirectionalAnimation::Info* info =
        m_currentAnimation ? m_currentAnimation->GetInfo(Facing()) : IdleAnimation->GetInfo(Facing(), true);
    if (!info) return;
    sprite()->SetFlipX(info->flipped);
    if (!m_currentAnimation)
        animator->Play(info->name);
    else if (!animator->IsPlaying(info->name))
        animator->PlayFrom(info->name, animator->ClipTimeSeconds());
}

void ZeziduravTentacleController::Play(DirectionalAnimation* anim) {
    m_currentAnimation = anim;
    const DirectionalAnimation::Info* info = anim->GetInfo(Facing(), true);
    if (!info) return;
    sprite()->SetFlipX(info->flipped);
    spriteAnimator()->Play(info->name);
}

void ZeziduravTentacleController::HandleAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip*) {
    if (IsEnabled()) m_currentAnimation = nullptr;
}

void ZeziduravTentacleController::PlaceInDepth() {
    sprite()->HeightOffGround = tentacleBehindBody.IsBehind(Facing()) ? -0.1f : 0.1f;
    m_gun->GetSprite()->HeightOffGround = gunBehindTentacle.IsBehind(Facing()) ? -0.05f : 0.05f;
}

void ZeziduravTentacleController::Aim() {
    constexpr float kLeft = 105, kRight = 75;  // between them the gun stays on its side
    if (m_body->LaserActive())
        m_targetLocation = m_body->LaserFiringCenter() + OrvikMathCollege::DegreesToVector(Facing(), 10);
    else if (const SpeculativeRigidbody* target = m_body->aiActor()->TargetRigidbody())
        m_targetLocation = target->GetUnitCenter(ColliderType::HitBox);
    m_gunAngle = m_gun->HandleAimRotation(m_targetLocation);
    const bool isFlipped = m_gunFlipped ? std::abs(m_gunAngle) >= kRight : std::abs(m_gunAngle) > kLeft;
    if (isFlipped == m_gunFlipped) return;
    m_gun->HandleSpriteFlip(isFlipped);
    m_gunFlipped = isFlipped;
}

void ZeziduravTentacleController::UpdateAttack() {
    if (m_fireTimer <= 0) {
        m_cooldown = std::max(0.0f, m_cooldown - OrvikTime::DeltaTime());
        return;
    }
    m_fireTimer -= OrvikTime::DeltaTime();
    const bool isCrowded = SpawnBullets && static_cast<float>(CurrentAdds()) >= MaxConcurrentAdds;
    if (m_fireTimer <= 0 || isCrowded) return CeaseAttack();
    if (ShotCooldown <= 0) {
        m_gun->ContinueAttack(true, &m_overrideProjectileData);
        return;
    }
    m_shotCooldown -= OrvikTime::DeltaTime();
    if (m_shotCooldown > 0) return;
    m_gun->CeaseAttack();
    Fire();
    m_shotCooldown = ShotCooldown;
}

// --- Attacks ---

bool ZeziduravTentacleController::IsReady() const {
    if (SpawnBullets && static_cast<float>(CurrentAdds()) >= MaxConcurrentAdds) return false;
    const auto* source = m_gun ? m_gun->barrelOffset->GetComponent<::BulletScriptSource>() : nullptr;
    return (!source || source->IsEnded()) && m_fireTimer <= 0 && m_cooldown <= 0;
}

int ZeziduravTentacleController::CurrentAdds() const {
    if (!SpawnBullets) return 0;
    const auto inFlight = std::ranges::count_if(m_spawningProjectiles, [](const auto& shot) { return bool(shot); });
    const RoomHandler* room = m_body->aiActor()->parentRoom;
    const int others = room ? room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) - 1 : 0;
    return static_cast<int>(inFlight) + std::max(0, others);
}

void ZeziduravTentacleController::StartFiring() {
    Fire();
    m_fireTimer = FireTime;
    m_shotCooldown = ShotCooldown;
    m_cooldown = Cooldown;
    PlayShot();
}

void ZeziduravTentacleController::SingleFire(std::optional<float> angleOffset) {
    m_gun->ClearCooldowns();
    Fire(angleOffset);
    m_cooldown = Cooldown;
    PlayShot();
}

void ZeziduravTentacleController::CeaseAttack() {
    if (m_gun) m_gun->CeaseAttack();
    m_fireTimer = 0;
    m_cooldown = Cooldown;
}

void ZeziduravTentacleController::PlayShot() {
    if (m_gun->DefaultModule()->shootStyle == ProjectileModule::ShootStyle::SemiAutomatic) Play(ShootAnimation);
}

void ZeziduravTentacleController::Fire(std::optional<float> angleOffset) {
    const SpeculativeRigidbody* target = m_body->aiActor()->TargetRigidbody();
    if (SpawnBullets && target) return FireSpawningProjectile(*target);
    if (angleOffset) {
        ProjectileModule* module = m_gun->DefaultModule();
        module->angleFromAim = *angleOffset;
        module->angleVariance = 0;
        module->alternateAngle = false;
    }
    m_gun->Attack(&m_overrideProjectileData);
}

// Lobs it so that it lands near the target, on the boss's side.
void ZeziduravTentacleController::FireSpawningProjectile(const SpeculativeRigidbody& target) {
    const Vector2 center = target.GetUnitCenter(ColliderType::HitBox);
    const float angle = ToAngle(m_body->specRigidbody()->GetUnitCenter(ColliderType::HitBox) - center);
    const float turn = Random::Range(-90.0f, 90.0f), radius = Random::Range(MinSpawnRadius, MaxSpawnRadius);
    const Vector2 landing = center + OrvikMathCollege::DegreesToVector(angle + turn, radius);
    m_gun->HandleAimRotation(landing);
    m_gun->Attack(&m_overrideProjectileData);
    auto* shot = As<SpawningProjectile>(m_gun->LastProjectile.Get());
    if (!shot) return;
    const float flightTime = Vector2::Distance(shot->transform()->Position(), landing) / shot->baseData.speed;
    shot->gravity = -2 * shot->startingHeight / (flightTime * flightTime);
    shot->collidesWithPlayer = false;
    shot->UpdateCollisionMask();
    std::erase_if(m_spawningProjectiles, [](const auto& other) { return !other; });
    m_spawningProjectiles.emplace_back(shot);
}

::BulletScriptSource* ZeziduravTentacleController::BulletScriptSource() {
    GameObject* barrel = m_gun->barrelOffset->gameObject();
    auto* source = barrel->GetComponent<::BulletScriptSource>();
    return source ? source : barrel->AddComponent<::BulletScriptSource>();
}

void ZeziduravTentacleController::ShootBulletScript(const BulletScriptSelector& bulletScript) {
    AIBulletBank* bank = m_body->bulletBank();
    bank->rampBullets = RampBullets;
    bank->rampStartHeight = RampStartHeight;
    bank->rampTime = RampTime;
    bank->OverrideGun = m_gun;
    ::BulletScriptSource::Run(m_gun->barrelOffset->gameObject(), bank, bulletScript);
}
