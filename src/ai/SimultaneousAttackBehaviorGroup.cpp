#include "ai/SimultaneousAttackBehaviorGroup.h"

CLASS(SimultaneousAttackBehaviorGroup, AttackBehaviorBase, AttackBehaviors);

void SimultaneousAttackBehaviorGroup::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    NotBuiltYet();
}
void SimultaneousAttackBehaviorGroup::SetDeltaTime(float deltaTime) { NotBuiltYet(); }
void SimultaneousAttackBehaviorGroup::Start() { NotBuiltYet(); }
void SimultaneousAttackBehaviorGroup::Upkeep() { NotBuiltYet(); }
bool SimultaneousAttackBehaviorGroup::OverrideOtherBehaviors() { return NotBuiltYet(); }
BehaviorResult SimultaneousAttackBehaviorGroup::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult SimultaneousAttackBehaviorGroup::ContinuousUpdate() { return NotBuiltYet(); }
void SimultaneousAttackBehaviorGroup::EndContinuousUpdate() { NotBuiltYet(); }
void SimultaneousAttackBehaviorGroup::OnActorPreDeath() { NotBuiltYet(); }
void SimultaneousAttackBehaviorGroup::Destroy() { NotBuiltYet(); }
bool SimultaneousAttackBehaviorGroup::UpdateEveryFrame() const { return NotBuiltYet(); }
bool SimultaneousAttackBehaviorGroup::IsOverridable() const { return NotBuiltYet(); }
bool SimultaneousAttackBehaviorGroup::IsReady() { return NotBuiltYet(); }
float SimultaneousAttackBehaviorGroup::GetMinReadyRange() { return NotBuiltYet(); }
float SimultaneousAttackBehaviorGroup::GetMaxRange() { return NotBuiltYet(); }
