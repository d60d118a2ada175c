/*
 * Moves a character by turning its current path into a velocity for its body, or sets it down at a
 * place at once. BeginWalk has to come before the first Walk, which needs the last position.
 */
#include "text/actions/WalkingAction.h"

#include "core/CollisionLayer.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/TalkDoerLite.h"

CLASS(WalkingAction, NpcAction);

void WalkingAction::BeginWalk() { m_lastPosition = Npc()->specRigidbody()->UnitCenter(); }

void WalkingAction::Walk() {
    constexpr int kReachedPixels = 32;  // from the end of the path
    SpeculativeRigidbody* body = Npc()->specRigidbody();
    body->Velocity = Npc()->GetPathVelocityContribution(m_lastPosition, kReachedPixels);
    m_lastPosition = body->UnitCenter();
}

void WalkingAction::OnExit() {
    const TalkDoerLite* npc = Npc();
    // The character or its body may already be gone when the state ends.
    if (npc && npc->specRigidbody()) npc->specRigidbody()->Velocity = {};
}

void WalkingAction::PlaceAt(Vector2 position) {
    TalkDoerLite* npc = Npc();
    npc->transform()->SetPosition(position);
    // The body is set up anew after the move, so that the overlap test below sees it at the new
    // place.
    npc->specRigidbody()->Reinitialize();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(
        npc->specRigidbody(), CollisionMask::LayerToMask(CollisionLayer::PlayerCollider));
    npc->CurrentPath = nullptr;
}
