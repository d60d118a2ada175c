#include "ai/ShootGunBehavior.h"

#include "engine/core/Members.h"

CLASS(ShootGunBehavior, BasicAttackBehavior, GroupCooldownVariance, LineOfSight, WeaponType, OverrideBulletName,
      BulletScript, FixTargetDuringAttack, StopDuringAttack, LeadAmount, LeadChance, RespectReload, MagazineCapacity,
      ReloadSpeed, EmptiesClip, SuppressReloadAnim, TimeBetweenShots, PreventTargetSwitching, OverrideAnimation,
      OverrideDirectionalAnimation, HideGun, UseLaserSight, UseGreenLaser, PreFireLaserTime,
      AimAtFacingDirectionWhenSafe);
METHODS(ShootGunBehavior, Fire, CeaseAttack, StartPreFireAnim, LaserSight, UseSkill6, EndContinuousUpdate);

std::string ShootGunBehavior::AdditionalContrastParameter() const { return NotBuiltYet(); }
void ShootGunBehavior::Start() { NotBuiltYet(); }
void ShootGunBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult ShootGunBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult ShootGunBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void ShootGunBehavior::EndContinuousUpdate() { NotBuiltYet(); }
void ShootGunBehavior::OnActorPreDeath() { NotBuiltYet(); }
bool ShootGunBehavior::IsReady() { return NotBuiltYet(); }
void ShootGunBehavior::Fire() { NotBuiltYet(); }
void ShootGunBehavior::CeaseAttack() { NotBuiltYet(); }
void ShootGunBehavior::StartPreFireAnim() { NotBuiltYet(); }
void ShootGunBehavior::LaserSight() { NotBuiltYet(); }
void ShootGunBehavior::UseSkill6() { NotBuiltYet(); }
void ShootGunBehavior::UpdateCooldowns() { NotBuiltYet(); }
