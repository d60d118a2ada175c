/*
 * Lets a copied gun follow its owner, aim and shoot. Initialize has to come first: it builds a
 * rotator object as parent, which carries place and angle, while the object itself holds the
 * sprite and the shoot point. Then EachFrameLate moves and turns the rotator and runs the trigger;
 * two of the triggers come as the owner's events instead and go straight to Fire. Both ways are
 * held back by m_fireCooldown. Fire reads the copied gun's default module and passes on to a beam,
 * a volley or a single shot, each credited to the owner.
 */
#include "items/allies/HoveringGunController.h"

#include "actors/AIActor.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/allies/PlayerOrbital.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(HoveringGunController, OrvikBehaviour, Position, Trigger, Aim, AimRotationAngularSpeed, ShootDuration,
      CooldownTime, OnlyOnEmptyReload, ConsumesTargetGunAmmo, ChanceToConsumeTargetGunAmmo, ShootAudioEvent,
      OnEveryShotAudioEvent, FinishedShootingAudioEvent);

// --- Arrival and end ---

void HoveringGunController::Initialize(Gun* targetGun, PlayerController* owner) {
    // Gives the gun a moment to turn before its first shot at an enemy: at 360 degrees a second,
    // 0.25 seconds are enough for a quarter turn.
    constexpr float kFirstAim = 0.25f;
    m_targetGun = targetGun;
    m_owner = owner;
    m_parentTransform = GameObject::Create("hover rotator", transform()->Parent())->transform();
    transform()->SetParent(m_parentTransform);
    TakeLookOf(*targetGun);
    if (Position == HoverPosition::CIRCULATE) {
        PlayerOrbital::JoinOrbitals(owner, this);
        m_ownerCenterAverage = owner->CenterPosition();
    }
    if (Trigger == FireType::ON_DODGED_BULLET)
        owner->OnDodgedProjectile.Add<&HoveringGunController::HandleDodgedProjectileFire>(this);
    if (Trigger == FireType::ON_FIRED_GUN)
        owner->PostProcessProjectile.Add<&HoveringGunController::HandleFiredGun>(this);
    if (Aim == AimType::NEAREST_ENEMY) m_fireCooldown = kFirstAim;
    UpdatePosition();
    LootEngine::DoDefaultSynergyPoof(sprite()->WorldCenter());
    m_initialized = true;
}

void HoveringGunController::TakeLookOf(const Gun& gun) {
    sprite()->SetSprite(gun.sprite()->Collection(), gun.sprite()->spriteId());
    sprite()->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::MiddleCenter);
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
    // The barrel's place is copied as it is for an unflipped sprite; KeepUpright mirrors it later.
    m_shootPointTransform = GameObject::Create("shoot point", transform())->transform();
    m_shootPointTransform->SetLocalPosition(gun.barrelOffset->LocalPosition());
}

void HoveringGunController::WhenDestroyed() {
    // The owner may be gone first, and then there are no events or orbit to leave.
    if (m_owner) {
        m_owner->OnDodgedProjectile.Remove<&HoveringGunController::HandleDodgedProjectileFire>(this);
        m_owner->PostProcessProjectile.Remove<&HoveringGunController::HandleFiredGun>(this);
        if (Position == HoverPosition::CIRCULATE) PlayerOrbital::LeaveOrbitals(m_owner, this);
        LootEngine::DoDefaultSynergyPoof(sprite()->WorldCenter());
    }
    PostAudio(FinishedShootingAudioEvent);
    // This object is the rotator's child, so the rotator would be left behind if it weren't
    // destroyed here.
    if (m_parentTransform) m_parentTransform->gameObject()->Destroy();
    OrvikBehaviour::WhenDestroyed();
}

void HoveringGunController::Reinitialize() {
    if (specRigidbody()) specRigidbody()->Reinitialize();
    // Brings the centre of the circle to the owner at once, without easing across the distance of
    // a jump.
    m_ownerCenterAverage = m_owner->CenterPosition();
}

void HoveringGunController::ToggleRenderer(bool visible) { sprite()->renderer()->SetEnabled(visible); }

void HoveringGunController::EachFrameLate() {
    if (!m_initialized || Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel()) return;
    UpdatePosition();
    UpdateFiring();
}

// --- Where it is and where it points ---

