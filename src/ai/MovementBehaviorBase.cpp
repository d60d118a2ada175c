#include "ai/MovementBehaviorBase.h"

CLASS(MovementBehaviorBase, BehaviorBase);

void MovementBehaviorBase::Start() { NotBuiltYet(); }
void MovementBehaviorBase::Upkeep() { NotBuiltYet(); }
BehaviorResult MovementBehaviorBase::Update() { return NotBuiltYet(); }
void MovementBehaviorBase::OnActorPreDeath() { NotBuiltYet(); }
void MovementBehaviorBase::UpdateFearVFX() { NotBuiltYet(); }
bool MovementBehaviorBase::ShouldFleePlayer() const { return NotBuiltYet(); }
