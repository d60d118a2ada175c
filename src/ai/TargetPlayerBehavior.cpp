#include "ai/TargetPlayerBehavior.h"

CLASS(TargetPlayerBehavior, TargetBehaviorBase, Radius, LineOfSight, ObjectPermanence, SearchInterval,
      PauseOnTargetSwitch, PauseTime);

void TargetPlayerBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void TargetPlayerBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult TargetPlayerBehavior::Update() { return NotBuiltYet(); }
