/*
 * Moves a body through one frame, either in a single jump by FlyFreely or slice by slice in Run. A
 * slice plans its pixels, looks for the nearest collision, lets that shorten the plan, moves, and
 * takes the time used from TimeRemaining. PixelsToMove and the collided flags on the body,
 * together with m_timeUsed, carry the plan between these stages, so their order matters. The list
 * of single steps is shared by all instances and holds good for the current slice alone.
 */
#include "physics/BodyStep.h"

#include "core/OrvikTime.h"
#include "physics/BodyRelations.h"
#include "physics/BodyTrees.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TileGrid.h"
#include "render/spkBaseSprite.h"

BodyStep::StepList BodyStep::s_steps;

static constexpr float kMaxSpeed = 1000;

// Whether nothing but its velocity moves the body, and nobody of its kind stops it.
bool BodyStep::IsPlainProjectile(const SpeculativeRigidbody& body) {
    // NaN fails this comparison too, so such a body goes to Run, where LimitVelocity turns it into
    // 0.
    auto isUsual = [](float velocity) { return std::abs(velocity) <= kMaxSpeed; };
    constexpr int kProjectiles = CollisionMask::LayerToMask(CollisionLayer::Projectile);
    return body.IsSimpleProjectile() && body.MovementRestrictor.IsEmpty() && !body.m_isPushing && !body.PathMode &&
           !body.CapVelocity && body.ImpartedPixelsToMove == IntVector2::Zero() && body.Velocity != Vector2::Zero() &&
           isUsual(body.Velocity.x) && isUsual(body.Velocity.y) &&
           (!body.m_relations || body.m_relations->carried.empty()) &&
           !(body.PixelColliders.front()->CollisionLayerCollidableOverride & kProjectiles);
}

// Flattened, since calls would take more time than what they do.
[[gnu::flatten]] bool BodyStep::FlyFreely(PhysicsEngine& world, SpeculativeRigidbody& body) {
    if (!IsPlainProjectile(body)) [[unlikely]]
        return false;
    PixelCollider& collider = *body.PixelColliders.front();
    Position start = body.m_position, end;
    end.SetUnitX(start.UnitX() + OrvikTime::DeltaTime() * body.Velocity.x);
    end.SetUnitY(start.UnitY() + OrvikTime::DeltaTime() * body.Velocity.y);
    IntVector2 move = end.PixelPosition() - start.PixelPosition();
    // Nothing is written before the test of this whole way has passed, so Run can still begin from
    // an untouched body.
    PixelBox way = collider.Box().Swept(move);
    if ((body.CollideWithTileMap && !world.m_tiles->IsEmptyAround(way)) ||
        (body.CollideWithOthers && !world.m_trees->IsFree(way))) [[unlikely]]
        return false;

    body.PixelsToMove = move;
    body.CollidedX = body.CollidedY = false;
    body.TimeRemaining = 0;
    body.m_position = end;
    // The position was written directly, so collider, tree entry and transform are each brought
    // along, the tree after the collider whose box it takes.
    collider.SetPosition(end.PixelPosition() + collider.Offset());
    world.m_trees->Follow(body.proxyId, body, collider.Box());
    PlaceTransform(body);
    TellOfMove(body, start);
    return true;
}

void BodyStep::Run() {
    constexpr int kMaxIterations = 50;
    // Comes first, so that HasToMove judges the velocity that will really be used, with NaN
    // already turned into 0.
    LimitVelocity();
    m_body.TimeRemaining = HasToMove() ? OrvikTime::DeltaTime() : 0;
    Position start = m_body.Position();
    if (m_body.m_isPushing) BeginPushing();
    // These are static and may still hold what an earlier body's handlers left.
    PhysicsEngine::CollisionHaltsVelocity.reset();
    PhysicsEngine::HaltRemainingMovement = false;
    PhysicsEngine::PostSliceVelocity.reset();
    if (m_body.PathMode) AimAtPathTarget();
    // An imparted slice takes no time, so TimeRemaining alone might not end the loop; the count
    // does.
    for (int i = 0; i < kMaxIterations && m_body.TimeRemaining > 0; ++i) MoveSlice();
    if (m_body.m_isPushing) EndPushing();

    TellOfMove(m_body, start);
}

void BodyStep::TellOfMove(SpeculativeRigidbody& body, const Position& start) {
    IntVector2 pixelDelta = body.Position().PixelPosition() - start.PixelPosition();
    if (!body.OnPostRigidbodyMovement.IsEmpty())
        body.OnPostRigidbodyMovement(&body, body.Position().UnitPosition() - start.UnitPosition(), pixelDelta);
    if (body.SPKSprite && (body.IsDepthDirty() || pixelDelta != IntVector2::Zero())) body.SPKSprite->UpdateZDepth();
    body.RecheckTriggers = false;
}

void BodyStep::LimitVelocity() {
    auto limit = [&](float& velocity, float max) {
        if (m_body.CapVelocity && std::abs(velocity) > max) velocity = std::copysign(max, velocity);
        // std::clamp would hand NaN through, hence the test before it.
        velocity = std::isnan(velocity) ? 0 : std::clamp(velocity, -kMaxSpeed, kMaxSpeed);
    };
    limit(m_body.Velocity.x, m_body.MaxVelocity.x);
    limit(m_body.Velocity.y, m_body.MaxVelocity.y);
}

bool BodyStep::HasToMove() const {
    return m_body.Velocity != Vector2::Zero() || m_body.ImpartedPixelsToMove != IntVector2::Zero() ||
           m_body.ForceAlwaysUpdate || (m_body.PathMode && m_body.PathSpeed != 0);
}

