#pragma once
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/Position.h"

// Moves one body for a frame. The move is cut into slices, each of which ends at the nearest collision.
class BodyStep {
public:
    BodyStep(PhysicsEngine& world, SpeculativeRigidbody* body) : m_world(world), m_body(*body) {}
    void Run();
    // The same in one go for a simple projectile that meets nothing. False, and nothing done, when it may.
    static bool FlyFreely(PhysicsEngine& world, SpeculativeRigidbody& body);

private:
    using StepList = PhysicsEngine::StepList;
    using Collision = std::unique_ptr<CollisionData>;

    static bool IsPlainProjectile(const SpeculativeRigidbody& body);
    void LimitVelocity();
    bool HasToMove() const;
    void AimAtPathTarget();

    void MoveSlice();
    void PlanSlice();
    void MoveImparted();
    void MoveByVelocity();
    void CarryRigidbodies();
    static void PlaceTransform(const SpeculativeRigidbody& body);
    static void TellOfMove(SpeculativeRigidbody& body, const Position& start);
    void FinishPath();

    // The collisions on the way; the nearest stays.
    void FindCollision();
    void Consider(Collision collision);
    void FindPathEnd();
    void FindMovementRestriction();
    void FindObstaclesOfPushedBodies();
    void CollideWithRigidbodies();
    void CollideWithTilemap();
    void CollideWithTilemap(PixelCollider* collider);
    bool CollideWith(PixelCollider* collider, const PhysicsEngine::Obstacle& obstacle);

    void MovePushedBodies();
    void ResolveCollision();
    void Push(SpeculativeRigidbody* other);
    void BeginPushing();
    void EndPushing();
    bool IsGhost(SpeculativeRigidbody* other) const;
    void IgnoreOtherCollider();
    void RaiseCollisionEvents(SpeculativeRigidbody* other, Collision& inverse);
    void ResolveTriggerCollision(SpeculativeRigidbody* other, Collision& inverse);
    CollisionData* InverseOf(Collision& inverse) const;

    // The single steps of the slice, made when they are needed first.
    const StepList& Steps();

    static StepList s_steps;

    PhysicsEngine& m_world;
    SpeculativeRigidbody& m_body;
    std::optional<Vector2> m_pushVelocity;  // for the next slice
    // Of the slice:
    bool m_isImparted = false;  // moved from outside, which takes no time
    bool m_hasSteps = false;
    float m_timeUsed = 0;
    PixelBox m_way;  // all that the body may touch on it
    Collision m_nearest;
    bool m_snaps = true, m_halts = true;  // on the axes that collided: to whole pixels, and the velocity
};
