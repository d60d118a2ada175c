/*
 * Handles what the gun does at close range: the slash of a sword, blows to enemies in an arc, and
 * the test for obstacles between holder and barrel. SlashHeroSword starts HandleSlash, which
 * repeats HandleHeroSwordSlash for 0.2 seconds on bullets, then enemies, then props. Enemies and
 * large props share one list of bodies already hit, so a slash hurts each of them once.
 * DealDamageToEnemiesInArc also works without that list, for the blow during a reload.
 * IsGunBlocked does more than answer: it can break props and report a hit to a shield.
 */
#include <array>
#include <ranges>

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/StickyFrictionManager.h"
#include "combat/guns/Gun.h"
#include "combat/guns/LineOfFire.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/GunGifts.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/passive/PassiveReflectItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/UltraFortunesFavor.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

static bool Contains(const std::vector<Ref<SpeculativeRigidbody>>& bodies, const SpeculativeRigidbody* body) {
    return std::find(bodies.begin(), bodies.end(), body) != bodies.end();
}

// --- The slash of a sword ---

void Gun::SlashHeroSword() {
    auto isPlaying = [this](const std::string& clip) {
        return !clip.empty() && spriteAnimator() && spriteAnimator()->IsPlaying(clip);
    };
    // A slash waits for the shot and reload animations as well as for the cooldown, which
    // EachFrame counts down from 0.5 seconds.
    if (isPlaying(shootAnimation) || isPlaying(reloadAnimation) || m_heroSwordCooldown > 0) return;
    m_heroSwordCooldown = 0.5f;
    StartRoutine(HandleSlash());
    HandleShootAnimation(DefaultModule());
    PostShot(DefaultModule(), true);
}

// Not into a pit, when he stands still.
void Gun::PushOwnerForward() const {
    constexpr std::array kWay = {0.5f, 1.0f, 1.5f};  // it carries him nearly as far
    const Vector2 way = GetBeamAimDirection(0), place = m_owner->specRigidbody()->Position().UnitPosition();
    // Unless he flies, ground is needed at 0.5, 1 and 1.5 units ahead; one gap, say at 1, is
    // enough to cancel the push.
    const bool isSafe = m_owner->IsFlying() || std::ranges::all_of(kWay, [&](float step) {
                            return m_owner->HasGroundAt(place + way.Normalized() * step);
                        });
    if (isSafe && m_owner->knockbackDoer()) m_owner->knockbackDoer()->ApplyKnockback(way, 40, 0.25f);
}

Routine Gun::HandleSlash() {
    constexpr float kDuration = 0.2f;
    // The frame number serves as the id of this slash. SlashBullets writes it on a reflected
    // bullet, so later frames of the same slash do not take that bullet for a new one.
    int slashId = Time::FrameCount();
    // Lives in the routine, so it spans the frames of one slash and starts empty for the next.
    std::vector<Ref<SpeculativeRigidbody>> alreadyHit;
    PushOwnerForward();
    DoScreenShake();
    HandleShootEffects(DefaultModule());
    const HealthHaver* health = m_owner->healthHaver();
    if (!HeroSwordDoesntBlank && ((health && health->GetCurrentHealth() >= health->GetMaxHealth()) ||
                                  OwnerHasSynergy(CustomSynergyType::HERO_OF_CHICKEN)))
        for (ProjectileModule* module : Modules()) ShootSingleProjectile(module, nullptr, nullptr);
    // The way from the owner's centre to the hand is taken once. The arc then follows him as he
    // moves, while its direction comes from the current gunAngle.
    Vector2 offset = Vector2(m_localAttachPoint->Position()) - m_owner->CenterPosition();
    co_await Over(kDuration, [&] {
        if (!m_owner) return false;
        HandleHeroSwordSlash(alreadyHit, m_owner->CenterPosition() + offset, slashId);
        return true;
    });
}