void BodyStep::AimAtPathTarget() {
    Vector2 way = PhysicsEngine::PixelToUnit(m_body.PathTarget) - m_body.Position().UnitPosition();
    m_body.Velocity = way.Normalized() * m_body.PathSpeed;
}

void BodyStep::MoveSlice() {
    PlanSlice();
    FindCollision();
    // Has to come before the move, as it cuts PixelsToMove and m_timeUsed down to the point of
    // contact.
    if (m_nearest) ResolveCollision();
    if (m_isImparted)
        MoveImparted();
    else
        MoveByVelocity();
    if (m_body.m_relations) CarryRigidbodies();
    PlaceTransform(m_body);
    m_body.TimeRemaining -= m_timeUsed;
    // Follows the subtraction above, so that the time left goes to the next target.
    if (m_body.PathMode && m_nearest && m_nearest->collisionType == CollisionData::CollisionType::PathEnd) FinishPath();
    // In path mode zero velocity alone doesn't end the frame; being halted by an obstacle that the
    // body overlaps does.
    bool isStuck = m_nearest && m_nearest->Overlap && m_halts && !m_isImparted;  // in what it can't leave by its path
    bool isAtRest = m_body.Velocity == Vector2::Zero() && m_body.ImpartedPixelsToMove == IntVector2::Zero() &&
                    (!m_body.PathMode || isStuck) && !m_body.HasUnresolvedTriggerCollisions();
    if (PhysicsEngine::HaltRemainingMovement || isAtRest) m_body.TimeRemaining = 0;
    if (m_nearest) CollisionData::Pool.Free(m_nearest);
}

void BodyStep::PlanSlice() {
    // Set by Push in the slice before, and applied once.
    if (m_pushVelocity) m_body.Velocity = *m_pushVelocity;
    m_pushVelocity.reset();
    m_isImparted = m_body.ImpartedPixelsToMove != IntVector2::Zero();
    // Imparted pixels go first and leave the time to later slices, which move by velocity.
    m_timeUsed = m_isImparted ? 0 : m_body.TimeRemaining;
    m_body.PixelsToMove = m_isImparted ? m_body.ImpartedPixelsToMove
                                       : m_body.Position().GetPixelDelta(m_body.Velocity * m_body.TimeRemaining);
    m_body.CollidedX = m_body.CollidedY = false;
    m_hasSteps = false;
    m_snaps = m_halts = true;
}

const BodyStep::StepList& BodyStep::Steps() {
    if (!m_hasSteps && m_isImparted)
        PhysicsEngine::PixelMovementGenerator(m_body.PixelsToMove, s_steps);
    else if (!m_hasSteps)
        PhysicsEngine::PixelMovementGenerator(m_body.Position().Remainder(), m_body.Velocity, m_body.PixelsToMove,
                                              s_steps);
    m_hasSteps = true;
    return s_steps;
}

// If 5 pixels are imparted and an obstacle allows 3, the other 2 are dropped with the collided
// axis. After a trigger or a ghost they stay for the next slice.
void BodyStep::MoveImparted() {
    m_body.SetPosition(m_body.Position() + m_body.PixelsToMove);
    m_body.ImpartedPixelsToMove -= m_body.PixelsToMove;
    m_timeUsed = 0;
    if (m_nearest && m_nearest->IsTriggerCollision()) return;
    if (m_body.CollidedX) m_body.ImpartedPixelsToMove.x = 0;
    if (m_body.CollidedY) m_body.ImpartedPixelsToMove.y = 0;
}

// Each axis is treated by itself. With velocity (10, 4), 0.1 seconds used and a collision on x
// after 3 pixels, x advances by 3 whole pixels and y by 0.4 units.
void BodyStep::MoveByVelocity() {
    Position position = m_body.Position();
    if (m_snaps && m_body.CollidedX)
        position.SetX(position.X() + m_body.PixelsToMove.x);
    else
        position.SetUnitX(position.UnitX() + m_timeUsed * m_body.Velocity.x);
    if (m_snaps && m_body.CollidedY)
        position.SetY(position.Y() + m_body.PixelsToMove.y);
    else
        position.SetUnitY(position.UnitY() + m_timeUsed * m_body.Velocity.y);

    if (m_halts && m_body.CollidedX) m_body.Velocity.x = 0;
    if (m_halts && m_body.CollidedY) m_body.Velocity.y = 0;
    // Overrides the halt above, and is cleared so that it counts for one slice.
    if (PhysicsEngine::PostSliceVelocity) m_body.Velocity = *PhysicsEngine::PostSliceVelocity;
    PhysicsEngine::PostSliceVelocity.reset();
    m_body.SetPosition(position);
}

// Nobody is moved here: the pixels, already cut down by a collision, wait in the carried body's
// ImpartedPixelsToMove for its own step.
void BodyStep::CarryRigidbodies() {
    for (SpeculativeRigidbody* carried : m_body.CarriedRigidbodies())
        if (carried && (carried->CanBeCarried || m_body.ForceCarriesRigidbodies))
            carried->ImpartedPixelsToMove += m_body.PixelsToMove;
}

void BodyStep::PlaceTransform(const SpeculativeRigidbody& body) {
    const Position& position = body.Position();
    Vector2 place = body.IgnorePixelGrid ? position.UnitPosition() : position.GetPixelVector2();
    body.m_transform->SetPosition({place.x, place.y, body.m_transform->Position().z});
}

void BodyStep::FinishPath() {
    if (m_body.OnPathTargetReached.IsEmpty()) {
        m_body.PathMode = false;
        return;
    }
    m_body.OnPathTargetReached();
    // The collision at the path's end may have halted the velocity, so it is aimed anew unless the
    // handler has ended the path.
    if (m_body.PathMode) AimAtPathTarget();
}
