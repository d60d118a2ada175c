#include "ai/ShootBehavior.h"

#include "engine/core/Members.h"

CLASS(ShootBehavior, BasicAttackBehavior, ShootPoint, BulletScript, BulletName, LeadAmount, StopDuring,
      ImmobileDuringStop, MoveSpeedModifier, LockFacingDirection, ContinueAimingDuringTell, ReaimOnFire,
      MultipleFireEvents, RequiresTarget, PreventTargetSwitching, Uninterruptible, ClearGoop, ClearGoopRadius,
      ShouldOverrideFireDirection, OverrideFireDirection, SpecifyAiAnimator, ChargeAnimation, ChargeTime, TellAnimation,
      FireAnimation, PostFireAnimation, HideGun, OverrideBaseAnims, OverrideIdleAnim, OverrideMoveAnim, UseVfx,
      ChargeVfx, TellVfx, FireVfx, Vfx, EnabledDuringAttack);
METHODS(ShootBehavior, UseSkill, UseSkill2, UseSkill3, UseSkill4, UseSkill6, UseSkill7, UseSkill8, UseSkill9,
        UseSkill10, UseSkill11, EndContinuousUpdate, FireNet);

std::string ShootBehavior::AdditionalContrastParameter() const { return NotBuiltYet(); }
void ShootBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) { NotBuiltYet(); }
void ShootBehavior::Start() { NotBuiltYet(); }
void ShootBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult ShootBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult ShootBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void ShootBehavior::EndContinuousUpdate() { NotBuiltYet(); }
void ShootBehavior::UseSkill() { NotBuiltYet(); }
void ShootBehavior::UseSkill2() { NotBuiltYet(); }
void ShootBehavior::UseSkill3() { NotBuiltYet(); }
void ShootBehavior::UseSkill4() { NotBuiltYet(); }
void ShootBehavior::UseSkill6() { NotBuiltYet(); }
void ShootBehavior::UseSkill7() { NotBuiltYet(); }
void ShootBehavior::UseSkill8() { NotBuiltYet(); }
void ShootBehavior::UseSkill9() { NotBuiltYet(); }
void ShootBehavior::UseSkill10() { NotBuiltYet(); }
void ShootBehavior::UseSkill11() { NotBuiltYet(); }
Vector2 ShootBehavior::GetOrigin(TargetAreaOrigin origin) const { return NotBuiltYet(); }
void ShootBehavior::Fire() { NotBuiltYet(); }
void ShootBehavior::CeaseFire() { NotBuiltYet(); }
