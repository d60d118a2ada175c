/*
 * Turns projectiles round and hands them to a new owner, either one at a time when they touch a
 * rolling holder or all at once within a radius. Both ways go through ReflectBullet, which picks
 * the direction and damage and leaves the change of sides to TurnBullet. The static functions need
 * no item, so other code can use them with an owner of its own. The collision handler is added on
 * pickup and taken off again in DisableEffect.
 */
#include "items/passive/PassiveReflectItem.h"

#include "actors/AIActor.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Pool.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"

CLASS(PassiveReflectItem, PassiveItem, condition, minReflectedBulletSpeed, retargetReflectedBullet,
      AmmoGainedOnReflection);

// --- Bullets that change sides ---

static Vector2 WayBack(const Projectile& bullet, bool retargets) {
    // Aiming at the shooter needs an owner that still has a body. Without one the bullet goes back
    // along its own path, as if no retargeting had been asked for.
    const SpeculativeRigidbody* shooter = retargets && bullet.Owner() ? bullet.Owner()->specRigidbody() : nullptr;
    if (shooter)
        return (shooter->GetUnitCenter(ColliderType::HitBox) - bullet.specRigidbody()->UnitCenter()).Normalized();
    Vector2 velocity = bullet.LastVelocity;
    // A bullet run by a script takes its velocity from the script's own bullet, not from
    // LastVelocity.
    if (bullet.IsBulletScript && bullet.orvikBulletScript && bullet.orvikBulletScript->bullet)
        velocity = bullet.orvikBulletScript->bullet->Velocity;
    // A bullet at rest has no way back, so it gets a random direction instead of a normalized zero
    // vector.
    return -(velocity == Vector2() ? Random::InsideUnitCircle() : velocity).Normalized();
}

void PassiveReflectItem::ReflectBullet(Projectile* p, bool retargetReflectedBullet, GameActor* newOwner,
                                       float minReflectedBulletSpeed, float scaleModifier, float damageModifier,
                                       float spread) {
    constexpr float kLeastDamage = ProjectileData::FixedFallbackDamageToEnemies, kDamageOfWeakened = 15;
    // This has to come before TurnBullet, which drops the script and replaces the owner that
    // WayBack reads.
    Vector2 direction = WayBack(*p, retargetReflectedBullet);
    // The spread goes to both sides: 10 turns the shot by anything from -10 to 10 degrees.
    if (spread != 0) direction = Rotate(direction, Random::Range(-spread, spread));
    Audio::Post("Play_OBJ_metalskin_deflect_01", GameManager::Instance()->gameObject());
    // Weak bullets are raised to the least damage before the modifier applies. With a modifier of
    // 1 the result therefore can't fall below that least; with 0.5 a weak bullet ends at half of
    // it, and is then given the fixed 15 instead.
    float damage = std::max(p->baseData.damage, kLeastDamage) * damageModifier;
    TurnBullet(p, newOwner, direction, minReflectedBulletSpeed, scaleModifier,
               damage < kLeastDamage ? kDamageOfWeakened : damage);
}

void PassiveReflectItem::TurnBullet(Projectile* p, GameActor* newOwner, Vector2 direction, float minSpeed,
                                    float scaleModifier, float damage) {
    p->RemoveBulletScriptControl();
    p->Direction = direction;
    // The collision exception is with the old shooter, so it must be lifted before SetOwner, after
    // which Owner() names somebody else. While it stood, the bullet would pass through the one who
    // fired it.
    if (p->Owner() && p->Owner()->specRigidbody())
        p->specRigidbody()->DeregisterSpecificCollisionException(p->Owner()->specRigidbody());
    p->SetOwner(newOwner);
    p->allowSelfShooting = false;
    p->SetNewShooter(newOwner ? newOwner->specRigidbody() : nullptr);
    // The new owner's type decides the side: an AIActor's bullet hits players, anyone else's hits
    // enemies, and never both. UpdateCollisionMask below has to follow these two flags.
    p->collidesWithPlayer = Is<AIActor>(newOwner);
    p->collidesWithEnemies = !p->collidesWithPlayer;
    // A bullet of changed size is released from the pool first, so that the new scale isn't
    // carried into a later shot.
    if (scaleModifier != 1) {
        Pool::Release(p->gameObject());
        p->RuntimeUpdateScale(scaleModifier);
    }
    // The speed is only ever raised: with a minimum of 10, a bullet at 6 leaves at 10 and one at
    // 14 keeps its 14.
    p->Speed = std::max(p->Speed, minSpeed);
    p->baseData.damage = damage;
    p->UpdateCollisionMask();
    p->ResetDistance();
    p->Reflected();
}

