#include "ai/SequentialAttackBehaviorGroup.h"

CLASS(SequentialAttackBehaviorGroup, AttackBehaviorBase, RunInClass, AttackBehaviors, OverrideCooldowns);

void SequentialAttackBehaviorGroup::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    NotBuiltYet();
}
void SequentialAttackBehaviorGroup::SetDeltaTime(float deltaTime) { NotBuiltYet(); }
void SequentialAttackBehaviorGroup::Start() { NotBuiltYet(); }
void SequentialAttackBehaviorGroup::Upkeep() { NotBuiltYet(); }
bool SequentialAttackBehaviorGroup::OverrideOtherBehaviors() { return NotBuiltYet(); }
BehaviorResult SequentialAttackBehaviorGroup::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult SequentialAttackBehaviorGroup::ContinuousUpdate() { return NotBuiltYet(); }
void SequentialAttackBehaviorGroup::EndContinuousUpdate() { NotBuiltYet(); }
void SequentialAttackBehaviorGroup::OnActorPreDeath() { NotBuiltYet(); }
void SequentialAttackBehaviorGroup::Destroy() { NotBuiltYet(); }
bool SequentialAttackBehaviorGroup::UpdateEveryFrame() const { return NotBuiltYet(); }
bool SequentialAttackBehaviorGroup::IsOverridable() const { return NotBuiltYet(); }
bool SequentialAttackBehaviorGroup::IsReady() { return NotBuiltYet(); }
float SequentialAttackBehaviorGroup::GetMinReadyRange() { return NotBuiltYet(); }
float SequentialAttackBehaviorGroup::GetMaxRange() { return NotBuiltYet(); }