void HoveringGunController::AimAt(Vector2 point, bool instant) {
    m_currentAimTarget = OrvikMathCollege::Atan2Degrees(point - sprite()->WorldCenter());
    if (instant) m_parentTransform->SetLocalEulerAngles({0, 0, m_currentAimTarget});
}

void HoveringGunController::ChooseAim() {
    if (!m_owner) return;
    const RoomHandler* room = m_owner->CurrentRoom();
    float distance = 0;
    // The nearest enemy is the one nearest to the owner, not to the gun. With none, or with the
    // aim left to the player, the gun follows the owner's aim point.
    const AIActor* enemy = Aim == AimType::NEAREST_ENEMY && room
                               ? room->GetNearestEnemy(m_owner->CenterPosition(), distance, true, false)
                               : nullptr;
    m_hasEnemyTarget = enemy;
    AimAt(enemy ? enemy->CenterPosition() : Vector2(m_owner->unadjustedAimPoint));
}

void HoveringGunController::UpdatePosition() {
    ChooseAim();
    // Takes the shorter way round in limited steps. At 360 degrees a second and 60 frames, that is
    // 6 degrees a frame: from 350 towards 20 it goes to 356, then to 362.
    float angle = Mathf::MoveTowardsAngle(m_parentTransform->LocalEulerAngles().z, m_currentAimTarget,
                                          AimRotationAngularSpeed * OrvikTime::DeltaTime());
    m_parentTransform->SetLocalEulerAngles({0, 0, angle});
    // Wrapped to the range of 0 to 360 that KeepUpright compares with, so that 362 counts as 2.
    KeepUpright(OrvikMathCollege::ClampAngle360(angle));
    if (!m_owner) return;
    if (Position == HoverPosition::OVERHEAD)
        HoverOverhead();
    else
        Circulate();
}

void HoveringGunController::KeepUpright(float angle) {
    bool pointsLeft = angle > 90 && angle < 270;
    // The shift and the mirroring below build on what is there, so they may run once for a change
    // of side and not each frame. Exactly 90 and 270 degrees count as pointing right.
    if (pointsLeft == sprite()->FlipY()) return;
    float half = std::abs(sprite()->GetUntrimmedBounds().extents.y);
    transform()->SetLocalPosition(transform()->LocalPosition() + Vector3(0, pointsLeft ? half : -half));
    Vector3 shootPoint = m_shootPointTransform->LocalPosition();
    m_shootPointTransform->SetLocalPosition({shootPoint.x, -shootPoint.y, shootPoint.z});
    sprite()->SetFlipY(pointsLeft);
}

void HoveringGunController::HoverOverhead() {
    m_parentTransform->SetPosition(ToVector3ZisY(m_owner->CenterPosition() + Vector2(0, 1.5f)));
    sprite()->HeightOffGround = 2;
    sprite()->UpdateZDepth();
}

void HoveringGunController::Circulate() {
    constexpr float kTooFar = 20;
    float dt = OrvikTime::DeltaTime();
    Vector2 center = m_owner->CenterPosition();
    if (Vector2::Distance(center, m_parentTransform->Position()) > kTooFar) {
        m_parentTransform->SetPosition(center);
        Reinitialize();
    }
    Vector2 way = center - m_ownerCenterAverage;
    m_ownerCenterAverage += way.Normalized() * PlayerOrbital::CatchUpStep(way.Magnitude());

    // At least 1, as the count is divided by below and the tier may be empty.
    int count = std::max(1, PlayerOrbital::GetNumberOfOrbitalsInTier(m_owner, m_orbitalTier));
    // Places are spread evenly and turn by a common clock, so the gaps stay equal. Number 1 of 3
    // stands 120 degrees ahead of number 0, and at 120 degrees a second a round takes 3 seconds.
    float angle = 360.0f / static_cast<float>(count) * static_cast<float>(m_orbitalTierIndex) +
                  OrvikTime::ScaledTimeSinceStartup() * GetOrbitalRotationalSpeed();
    Vector2 target = m_ownerCenterAverage + OrvikMathCollege::DegreesToVector(angle, GetOrbitalRadius());
    target = {OrvikMathCollege::QuantizeFloat(target.x, 0.0625f), OrvikMathCollege::QuantizeFloat(target.y, 0.0625f)};
    if (SpeculativeRigidbody* body = specRigidbody()) {
        // With a body, physics does the moving: a target 0.1 units away in a frame of 0.02 seconds
        // gives a speed of 5. While time stands still dt is 0 and must not divide.
        if (dt > 0) body->Velocity = (target - Vector2(m_parentTransform->Position())) / dt;
        return;
    }
    m_parentTransform->SetPosition(ToVector3ZisY(target));
    sprite()->HeightOffGround = 0.5f;
    sprite()->UpdateZDepth();
}

