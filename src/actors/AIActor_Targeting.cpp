/*
 * Answers whom an enemy aims at, how far off the target is and whether it can be seen.
 * TargetRigidbody makes the choice between OverrideTarget and PlayerTarget, and the distance and
 * sight queries build on it. The sight queries end in CanSee, which casts one ray, and
 * HasLineOfSightToTarget keeps its answer for the rest of the frame.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "ai/BehaviorSpeculator.h"
#include "core/CollisionLayer.h"
#include "engine/scene/Time.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

static bool IsIntangible(SpeculativeRigidbody* body) { return body->gameObject()->Tag() == "Intangible"; }

// A new choice of targets begins.
void AIActor::SetCanTargetPlayers(bool value) {
    PlayerTarget = nullptr;
    m_canTargetPlayers = value;
}

void AIActor::SetCanTargetEnemies(bool value) {
    PlayerTarget = nullptr;
    m_canTargetEnemies = value;
}

// The setting has no field of its own: it is one bit in the ground collider's mask. Without that
// collider this reads false and the setter does nothing.
bool AIActor::OverrideHitEnemies() const {
    const PixelCollider* collider = specRigidbody()->GroundPixelCollider();
    return collider &&
           (collider->CollisionLayerCollidableOverride & CollisionMask::LayerToMask(CollisionLayer::EnemyCollider));
}

void AIActor::SetOverrideHitEnemies(bool value) {
    PixelCollider* collider = specRigidbody()->GroundPixelCollider();
    constexpr int kEnemies = CollisionMask::LayerToMask(CollisionLayer::EnemyCollider);
    if (!collider) return;
    if (value)
        collider->CollisionLayerCollidableOverride |= kEnemies;
    else
        collider->CollisionLayerCollidableOverride &= ~kEnemies;
}

// An explicit m_isWorthShootingAt wins over IsHarmlessEnemy, whether it says yes or no.
bool AIActor::IsWorthShootingAt() const { return m_isWorthShootingAt.value_or(!IsHarmlessEnemy); }

bool IsTargetOfAllies(const AIActor& enemy) {
    // Both conditions are needed: an enemy that is ignored for the room clear but can target
    // players is still a target.
    const bool isFriend = enemy.IgnoreForRoomClear && !enemy.CanTargetPlayers();
    const HealthHaver* health = enemy.healthHaver();
    return enemy.IsWorthShootingAt() && !isFriend && !(health && health->PreventAllDamage);
}

// The co-op peer follows the host's choice.
SpeculativeRigidbody* AIActor::TargetRigidbody() const {
    // Without a PlayerTarget there is nothing to follow, and the client falls back to its own
    // OverrideTarget.
    bool isFollowing = GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient() && PlayerTarget;
    if (OverrideTarget && !isFollowing) return OverrideTarget;
    return PlayerTarget ? PlayerTarget->specRigidbody() : nullptr;
}

Vector2 AIActor::TargetVelocity() const {
    const GameActor* actor = OverrideTarget ? OverrideTarget->gameActor() : PlayerTarget.Get();
    if (const PlayerController* player = As<PlayerController>(actor)) return player->AverageVelocity;
    if (OverrideTarget) return OverrideTarget->Velocity;
    return PlayerTarget ? PlayerTarget->specRigidbody()->Velocity : Vector2();
}

// Gives 0 without a target, so a caller that must tell this from a target at the same spot has to
// check TargetRigidbody first.
float AIActor::DistanceToTarget() const {
    const SpeculativeRigidbody* target = TargetRigidbody();
    return target ? Vector2::Distance(specRigidbody()->UnitCenter(), target->GetUnitCenter(ColliderType::HitBox)) : 0;
}

bool AIActor::HasLineOfSightToTarget() const {
    SpeculativeRigidbody* target = TargetRigidbody();
    // The ray is cast again if the frame or the target has changed; further calls in the same
    // frame reuse the answer.
    if (m_cachedLosTarget != target || m_cachedLosFrame != Time::FrameCount()) {
        m_cachedHasLineOfSightToTarget = HasLineOfSightToRigidbody(target);
        m_cachedLosTarget = target;
        m_cachedLosFrame = Time::FrameCount();
    }
    return m_cachedHasLineOfSightToTarget;
}

bool AIActor::HasLineOfSightToTargetFromPosition(Vector2 hypotheticalPosition) const {
    return CanSee(TargetRigidbody(), hypotheticalPosition, DistanceToTarget());
}

bool AIActor::HasLineOfSightToRigidbody(const SpeculativeRigidbody* targetRigidbody) const {
    if (!targetRigidbody) return false;
    Vector2 eyes = LosPoint ? Vector2(LosPoint->transform()->Position()) : specRigidbody()->UnitCenter();
    return CanSee(targetRigidbody, eyes, Vector2::Distance(eyes, targetRigidbody->GetUnitCenter(ColliderType::HitBox)));
}

// Seen means that the first thing the ray stops at is the target itself. A wall in front gives a
// hit on another body, or on none, and so false.
bool AIActor::CanSee(const SpeculativeRigidbody* target, Vector2 from, float distance) const {
    if (!target) return false;
    // He can be shot through a ghost, and whoever else stands in the way is shot in his place.
    auto isNotInTheWay = [target](SpeculativeRigidbody* body) {
        return IsIntangible(body) || (body != target && body->GetComponent<PlayerController>());
    };
    std::unique_ptr<RaycastResult> hit;
    bool isHit = PhysicsEngine::Instance()->Raycast(
        from, target->GetUnitCenter(ColliderType::HitBox) - from, distance, hit, true, true,
        CollisionMask::GetComplexEnemyVisibilityMask(m_canTargetPlayers, m_canTargetEnemies), {}, false, isNotInTheWay,
        specRigidbody());
    bool isSeen = isHit && hit->SpeculativeRigidbody == target;
    // The result goes back to the pool, so it must be read before this.
    RaycastResult::Pool.Free(hit);
    return isSeen;
}

// -1 stands for no preferred distance, when there is no BehaviorSpeculator.
float AIActor::DesiredCombatDistance() const {
    return behaviorSpeculator() ? behaviorSpeculator()->GetDesiredCombatDistance() : -1;
}
