/*
 * Finds what stops a slice first and works out what that contact does. Candidates of all kinds,
 * from path ends to tiles, go through Consider, which leaves the nearest in m_nearest.
 * ResolveCollision then turns it into a push, a pass through a ghost or trigger, or a halt, and
 * tells both bodies. The outcome lies in PixelsToMove, m_timeUsed, m_snaps, m_halts and the
 * collided flags, which the move reads afterwards. Frame-long exceptions keep a contact that was
 * passed through from stopping the next slice again.
 */
#include "physics/BodyRelations.h"
#include "physics/BodyStep.h"
#include "physics/BodyTrees.h"
#include "physics/CollisionData.h"
#include "physics/GameRules.h"
#include "physics/NearbyTileData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

using CollisionType = CollisionDataCollisionType;

void BodyStep::FindCollision() {
    if (m_body.PathMode) FindPathEnd();
    if (!m_body.MovementRestrictor.IsEmpty()) FindMovementRestriction();
    bool isPushing = m_body.CanPush && m_body.m_isPushing;
    if (isPushing) FindObstaclesOfPushedBodies();
    // The box must be ready for the two searches below, which use it to narrow down bodies and
    // tiles.
    m_way = m_body.Box().Swept(m_body.PixelsToMove);
    if (m_body.CollideWithOthers) CollideWithRigidbodies();
    if (m_body.CollideWithTileMap) CollideWithTilemap();
    // Comes last, since the pushed bodies go only as far as the nearest collision lets the pusher
    // go.
    if (isPushing) MovePushedBodies();
}

namespace {
// Moves at exactly 45 degrees take two steps at a time; what blocks the first one counts.
bool IsEarlier(const CollisionData& a, const CollisionData& b) {
    if (a.TimeUsed != b.TimeUsed) return a.TimeUsed < b.TimeUsed;
    return a.collisionType <= CollisionType::TileMap && b.collisionType <= CollisionType::TileMap &&
           a.NewPixelsToMove.ComponentSum() < b.NewPixelsToMove.ComponentSum();
}
}  // namespace

// The first one stays when both are equally near.
void BodyStep::Consider(Collision collision) {
    // The swap puts the loser, old or new, into collision, which returns to the pool below. An
    // empty candidate is let through and changes nothing.
    if (collision && (!m_nearest || IsEarlier(*collision, *m_nearest))) std::swap(m_nearest, collision);
    CollisionData::Pool.Free(collision);
}

void BodyStep::FindPathEnd() {
    Vector2 target = PhysicsEngine::PixelToUnit(m_body.PathTarget);
    float time = Vector2::Distance(m_body.Position().UnitPosition(), target) / m_body.PathSpeed;
    // Written as a negation so that NaN returns as well, which 0 / 0 gives for a body already at
    // its target with PathSpeed 0. At distance 3 and speed 6 the time is 0.5, too long for a
    // remaining 0.02.
    if (!(m_body.TimeRemaining >= time)) return;
    Collision collision = CollisionData::Pool.Allocate();
    collision->collisionType = CollisionType::PathEnd;
    collision->NewPixelsToMove = m_body.PathTarget - m_body.Position().PixelPosition();
    collision->CollidedX = m_body.Velocity.x != 0;
    collision->CollidedY = m_body.Velocity.y != 0;
    collision->MyRigidbody = &m_body;
    collision->MyPixelCollider = m_body.PrimaryPixelCollider();
    collision->TimeUsed = time;
    Consider(std::move(collision));
}

void BodyStep::FindMovementRestriction() {
    IntVector2 before;
    float time = 0;
    for (const PixelColliderStepData& step : Steps()) {
        IntVector2 after = before + step.deltaPos;
        time += step.deltaTime;
        bool isValid = true;
        m_body.MovementRestrictor(&m_body, before, after, isValid);
        if (!isValid) {
            Collision collision = CollisionData::Pool.Allocate();
            collision->collisionType = CollisionType::MovementRestriction;
            // The time includes the refused step but the pixels don't: with steps of (1, 0) taking
            // 0.01 each and the third refused, the result is (2, 0) after 0.03.
            collision->NewPixelsToMove = before;
            collision->CollidedX = step.deltaPos.x != 0;
            collision->CollidedY = step.deltaPos.y != 0;
            collision->MyRigidbody = &m_body;
            collision->MyPixelCollider = m_body.PrimaryPixelCollider();
            collision->TimeUsed = time;
            return Consider(std::move(collision));
        }
        before = after;
    }
}