// --- When it fires ---

bool HoveringGunController::IsTriggered() const {
    // Aimed by the player it fires whenever the cooldown allows, otherwise only while ChooseAim
    // has an enemy.
    if (Trigger == FireType::ON_COOLDOWN) return Aim == AimType::PLAYER_AIM || m_hasEnemyTarget;
    // The gun in the owner's hand is what counts here, not the copied one. The event triggers end
    // with null and so false.
    const Gun* gun = Trigger == FireType::ON_RELOAD && m_owner ? m_owner->CurrentGun() : nullptr;
    return gun && gun->IsReloading() && (!OnlyOnEmptyReload || gun->ClipShotsRemaining() <= 0);
}

void HoveringGunController::UpdateFiring() {
    if (m_fireCooldown > 0)
        m_fireCooldown -= OrvikTime::DeltaTime();
    else if (IsTriggered())
        Fire();
}

void HoveringGunController::HandleFiredGun(Projectile*, float) {
    // The gun's own shots come back here through DoPostProcessProjectile, and a cooldown above 0
    // turns them away.
    if (m_fireCooldown <= 0) Fire();
}
void HoveringGunController::HandleDodgedProjectileFire(Projectile* projectile) {
    if (m_fireCooldown <= 0 && projectile->collidesWithPlayer) Fire();
}

// --- What it fires ---

void HoveringGunController::PostAudio(const std::string& eventName) const {
    if (!eventName.empty()) Audio::Post(eventName, gameObject());
}

void HoveringGunController::Fire() {
    // First of all, for its own shots are the owner's too.
    m_fireCooldown = CooldownTime;
    ProjectileModule* module = m_targetGun ? m_targetGun->DefaultModule() : nullptr;
    Projectile* projectile = module ? module->GetCurrentProjectile() : nullptr;
    // With nothing to shoot the cooldown is spent all the same.
    if (!projectile || !m_owner) return;
    PostAudio(ShootAudioEvent);
    if (projectile->GetComponent<BeamController>()) {
        m_owner->StartRoutine(HandleFireShortBeam(this, projectile, m_owner, ShootDuration));
        // Holds the next shot back while the beam lasts: a cooldown of 1 and a duration of 2 give
        // 2.
        m_fireCooldown = std::max(m_fireCooldown, ShootDuration);
    } else if (m_targetGun->Volley()) {
        if (ShootDuration > 0)
            StartRoutine(FireVolleyForDuration(m_targetGun->Volley(), m_owner, ShootDuration));
        else
            FireVolley(*m_targetGun->Volley(), m_owner, WorldAngle(), ShootPoint());
    } else {
        DoSingleProjectile(*projectile, m_owner, module->GetAngleForShot() + WorldAngle(), ShootPoint(), true);
    }
}

void HoveringGunController::FireVolley(const ProjectileVolleyData& volley, PlayerController* source, float targetAngle,
                                       std::optional<Vector2> overrideSpawnPoint) {
    PostAudio(OnEveryShotAudioEvent);
    for (ProjectileModule* module : volley.projectiles) {
        const Projectile* projectile = module->GetCurrentProjectile();
        if (projectile && !projectile->GetComponent<BeamController>())
            DoSingleProjectile(*projectile, source, module->GetAngleForShot() + targetAngle, overrideSpawnPoint, false);
    }
}

// The copied gun counts only while the owner has it.
bool HoveringGunController::PayForShot() const {
    // True means that the shot may go, paid or free. Each projectile of a volley asks for itself,
    // so one volley can cost several rounds.
    if (!ConsumesTargetGunAmmo || !m_targetGun ||
        std::ranges::find(m_owner->inventory->AllGuns(), m_targetGun) == m_owner->inventory->AllGuns().end())
        return true;
    // An empty gun refuses before the dice are thrown, even if the shot might have cost nothing.
    // With a chance of 0.25 about one shot in four costs a round.
    if (m_targetGun->ammo == 0) return false;
    if (Random::Value() < ChanceToConsumeTargetGunAmmo) m_targetGun->LoseAmmo(1);
    return true;
}

