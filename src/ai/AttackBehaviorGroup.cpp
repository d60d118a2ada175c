#include "ai/AttackBehaviorGroup.h"

CLASS(AttackBehaviorGroupAttackGroupItem, Object, NickName, Probability, Behavior);
CLASS(AttackBehaviorGroup, AttackBehaviorBase, ShareCooldowns, AttackBehaviors);

void AttackBehaviorGroup::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void AttackBehaviorGroup::SetDeltaTime(float deltaTime) { NotBuiltYet(); }
void AttackBehaviorGroup::Start() { NotBuiltYet(); }
void AttackBehaviorGroup::Upkeep() { NotBuiltYet(); }
bool AttackBehaviorGroup::OverrideOtherBehaviors() { return NotBuiltYet(); }
BehaviorResult AttackBehaviorGroup::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult AttackBehaviorGroup::ContinuousUpdate() { return NotBuiltYet(); }
void AttackBehaviorGroup::EndContinuousUpdate() { NotBuiltYet(); }
void AttackBehaviorGroup::OnActorPreDeath() { NotBuiltYet(); }
void AttackBehaviorGroup::Destroy() { NotBuiltYet(); }
bool AttackBehaviorGroup::UpdateEveryFrame() const { return NotBuiltYet(); }
bool AttackBehaviorGroup::IsOverridable() const { return NotBuiltYet(); }
bool AttackBehaviorGroup::IsReady() { return NotBuiltYet(); }
float AttackBehaviorGroup::GetMinReadyRange() { return NotBuiltYet(); }
float AttackBehaviorGroup::GetMaxRange() { return NotBuiltYet(); }