void BodyStep::FindObstaclesOfPushedBodies() {
    for (const auto& pushed : m_body.m_relations->pushed) {
        if (!pushed.PushedThisFrame) continue;
        Collision collision;
        IntVector2 share = pushed.GetPushedPixelsToMove(m_body.PixelsToMove);
        if (!m_world.RigidbodyCastWithIgnores(pushed.SpecRigidbody, share, collision)) continue;
        // It stops the pusher at once.
        collision->collisionType = CollisionType::Pushable;
        collision->CollidedX = pushed.CollidedX();
        collision->CollidedY = pushed.CollidedY();
        collision->TimeUsed = 0;
        collision->NewPixelsToMove = {};
        collision->IsPushCollision = true;
        Consider(std::move(collision));
    }
}

// Tests one collider with all of an obstacle's.
bool BodyStep::CollideWith(PixelCollider* collider, const PhysicsEngine::Obstacle& obstacle) {
    bool hasCollided = false;
    for (size_t i = 0; i < obstacle.colliders.size(); ++i) {
        PixelCollider* other = obstacle.colliders[i].operator->();
        if (!collider->AABBOverlaps(other, m_body.PixelsToMove)) continue;
        Collision collision = PhysicsEngine::SingleCollision(&m_body, collider, obstacle, other, &Steps(), true);
        hasCollided = hasCollided || collision;
        Consider(std::move(collision));
    }
    return hasCollided;
}

void BodyStep::CollideWithRigidbodies() {
    if (m_body.IsDestroyed() || !m_body.IsEnabled()) return;
    bool includeProjectiles = PhysicsEngine::CollidesWithProjectiles(&m_body);
    m_world.m_trees->QueryWay(m_body, m_way, includeProjectiles, [&](SpeculativeRigidbody* other) {
        for (size_t i = 0; i < m_body.PixelColliders.size(); ++i) CollideWith(m_body.PixelColliders[i], *other);
        return true;
    });
}

void BodyStep::CollideWithTilemap() {
    if (m_world.m_tiles->IsEmptyAround(m_way)) return;
    for (size_t i = 0; i < m_body.PixelColliders.size(); ++i) {
        PixelCollider* collider = m_body.PixelColliders[i];
        bool meetsTiles = collider->CollisionLayer == CollisionLayer::TileBlocker ||
                          CollisionLayerMatrix::CanCollide(collider->CollisionLayer, CollisionLayer::HighObstacle);
        if (collider->Enabled && meetsTiles) CollideWithTilemap(collider);
    }
}

void BodyStep::CollideWithTilemap(PixelCollider* collider) {
    constexpr Vector2 kMargin(0.25f, 0.25f);
    Vector2 start = m_body.Position().UnitPosition() + collider->UnitOffset();
    Vector2 move = PhysicsEngine::PixelToUnit(m_body.PixelsToMove), size = collider->UnitDimensions();
    // For start (2, 5), move (-1, 2) and size (1, 1) the corners are (1, 5) and (2, 7), and with
    // size and margin the search covers (0.75, 4.75) to (3.25, 8.25).
    Vector2 min = start + Vector2::Min(move, Vector2::Zero()), max = start + Vector2::Max(move, Vector2::Zero());
    NearbyTileData tiles(*m_world.m_tiles, min - kMargin, max + size + kMargin, size, start, move);
    while (PhysicsEngineTile* tile = tiles.GetNextNearbyTile())
        if (CollideWith(collider, *tile)) tiles.Finish();
}

