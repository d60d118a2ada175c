#include "ai/MirrorImageBehavior.h"

CLASS(MirrorImageBehavior, BasicAttackBehavior, NumImages, MaxImages, MirrorHealth, SpawnDelay, SplitDelay,
      SplitDistance, Anim, AnimRequiresTransparency, MirrorDeathAnim, MirroredAnims);

void MirrorImageBehavior::Start() { NotBuiltYet(); }
void MirrorImageBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult MirrorImageBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult MirrorImageBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void MirrorImageBehavior::EndContinuousUpdate() { NotBuiltYet(); }
bool MirrorImageBehavior::IsReady() { return NotBuiltYet(); }