void Gun::HandleHeroSwordSlash(std::vector<Ref<SpeculativeRigidbody>>& alreadyHit, Vector2 arcOrigin, int slashId) {
    // The reach grows with the distance between the two points: 2 units apart give a radius of
    // 3.7.
    float radius = 1.85f * Vector2::Distance(CasingLaunchPoint()->Position(), m_localAttachPoint->Position());
    SlashBullets(arcOrigin, radius, slashId);
    // The two -1 values make DealSwordDamageToEnemy use the damage and force of the default
    // projectile.
    DealDamageToEnemiesInArc(arcOrigin, 45, radius, -1, -1, &alreadyHit);
    SlashProps(alreadyHit, arcOrigin, radius);
}

// The whole clockwise side counts: the blade has come from there.
bool Gun::IsWithinArc(Vector2 direction, float arcAngle) const {
    // The difference is signed and has no lower limit. With the gun at 0 and an arc of 45,
    // directions at 30 and -120 count, and 60 does not.
    return OrvikMathCollege::ClampAngle180(ToAngle(direction) - gunAngle) < arcAngle;
}

void Gun::SlashBullets(Vector2 arcOrigin, float radius, int slashId) {
    const auto* gifts = GetComponent<GunGifts>();
    const float reflectChance = gifts ? gifts->SlashReflectChance : 0;
    // A copy, so that bullets reflected or destroyed below cannot disturb the walk through the
    // list.
    std::vector<Ref<Projectile>> bullets = StaticReferenceManager::AllProjectiles();
    for (Projectile* bullet : bullets | std::views::reverse) {
        if (!bullet || !bullet->sprite()) continue;
        Vector2 direction = bullet->sprite()->WorldCenter() - arcOrigin;
        bool isInRadius = direction.Magnitude() < radius;
        bool isInSlash = isInRadius && IsWithinArc(direction, 45);
        const GameActor* shooter = bullet->Owner();
        const AIActor* enemy = As<AIActor>(shooter);
        bool isPlayers = Is<PlayerController>(shooter);
        bool isOrdinary = !enemy || enemy->IsNormalEnemy;
        auto reflect = [&] {
            if (isInSlash) PassiveReflectItem::ReflectBullet(bullet, true, m_owner, 2);
            bullet->LastReflectedSlashId = slashId;
        };
        // With HeroSwordDoesntBlank, bullets marked IsReflectedBySword are turned back with no
        // chance involved. A bullet that fails this test goes on to the second case, where the arc
        // can destroy it.
        if (HeroSwordDoesntBlank && !isPlayers && bullet->IsReflectedBySword &&
            bullet->LastReflectedSlashId != slashId && isOrdinary) {
            if (isInSlash) reflect();
        } else if ((!isPlayers || bullet->ForcePlayerBlankable) && isOrdinary) {
            // The roll comes last, so no random number is drawn for bullets out of reach or for a
            // chance of 0.
            if (isInRadius && reflectChance > 0 && Random::Value() < reflectChance)
                reflect();
            else if (isInSlash)
                bullet->DieInAir(false, true, true, true);
        }
    }
}

void Gun::SlashProps(std::vector<Ref<SpeculativeRigidbody>>& alreadyHit, Vector2 arcOrigin, float radius) {
    std::vector<Ref<MinorBreakable>> smallProps = StaticReferenceManager::AllMinorBreakables;
    // Small props break in the full circle, also behind the holder, since no angle is tested.
    for (MinorBreakable* prop : smallProps | std::views::reverse)
        if (prop && prop->specRigidbody() && !prop->IsBroken() && prop->sprite() &&
            Vector2::Distance(prop->sprite()->WorldCenter(), arcOrigin) < radius)
            prop->Break();
    std::vector<Ref<MajorBreakable>> largeProps = StaticReferenceManager::AllMajorBreakables;
    for (MajorBreakable* prop : largeProps | std::views::reverse) {
        SpeculativeRigidbody* body = prop ? prop->specRigidbody() : nullptr;
        // The list is needed because a large prop may outlast a hit, and this pass runs again on
        // each frame of the slash.
        if (!body || prop->IsSecretDoor || prop->IsBroken() || Contains(alreadyHit, body)) continue;
        Vector2 direction = body->UnitCenter() - arcOrigin;
        if (direction.Magnitude() > radius) continue;
        float damage = DefaultModule()->GetCurrentProjectile()->baseData.damage;
        // A prop with health of its own takes a fifth: 10 damage become 2.
        prop->ApplyDamage(prop->healthHaver() ? damage * 0.2f : damage, direction, false);
        alreadyHit.emplace_back(body);
    }
}

