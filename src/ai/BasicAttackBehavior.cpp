#include "ai/BasicAttackBehavior.h"

CLASS(BasicAttackBehavior, AttackBehaviorBase, Cooldown, CooldownVariance, AttackCooldown, GlobalCooldown,
      InitialCooldown, InitialCooldownVariance, GroupName, GroupCooldown, MinRange, Range, MinWallDistance,
      MaxEnemiesInRoom, MinHealthThreshold, MaxHealthThreshold, HealthThresholds, AccumulateHealthThresholds,
      targetAreaStyle, IsBlackPhantom, resetCooldownOnDamage, RequiresLineOfSight, MaxUsages);

void BasicAttackBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void BasicAttackBehavior::Start() { NotBuiltYet(); }
void BasicAttackBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult BasicAttackBehavior::Update() { return NotBuiltYet(); }
void BasicAttackBehavior::OnActorPreDeath() { NotBuiltYet(); }
bool BasicAttackBehavior::IsReady() { return NotBuiltYet(); }
float BasicAttackBehavior::GetMinReadyRange() { return NotBuiltYet(); }
float BasicAttackBehavior::GetMaxRange() { return NotBuiltYet(); }
void BasicAttackBehavior::UpdateCooldowns() { NotBuiltYet(); }
Vector2 BasicAttackBehavior::GetOrigin(TargetAreaOrigin origin) const { return NotBuiltYet(); }
bool BasicAttackBehavior::TargetInFiringArea() const { return NotBuiltYet(); }
bool BasicAttackBehavior::TargetInLineOfSight() const { return NotBuiltYet(); }
