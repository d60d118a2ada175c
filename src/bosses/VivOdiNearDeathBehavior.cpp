/*
 * Lists for CLASS the damage time, the four animators and the group of attacks that the last stand
 * uses. The behavior hooks defined here all go to NotBuiltYet(), whose result converts to each of
 * their return types. IsOverridable() is defined in the header and gives false.
 */
#include "bosses/VivOdiNearDeathBehavior.h"

CLASS(VivOdiNearDeathBehavior, BasicAttackBehavior, DamageTime, LeftHandAnimator, RightHandAnimator, WingsAnimator,
      EyesAnimator, Attacks);

void VivOdiNearDeathBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void VivOdiNearDeathBehavior::SetDeltaTime(float deltaTime) { NotBuiltYet(); }
void VivOdiNearDeathBehavior::Start() { NotBuiltYet(); }
void VivOdiNearDeathBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult VivOdiNearDeathBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult VivOdiNearDeathBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void VivOdiNearDeathBehavior::EndContinuousUpdate() { NotBuiltYet(); }
void VivOdiNearDeathBehavior::OnActorPreDeath() { NotBuiltYet(); }
bool VivOdiNearDeathBehavior::IsReady() { return NotBuiltYet(); }
