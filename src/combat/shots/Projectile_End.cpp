/*
 * Ends a projectile: effects, last spawns and scripts, then the fate of its object. DieInAir
 * serves an end without a contact, HandleNormalProjectileDeath one against a body; both set off
 * spawners and explosions and meet in HandleDestruction, where a null collision means mid-air.
 * There, what needs the flying body comes first, and then DestroyMode despawns the object, strips
 * it of its projectile or turns it into debris.
 */
#include "actors/AIActor.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/beams/BeamController.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SimpleSpriteRotator.h"
#include "render/spkBaseSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

void Projectile::DieInAir(bool suppressInAirEffects, bool allowActorSpawns, bool allowProjectileSpawns,
                          bool killedEarly) {
    // The flag is set before anything else happens, so a call that comes back here from an
    // explosion or a handler does nothing. An inactive object leaves the flag as it was.
    if (!gameObject()->IsActive() || std::exchange(m_hasDiedInAir, true)) return;
    if (BeamController* beam = GetComponent<BeamController>()) beam->DestroyBeam();
    SpawnProjModifier* spawner = GetComponent<SpawnProjModifier>();
    // Either the two collision flags together or the mid-air flag alone will do.
    if (spawner && allowProjectileSpawns &&
        ((spawner->spawnProjectilesOnCollision && spawner->spawnOnObjectCollisions) ||
         spawner->spawnProjecitlesOnDieInAir)) {
        Vector2 velocity = specRigidbody() ? specRigidbody()->Velocity : Vector2();
        spawner->SpawnCollisionProjectiles(transform()->Position(), velocity.Normalized(), nullptr);
    }
    ExplosiveModifier* explosive = allowProjectileSpawns ? GetComponent<ExplosiveModifier>() : nullptr;
    if (explosive) explosive->Explode({}, ignoreDamageCaps);
    if (!suppressInAirEffects) HandleHitEffectsMidair(killedEarly);
    HandleDestruction(nullptr, allowActorSpawns, allowProjectileSpawns);
}

void Projectile::HandleNormalProjectileDeath(CollisionData* lcr, bool allowProjectileSpawns) {
    // The collision must not be null here. Unlike in DieInAir, allowProjectileSpawns holds back
    // the spawner but not the explosion.
    SpawnProjModifier* spawner = GetComponent<SpawnProjModifier>();
    if (spawner && allowProjectileSpawns && spawner->spawnProjectilesOnCollision && spawner->spawnOnObjectCollisions)
        spawner->SpawnCollisionProjectiles(lcr->MyRigidbody ? lcr->PostCollisionUnitCenter() : SafeCenter(),
                                           lcr->Normal, lcr->OtherRigidbody, true);
    if (GoopModifier* goop = GetComponent<GoopModifier>()) goop->SpawnCollisionGoop(lcr);
    if (ExplosiveModifier* explosive = GetComponent<ExplosiveModifier>()) explosive->Explode({}, ignoreDamageCaps, lcr);
    HandleDestruction(lcr, true, allowProjectileSpawns);
}

void Projectile::HandleDestruction(CollisionData* lcr, bool allowActorSpawns, bool allowProjectileSpawns) {
    // Sparks, effects, scripts and OnDestruction run before the switch below, because StopHitting
    // clears the velocity they may read and the object may be despawned there.
    HandleSparks(lcr ? std::optional(lcr->Contact) : std::nullopt);
    if (hitEffects && hitEffects->HasProjectileDeathVFX) {
        Vector2 position = lcr && !hitEffects->CenterDeathVFXOnProjectile ? lcr->Contact : SafeCenter();
        hitEffects->HandleProjectileDeathVFX(position, 0, nullptr, lcr ? lcr->Normal : Vector2(),
                                             specRigidbody() ? specRigidbody()->Velocity : Vector2());
    }
    if (orvikBulletScript) {
        using Orvik::BulletScript::DestroyType;
        SpeculativeRigidbody* other = lcr ? lcr->OtherRigidbody.Get() : nullptr;
        orvikBulletScript->HandleBulletDestruction(!lcr    ? DestroyType::DieInAir
                                                   : other ? DestroyType::HitRigidbody
                                                           : DestroyType::HitTile,
                                                   other, allowProjectileSpawns);
    }
    if (allowProjectileSpawns && !baseData.onDestroyBulletScript.IsNull()) RunLastScript(lcr);
    if (allowActorSpawns && !spawnEnemyGuidOnDeath.empty()) SpawnEnemy();
    OnDestruction(this);
    switch (DestroyMode) {
        case ProjectileDestroyMode::BecomeDebris: TurnIntoDebris(lcr); break;
        case ProjectileDestroyMode::DestroyComponent:
            StopHitting();
            GameObject::Destroy(this);
            break;
        case ProjectileDestroyMode::Destroy:
            // When Despawn returns false, the object is switched off instead of destroyed.
            if (!SpawnManager::Despawn(gameObject())) gameObject()->SetActive(false);
            break;
        case ProjectileDestroyMode::None: break;
    }
    if (GameManager::AUDIO_ENABLED && !onDestroyEventName.empty()) Audio::Post(onDestroyEventName, gameObject());
}

