#include "ai/DisplaceBehavior.h"

CLASS(DisplaceBehavior, BasicAttackBehavior, ImageHealthMultiplier, InitialImageAttackDelay, Anim);

void DisplaceBehavior::Start() { NotBuiltYet(); }
void DisplaceBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult DisplaceBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult DisplaceBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void DisplaceBehavior::EndContinuousUpdate() { NotBuiltYet(); }
bool DisplaceBehavior::IsReady() { return NotBuiltYet(); }