void BodyStep::MovePushedBodies() {
    IntVector2 move = m_nearest ? m_nearest->NewPixelsToMove : m_body.PixelsToMove;
    // Goes by index and copies each entry, so that the loop holds up if a movement handler changes
    // the list.
    for (size_t i = 0; i < m_body.m_relations->pushed.size(); ++i) {
        auto pushed = m_body.m_relations->pushed[i];
        if (!pushed.PushedThisFrame || !pushed.SpecRigidbody) continue;
        IntVector2 share = pushed.GetPushedPixelsToMove(move);
        SpeculativeRigidbody* other = pushed.SpecRigidbody;
        other->SetPosition(other->Position().PixelPosition() + share);
        PlaceTransform(*other);
        other->OnPostRigidbodyMovement(other, PhysicsEngine::PixelToUnit(share), share);
    }
    if (!m_nearest || !m_nearest->IsPushCollision) return;
    if (m_nearest->OtherRigidbody) GameRules::PressAgainst(*m_nearest->OtherRigidbody, -m_nearest->Normal);
    m_nearest->MyRigidbody->OnCollision(m_nearest.get());  // of the pushed one
}

// Runs between the search and the move. The static values are cleared after Push and before the
// events, so that what they hold afterwards comes from this contact's handlers.
void BodyStep::ResolveCollision() {
    // Handlers may end the other body, which is then still to be dealt with.
    SpeculativeRigidbody* other = m_nearest->OtherRigidbody;
    if (!m_nearest->Overlap && m_body.CanPush && other && other->CanBePushed) Push(other);
    PhysicsEngine::CollisionHaltsVelocity.reset();
    PhysicsEngine::HaltRemainingMovement = false;
    PhysicsEngine::PostSliceVelocity.reset();

    Collision inverse;
    RaiseCollisionEvents(other, inverse);
    // Without a handler's word the velocity halts just when the body snaps, which Push has
    // switched off. A trigger sets both to false further down.
    m_halts = PhysicsEngine::CollisionHaltsVelocity.value_or(m_snaps);
    m_body.PixelsToMove = m_nearest->NewPixelsToMove;
    m_timeUsed = m_nearest->TimeUsed;
    bool isTrigger = other && m_nearest->IsTriggerCollision();
    if (!isTrigger && IsGhost(other)) {
        // Stops here for this slice, and goes on through it in the next.
        IgnoreOtherCollider();
    } else {
        // PlanSlice cleared both flags, and for a ghost they stay so: nothing snaps or halts on
        // either axis.
        m_body.CollidedX = m_nearest->CollidedX;
        m_body.CollidedY = m_nearest->CollidedY;
    }
    if (isTrigger) ResolveTriggerCollision(other, inverse);
    CollisionData::Pool.Free(inverse);

    if (m_nearest->collisionType == CollisionType::PathEnd || m_nearest->CollidedX == m_nearest->CollidedY) return;
    // Leaves the time in which the body would cross the half of a pixel that it has left to the obstacle.
    float velocity = m_nearest->CollidedX ? m_body.Velocity.x : m_body.Velocity.y;
    // At a velocity of 4, half a pixel takes 1 / 32 / 4 = 0.0078125 seconds, so 0.05 becomes
    // 0.0421875. A velocity of 0 gives infinity and ends at 0.
    m_timeUsed = std::max(0.0f, m_timeUsed - std::abs(1 / 32.0f / velocity));
}

// This slice goes up to the other body; the next one moves on at the changed velocity with the
// other's collider ignored, while MovePushedBodies takes that body along.
void BodyStep::Push(SpeculativeRigidbody* other) {
    std::vector<SpeculativeRigidbodyPushedRigidbodyData>& pushed = m_body.Relations().pushed;
    auto entry = std::ranges::find_if(pushed, [&](const auto& data) { return data.SpecRigidbody == other; });
    if (entry != pushed.end())
        m_nearest->TimeUsed = 0;
    else
        entry = pushed.insert(entry, {other});
    entry->PushedThisFrame = true;
    // While this is set, Run and FindCollision lead to m_relations without a null check, which the
    // entry just stored allows.
    m_body.m_isPushing = true;
    entry->Direction = m_nearest->CollidedX ? IntVector2::Right() : IntVector2::Up();
    IgnoreOtherCollider();
    m_pushVelocity = m_body.Velocity;
    // Only the axis of the push changes: (4, 2) colliding on x with a modifier of 0.5 gives (2,
    // 2).
    if (m_nearest->CollidedX) m_pushVelocity->x *= m_body.PushSpeedModifier;
    if (m_nearest->CollidedY) m_pushVelocity->y *= m_body.PushSpeedModifier;
    m_snaps = false;
}