void Projectile::RunLastScript(const CollisionData* lcr) {
    constexpr float kOffTheWall = 2 / 16.0f;
    Vector2 position = transform()->Position(), direction = Vector2::Up();
    if (lcr) {
        // Starts 2/16 = 0.125 units off the surface: a centre at (10, 5) and a normal of (0, 1)
        // give (10, 5.125) before the pixels of the step are added. Without a collision the script
        // starts at the transform and points up.
        position = SafeCenter() + lcr->Normal.Normalized() * kOffTheWall;
        if (!lcr->IsInverse) position = position + PhysicsEngine::PixelToUnit(lcr->NewPixelsToMove);
        direction = lcr->Normal;
    }
    SpawnManager::SpawnBulletScript(m_owner, baseData.onDestroyBulletScript, position, direction, collidesWithEnemies,
                                    OwnerName);
}

void Projectile::SpawnEnemy() {
    // Rounded down rather than cut off, so that negative places find their cell too: (12.7, -0.3)
    // lies in cell (12, -1), where a cast would give (12, 0).
    IntVector2 cell(Mathf::FloorToInt(SafeCenter().x), Mathf::FloorToInt(SafeCenter().y));
    AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(spawnEnemyGuidOnDeath), cell,
                                    GetAbsoluteRoom(cell.ToVector2()), true);
    if (!enemy) return;
    // The enemy may appear on top of other bodies, hence the exceptions for those it overlaps at
    // its birth.
    if (enemy->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(enemy->specRigidbody());
    if (IsBlackBullet) enemy->ForceBlackPhantom = true;
}

// The body stays, but is a projectile's no more.
void Projectile::StopHitting() {
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) return;
    body->Velocity = {};
    if (m_shooter) body->DeregisterSpecificCollisionException(m_shooter);
    BecomeTrigger();
    // The body outlives this component, so handlers left on it would still call into a projectile
    // that is gone.
    body->OnTileCollision.Remove<&Projectile::OnTileCollision>(this);
    body->OnPreRigidbodyCollision.Remove<&Projectile::OnPreCollision>(this);
    body->OnRigidbodyCollision.Remove<&Projectile::OnRigidbodyCollision>(this);
    EndWallExitClipping();
}

void Projectile::BecomeTrigger() {
    // Needs a body; StopHitting has checked for it, and HandleNormalHit is reached through the
    // body's own collision.
    for (PixelCollider* collider : specRigidbody()->PixelColliders) collider->IsTrigger = true;
}

void Projectile::TurnIntoDebris(const CollisionData* lcr) {
    StopHitting();
    if (auto* rotator = gameObject()->GetComponentInChildren<SimpleSpriteRotator>()) GameObject::Destroy(rotator);
    // Thrown along the normal, back from what was hit: a wall on the right with normal (-1, 0)
    // gives (-1, 0, 0.1). Without a collision there is no force, and the debris starts from the
    // height of 0.5.
    DebrisObject* debris = BecomeDebris(lcr ? Vector3(lcr->Normal.x, lcr->Normal.y, 0.1f) : Vector3(), 0.5f);
    OnBecameDebris(debris);
    // Replaced only if somebody listens, which leaves the handlers that a reused DebrisObject
    // brings along.
    if (!OnBecameDebrisGrounded.IsEmpty()) debris->OnGrounded = OnBecameDebrisGrounded;
    GameObject::Destroy(this);
}

DebrisObject* Projectile::BecomeDebris(Vector3 force, float height) {
    DebrisObject* debris = GetComponent<DebrisObject>();
    // An object that already has the component keeps its other settings; those below are
    // overwritten in any case, and before Trigger is called.
    if (!debris) debris = gameObject()->AddComponent<DebrisObject>();
    debris->angularVelocity = shouldRotate ? 45 : 0;
    debris->angularVelocityVariance = shouldRotate ? 20 : 0;
    debris->decayOnBounce = 0.5f;
    debris->bounceCount = 1;
    debris->canRotate = shouldRotate;
    debris->shouldUseSRBMotion = true;
    debris->animatePitFall = true;
    debris->AssignFinalWorldDepth(-0.5f);
    debris->Trigger(force, height);
    return debris;
}