// --- Enemies close by ---

void Gun::DealDamageToEnemiesInArc(Vector2 arcOrigin, float arcAngle, float arcRadius, float overrideDamage,
                                   float overrideForce, std::vector<Ref<SpeculativeRigidbody>>* alreadyHit) {
    const RoomHandler* room = nullptr;
    if (const PlayerController* player = OwningPlayer())
        room = player->CurrentRoom();
    else if (const AIActor* enemy = As<AIActor>(m_owner.Get()))
        room = enemy->GetAbsoluteParentRoom();
    // The search goes through the enemies of the owner's room, so an owner who is neither player
    // nor enemy hits nothing.
    if (!room) return;
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || !enemy->specRigidbody() || !enemy->healthHaver() || !enemy->IsNormalEnemy || enemy->IsGone)
            continue;
        if (alreadyHit && Contains(*alreadyHit, enemy->specRigidbody())) continue;
        std::optional<Vector2> contact = FindArcContact(enemy, arcOrigin, arcAngle, arcRadius);
        if (!contact) continue;
        float damage = DealSwordDamageToEnemy(enemy, arcOrigin, *contact, arcAngle, overrideDamage, overrideForce);
        if (!alreadyHit) continue;
        // Registered for the first body of a slash, before it is added; later enemies find the
        // list filled and add no more.
        if (alreadyHit->empty()) StickyFrictionManager::Instance()->RegisterSwordDamageStickyFriction(damage);
        alreadyHit->emplace_back(enemy->specRigidbody());
    }
}

// On the first of its bodies that is in the arc and not behind cover.
std::optional<Vector2> Gun::FindArcContact(AIActor* enemy, Vector2 arcOrigin, float arcAngle, float arcRadius) const {
    using enum CollisionLayer;
    int mask = CollisionMask::LayerToMask(HighObstacle, BulletBlocker, BulletBreakable);
    // Reach and angle are measured from arcOrigin, but the ray that looks for cover starts at eye,
    // which may be another point.
    const Vector2 eye = LineOfFire::OutOfWall(arcOrigin, *m_owner->specRigidbody());
    for (int i = 0; i < enemy->healthHaver()->NumBodyRigidbodies(); ++i) {
        SpeculativeRigidbody* body = enemy->healthHaver()->GetBodyRigidbody(i);
        const PixelCollider* box = body ? body->HitboxPixelCollider() : nullptr;
        if (!box) continue;
        // The nearest point of the box counts, not its centre. A box from 2 to 4 units ahead is
        // reached with a radius of 2.5, though its centre lies at 3.
        Vector2 contact =
            OrvikMathCollege::ClosestPointOnRectangle(arcOrigin, box->UnitBottomLeft(), box->UnitDimensions());
        Vector2 direction = contact - arcOrigin;
        if (direction.Magnitude() >= arcRadius || !IsWithinArc(direction, arcAngle)) continue;
        std::unique_ptr<RaycastResult> hit;
        // The target itself may be the first thing the ray meets, and that is no cover. The &&
        // lets hit be read only after a successful cast.
        bool isCovered = PhysicsEngine::Instance()->Raycast(eye, contact - eye, Vector2::Distance(contact, eye), hit,
                                                            true, true, mask) &&
                         hit->SpeculativeRigidbody != body;
        RaycastResult::Pool.Free(hit);
        if (!isCovered) return contact;
    }
    return std::nullopt;
}

float Gun::DealSwordDamageToEnemy(AIActor* targetEnemy, Vector2 arcOrigin, Vector2 contact, float angle,
                                  float overrideDamage, float overrideForce) {
    const Projectile* projectile = DefaultModule()->GetCurrentProjectile();
    float damage = overrideDamage > 0 ? overrideDamage : projectile->baseData.damage;
    float force = overrideForce > 0 ? overrideForce : projectile->baseData.force;
    Vector2 direction = contact - arcOrigin;
    targetEnemy->healthHaver()->ApplyDamage(damage, direction, m_owner.Get());
    if (targetEnemy->knockbackDoer()) targetEnemy->knockbackDoer()->ApplyKnockback(direction, force);
    if (projectile && projectile->hitEffects)
        projectile->hitEffects->HandleEnemyImpact(contact, angle, targetEnemy->transform(), {}, {}, true);
    return damage;
}