int PassiveReflectItem::ReflectBulletsInRange(Vector2 centerPoint, float radius, bool retarget, GameActor* newOwner,
                                              float minReflectedBulletSpeed, float scaleModifier, float damageModifier,
                                              bool applyPostprocess) {
    int count = 0;
    PlayerController* player = applyPostprocess ? As<PlayerController>(newOwner) : nullptr;
    // The loop walks its own vector of references, so bullets may come and go in the shared list
    // while they are being turned.
    std::vector<Ref<Projectile>> bullets = StaticReferenceManager::AllProjectiles();
    for (Projectile* bullet : bullets) {
        // Bullets a player already owns are left alone, while those without an owner are turned
        // too. The body is checked because ReflectBullet uses it without asking, and the sprite
        // because the distance is measured from its centre.
        if (!bullet || Is<PlayerController>(bullet->Owner()) || !bullet->specRigidbody() || !bullet->sprite()) continue;
        if (Vector2::Distance(bullet->sprite()->WorldCenter(), centerPoint) > radius) continue;
        ReflectBullet(bullet, retarget, newOwner, minReflectedBulletSpeed, scaleModifier, damageModifier);
        // Set only if post-processing was asked for and the new owner is a player; for an enemy
        // owner the flag has no effect.
        if (player) {
            Pool::Release(bullet->gameObject());
            player->CustomPostProcessProjectile(bullet, 1);
        }
        ++count;
    }
    return count;
}

// --- The item ---

void PassiveReflectItem::Pickup(PlayerController* player) {
    // Without this check a second call would add the collision handler twice.
    if (m_pickedUp) return;
    PassiveItem::Pickup(player);
    player->specRigidbody()->OnPreRigidbodyCollision.Add<&PassiveReflectItem::OnPreCollision>(this);
}

void PassiveReflectItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer && disablingPlayer->specRigidbody())
        disablingPlayer->specRigidbody()->OnPreRigidbodyCollision.Remove<&PassiveReflectItem::OnPreCollision>(this);
    PassiveItem::DisableEffect(disablingPlayer);
}

void PassiveReflectItem::OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider*,
                                        SpeculativeRigidbody* otherRigidbody, PixelCollider*) {
    constexpr float kAway = 0.5f;
    Projectile* bullet = otherRigidbody->projectile();
    // Outside the invulnerable frames of the animation the handler does nothing, and the bullet
    // hits as usual.
    if (!bullet || !m_owner->spriteAnimator()->QueryInvulnerabilityFrame()) return;
    ReflectBullet(bullet, retargetReflectedBullet, m_owner, minReflectedBulletSpeed);
    Gun* gun = m_owner->CurrentGun();
    if (AmmoGainedOnReflection > 0 && gun && gun->CanGainAmmo) gun->GainAmmo(AmmoGainedOnReflection);
    Audio::Post("Play_OBJ_metalskin_deflect_01", otherRigidbody->gameObject());
    Transform* at = bullet->transform();
    // The bullet is moved half a unit along its new direction, out of the holder, and the body is
    // then reinitialized at that place.
    at->SetPosition(at->Position() + Vector3(bullet->Direction) * kAway);
    otherRigidbody->Reinitialize();
    // Drops the collision being handled, so the bullet just turned doesn't also strike the holder.
    PhysicsEngine::SkipCollision = true;
}