void HoveringGunController::DoSingleProjectile(const Projectile& projectileToSpawn, PlayerController* source,
                                               float targetAngle, std::optional<Vector2> overrideSpawnPoint,
                                               bool doAudio) {
    constexpr int kMaxBounces = 3;
    if (doAudio) PostAudio(OnEveryShotAudioEvent);
    if (!PayForShot()) return;
    Vector2 position = overrideSpawnPoint.value_or(source->specRigidbody()->UnitCenter());
    GameObject* object =
        SpawnManager::SpawnProjectile(projectileToSpawn.gameObject(), position, Quaternion::AroundZ(targetAngle), true);
    auto* projectile = object->GetComponent<Projectile>();
    projectile->SetOwner(source);
    projectile->SetShooter(source->specRigidbody());
    // Owner and shooter are set by now, so that the owner's effects find them.
    source->DoPostProcessProjectile(projectile);
    // After those effects, so bounces which they add are limited too: 5 become 3, 2 stay 2.
    if (auto* bouncer = projectile->GetComponent<BounceProjModifier>())
        bouncer->numberOfBounces = std::min(bouncer->numberOfBounces, kMaxBounces);
}

static float TimeBetweenVolleys(const Gun& gun, const ProjectileVolleyData& volley) {
    constexpr float kLeastCharge = 0.5f;
    // With a cooldown of 0.2, a charge of 1 gives 1 second and a charge of 0.1 gives the least,
    // 0.5. Without a charged module it stays 0.2.
    float time = gun.DefaultModule()->cooldownTime;
    for (const ProjectileModule* module : volley.projectiles)
        if (module->shootStyle == ProjectileModule::ShootStyle::Charged)
            time = std::max({time, module->maxChargeTime, kLeastCharge});
    return time;
}

Routine HoveringGunController::FireVolleyForDuration(Ref<ProjectileVolleyData> volley, Ref<PlayerController> source,
                                                     float duration) {
    float cooldown = 0;
    co_await Over(duration, [&] {
        // Checked on each step, as either may go while the routine waits.
        if (!source || !m_targetGun) return false;
        cooldown -= OrvikTime::DeltaTime();
        if (cooldown <= 0) {
            FireVolley(*volley, source, WorldAngle(), ShootPoint());
            cooldown = TimeBetweenVolleys(*m_targetGun, *volley);
        }
        return true;
    });
    // The pause counts from the end of the salvo, not from its start.
    m_fireCooldown = CooldownTime;
    PostAudio(FinishedShootingAudioEvent);
}

// A beam costs the copied gun no ammo, as PayForShot isn't asked on this way.
BeamController* HoveringGunController::BeginFiringBeam(const Projectile& projectileToSpawn, PlayerController* source,
                                                       float targetAngle, Vector2 spawnPoint) {
    GameObject* object = SpawnManager::SpawnProjectile(projectileToSpawn.gameObject(), spawnPoint, {}, true);
    object->GetComponent<Projectile>()->SetOwner(source);
    auto* beam = object->GetComponent<BeamController>();
    beam->Owner = source;
    beam->HitsPlayers = false;
    beam->HitsEnemies = true;
    beam->Direction = OrvikMathCollege::DegreesToVector(targetAngle);
    beam->Origin = spawnPoint;
    return beam;
}

FreeRoutine HoveringGunController::HandleFireShortBeam(Ref<HoveringGunController> gun,
                                                       Ref<Projectile> projectileToSpawn, Ref<PlayerController> source,
                                                       float duration) {
    Ref<BeamController> beam = BeginFiringBeam(*projectileToSpawn, source, gun->WorldAngle(), gun->ShootPoint());
    co_await NextFrame();
    co_await Over(duration, [&] {
        // Follows the gun's turning until the time is over or one of them goes.
        if (!(beam && gun && gun->m_parentTransform)) return false;
        beam->Direction = OrvikMathCollege::DegreesToVector(gun->WorldAngle());
        beam->Origin = gun->ShootPoint();
        beam->LateUpdatePosition(beam->Origin);
        return true;
    });
    // Reached in either case, so a beam whose gun has vanished is still shut off.
    if (beam) beam->CeaseAttack();
    if (gun) gun->PostAudio(gun->FinishedShootingAudioEvent);
}