// --- A barrel behind a wall ---

bool Gun::IsGunBlocked() const {
    using enum CollisionLayer;
    constexpr int kMostProps = 100;
    const PlayerController* player = OwningPlayer();
    if (RequiresFundsToShoot && player && player->carriedConsumables.Currency() < CurrencyCostPerShot) return true;
    SpeculativeRigidbody* ownBody = m_owner ? m_owner->specRigidbody() : nullptr;
    PhysicsEngine* physics = PhysicsEngine::Instance();
    if (!ownBody || !physics) return false;
    const LineOfFire line = LineOfFire::Of(*this);
    const Vector2 center = line.body, barrel = line.muzzle;
    const Vector2 direction = barrel - center;

    SpeculativeRigidbody* shield = nullptr;
    // Tested before CanAttackThroughObjects, so such a shield stops even guns that can fire
    // through objects.
    if (physics->Pointcast(barrel, shield, false, true, CollisionMask::LayerToMask(BeamBlocker)) && shield &&
        shield->ultraFortunesFavor()) {
        shield->ultraFortunesFavor()->HitFromPoint(barrel);
        return true;
    }
    if (CanAttackThroughObjects) return false;

    int mask = CollisionMask::LayerToMask(HighObstacle, BulletBlocker, BulletBreakable);
    // Holders other than players are also stopped by the EnemyBulletBlocker layer.
    if (!player) mask |= CollisionMask::LayerToMask(EnemyBulletBlocker);
    PhysicsEngine::Bodies ignored = {ownBody};
    SpeculativeRigidbody* around = nullptr;
    // A body that already surrounds the holder's centre is ignored; otherwise it could block the
    // shot whatever lies ahead.
    if (physics->Pointcast(center, around, false, true, mask, {}, false, ignored) && around) ignored.push_back(around);
    // Each round either decides or adds one body to ignored, so the next ray looks past it. After
    // 100 cleared bodies the gun counts as blocked.
    for (int i = 0; i < kMostProps; ++i) {
        std::unique_ptr<RaycastResult> hit;
        bool isHit = physics->RaycastWithIgnores(center, direction, direction.Magnitude(), hit, true, true, mask, {},
                                                 false, {}, ignored);
        SpeculativeRigidbody* body = isHit ? hit->SpeculativeRigidbody.Get() : nullptr;
        RaycastResult::Pool.Free(hit);
        if (!isHit) return false;
        if (!body || !ClearsTheWay(body, direction)) return true;
        ignored.push_back(body);
    }
    return true;
}

// Who is close behind a flipped table reaches over it.
static bool IsCover(const SpeculativeRigidbody& body) {
    const auto* table = body.gameObject()->GetComponentInParent<FlippableCover>();
    return table && table->IsFlipped();
}

// Props before the barrel break. Charged guns break them only while they charge.
bool Gun::ClearsTheWay(SpeculativeRigidbody* body, Vector2 direction) const {
    if (IsCover(*body)) return true;
    const std::vector<Ref<Module>> modules = Modules();
    bool isCharged = modules.size() == 1 && modules[0]->shootStyle == ShootStyle::Charged;
    // Keeps a charged gun from breaking props just by being carried. This holds for guns with a
    // single module; with several, props break without regard to the charge.
    bool isIdle = isCharged && !IsCharging();
    if (MinorBreakable* prop = body->minorBreakable(); prop && !prop->OnlyBrokenByCode && !isIdle) {
        prop->Break(direction.Normalized() * 3);
        return true;
    }
    MajorBreakable* prop = body->majorBreakable();
    // Large props stay in the way; the exception is a chest in the tutorial, which is broken.
    if (!GameManager::Instance()->InTutorial || !prop || !body->GetComponent<Chest>()) return false;
    prop->Break(direction);
    return true;
}
