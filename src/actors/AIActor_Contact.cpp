/*
 * Decides what happens when an enemy's body touches something. OnCollision sorts the touches and
 * passes those that count to TouchPlayer or TouchEnemy, which deal damage, then push both sides
 * apart, and finish in EndContact. The enemy's own death on contact comes last there, since the
 * steps before it still use both bodies.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/CollisionLayer.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

static constexpr float kVfxHeight = 2;

// Actors without a knockbackDoer are simply not moved.
static void Push(const GameActor* actor, Vector2 direction, float force, const AIActor* source) {
    if (actor->knockbackDoer()) actor->knockbackDoer()->ApplySourcedKnockback(direction, force, source->gameObject());
}

void AIActor::OnCollision(CollisionData* collision) {
    // Leaves out damage and effects as well, not just the knockback.
    if (ManualKnockbackHandling) return;
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    GameActor* actor = other ? other->gameActor() : nullptr;
    if (collision->collisionType == CollisionData::CollisionType::Rigidbody && actor) {
        PlayerController* player = As<PlayerController>(actor);
        AIActor* enemy = As<AIActor>(actor);
        const bool canHurt = !IsFrozen && healthHaver()->IsAlive();
        // The raycast stands last, so it runs only when all the cheaper tests have passed. A
        // player behind a table falls through to the next branch and takes no damage.
        if (player && canHurt && m_canTargetPlayers && CheckTableRaycast(specRigidbody(), other)) {
            TouchPlayer(player, *collision);
        } else if (player) {  // who isn't pushed away, but never held
            if (collision->Overlap) other->RegisterGhostCollisionException(specRigidbody());
        } else if (enemy && canHurt && (m_canTargetEnemies || OverrideHitEnemies()) &&
                   (IsNormalEnemy || enemy->IsNormalEnemy)) {
            // At least one of the two is a normal enemy here.
            TouchEnemy(enemy, *collision);
        }
    }
    // Touches of actors get their effect in EndContact instead, if they count at all.
    if (!actor) NonActorCollisionVFX.SpawnAtPosition(collision->Contact, 0, nullptr, {}, {}, kVfxHeight);
}

void AIActor::TouchPlayer(PlayerController* player, const CollisionData& collision) {
    constexpr float kLeastForceOnUntouchable = 50;
    Vector2 direction = (player->specRigidbody()->UnitCenter() - specRigidbody()->UnitCenter()).Normalized();
    if (player->IsRizovOriving()) player->ApplyRollDamage(this);
    // Asked once and before the damage, which might change the answer. The force below needs the
    // same one.
    bool isHurt = player->ReceivesTouchDamage();
    // IsCheezen comes first and makes the damage 0 even for a jammed enemy. A jammed one otherwise
    // deals 1, whatever its CollisionDamage.
    if (isHurt)
        player->healthHaver()->ApplyDamage(IsCheezen          ? 0
                                           : IsBlackPhantom() ? 1
                                                              : CollisionDamage,
                                           direction, this, CoreDamageTypes::None,
                                           IsBlackPhantom() ? DamageCategory::BlackBullet : DamageCategory::Collision);
    // Two bodies with the same centre give no direction, and nobody would be pushed. A random one
    // parts them.
    if (direction == Vector2()) direction = Random::InsideUnitCircle().Normalized();
    // A player who takes no damage is still pushed with at least 50: a strength of 20 becomes 50,
    // one of 80 stays. The enemy is pushed back by the same rule.
    float leastForce = isHurt ? 0 : kLeastForceOnUntouchable;
    Push(player, direction, std::max(leastForce, CollisionKnockbackStrength), this);
    Push(this, -direction, std::max(leastForce, player->collisionKnockbackStrength), this);
    if (CollisionSetsPlayerOnFire) player->SetIsOnFire(true);
    EndContact(direction, collision);
}

void AIActor::TouchEnemy(AIActor* enemy, const CollisionData& collision) {
    constexpr float kDamageFactor = 5;
    Vector2 direction = (enemy->specRigidbody()->UnitCenter() - specRigidbody()->UnitCenter()).Normalized();
    // OverrideHitEnemies alone lets enemies push each other without damage. With
    // m_canTargetEnemies a CollisionDamage of 2 costs the other 10.
    if (m_canTargetEnemies)
        enemy->healthHaver()->ApplyDamage(CollisionDamage * kDamageFactor, direction, this, CollisionDamageTypes,
                                          DamageCategory::Collision);
    if (direction == Vector2()) direction = Random::InsideUnitCircle().Normalized();
    Push(enemy, direction, EnemyCollisionKnockbackStrength(), this);
    Push(this, -direction, enemy->EnemyCollisionKnockbackStrength(), this);
    EndContact(direction, collision);
}

void AIActor::EndContact(Vector2 direction, const CollisionData& collision) {
    CollisionVFX.SpawnAtPosition(collision.Contact, 0, nullptr, {}, {}, kVfxHeight);
    if (collision.Overlap) collision.OtherRigidbody->RegisterGhostCollisionException(specRigidbody());
    // Last, because it may end this enemy while the lines above still need its body.
    if (DiesOnCollison)
        healthHaver()->ApplyDamage(1000, -direction, "Contact", CoreDamageTypes::None, DamageCategory::Unstoppable);
}

float AIActor::EnemyCollisionKnockbackStrength() const {
    // A negative override means that none is set, while 0 is a real value and gives no push.
    return EnemyCollisionKnockbackStrengthOverride < 0 ? CollisionKnockbackStrength
                                                       : EnemyCollisionKnockbackStrengthOverride;
}

// False when something like a flipped table stands between them.
bool AIActor::CheckTableRaycast(SpeculativeRigidbody* source, SpeculativeRigidbody* target) {
    // With a body missing there is nothing to test, and the way counts as free.
    if (!source || !target) return true;
    Vector2 from = source->GetUnitCenter(ColliderType::Ground);
    // Not normalized, since its length is the reach of the ray. Obstacles beyond the target don't
    // count.
    Vector2 way = target->GetUnitCenter(ColliderType::Ground) - from;
    std::unique_ptr<RaycastResult> hit;
    // Both bodies are on the ignore list, or the ray could stop at the very ones it connects.
    bool isHit = PhysicsEngine::Instance()->RaycastWithIgnores(
        from, way, way.Magnitude(), hit, false, true,
        CollisionMask::LayerToMask(CollisionLayer::LowObstacle, CollisionLayer::HighObstacle), {}, false, {},
        {source, target});
    // The result goes back to its pool. Only isHit is needed after that.
    RaycastResult::Pool.Free(hit);
    return !isHit;
}
