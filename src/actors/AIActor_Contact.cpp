#include "actors/AIActor.h"

void AIActor::OnCollision(CollisionData* collision) { NotBuiltYet(); }
bool AIActor::CheckTableRaycast(const SpeculativeRigidbody* source, const SpeculativeRigidbody* target) {
    return NotBuiltYet();
}
