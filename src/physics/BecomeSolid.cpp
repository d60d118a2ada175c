/*
 * Enables the body first, then makes ghost exceptions for whatever overlaps it.
 */
#include "physics/BecomeSolid.h"

#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

void BecomeSolid(SpeculativeRigidbody* body) {
    body->SetEnabled(true);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}