// Clears the marks and keeps the entries, so that Push still knows whom the body was pushing in
// the last frame.
void BodyStep::BeginPushing() {
    for (auto& pushed : m_body.m_relations->pushed) pushed.PushedThisFrame = false;
}

// The pushed bodies are obstacles again, also for those that would push this one back into them.
void BodyStep::EndPushing() {
    auto end = [](const SpeculativeRigidbody& body) {
        for (PixelCollider* collider : body.PixelColliders) collider->EndPushing();
    };
    end(m_body);
    for (const auto& pushed : m_body.m_relations->pushed)
        if (pushed.SpecRigidbody) end(*pushed.SpecRigidbody);
    // Comes after the loop, so that bodies no longer pushed have the pushing of their colliders
    // ended before they are dropped.
    std::erase_if(m_body.m_relations->pushed, [](const auto& pushed) { return !pushed.PushedThisFrame; });
    m_body.m_isPushing = !m_body.m_relations->pushed.empty();
}

bool BodyStep::IsGhost(SpeculativeRigidbody* other) const {
    return other && (m_body.IsGhostCollisionException(other) || other->IsGhostCollisionException(&m_body));
}

// For the rest of the frame.
void BodyStep::IgnoreOtherCollider() {
    m_nearest->MyPixelCollider->RegisterFrameSpecificCollisionException(m_nearest->MyRigidbody,
                                                                        m_nearest->OtherPixelCollider);
}

// The contact as the other body sees it, made when somebody wants to know.
CollisionData* BodyStep::InverseOf(Collision& inverse) const {
    if (!inverse) inverse = m_nearest->GetInverse();
    return inverse.get();
}

// The moving body's handlers come first, and the other's follow only if it is still alive. Without
// another body, OnCollision is still raised unless the contact is a trigger, and OnTileCollision
// when a tile layer is named.
void BodyStep::RaiseCollisionEvents(SpeculativeRigidbody* other, Collision& inverse) {
    bool isTrigger = m_nearest->IsTriggerCollision();
    auto tell = [&](const auto& mine, const auto& theirs) {
        mine(m_nearest.get());
        if (IsAlive(other) && !theirs.IsEmpty()) theirs(InverseOf(inverse));
    };
    if (other && !isTrigger) {
        tell(m_body.OnCollision, other->OnCollision);
        tell(m_body.OnRigidbodyCollision, other->OnRigidbodyCollision);
    } else if (!other) {
        if (!isTrigger) m_body.OnCollision(m_nearest.get());
        if (!m_nearest->TileLayerName.empty()) m_body.OnTileCollision(m_nearest.get());
    }
}

// Both colliders are registered with each other before either event. Whether it is the first frame
// is asked of the moving body's collider alone and decides for both enter events, which precede
// the ones raised at each contact.
void BodyStep::ResolveTriggerCollision(SpeculativeRigidbody* other, Collision& inverse) {
    Ref<PixelCollider> mine = m_nearest->MyPixelCollider, theirs = m_nearest->OtherPixelCollider;
    IgnoreOtherCollider();
    bool isFirstFrame = mine->RegisterTriggerCollision(&m_body, other, theirs).FirstFrame;
    theirs->RegisterTriggerCollision(other, &m_body, mine);
    auto tellBoth = [&](const auto& myEvent, const auto& theirEvent) {
        myEvent(other, &m_body, m_nearest.get());
        if (IsAlive(other) && !theirEvent.IsEmpty()) theirEvent(&m_body, other, InverseOf(inverse));
    };
    if (isFirstFrame) tellBoth(m_body.OnEnterTrigger, other->OnEnterTrigger);
    tellBoth(m_body.OnTriggerCollision, other->OnTriggerCollision);
    PixelCollider::MarkTriggerCollision(mine, theirs);
    // The collided flags may be set by now, but without snapping and halting MoveByVelocity
    // ignores them, and MoveImparted returns before it reads them.
    m_snaps = m_halts = false;
}
