#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

class AIBulletBank;
class BulletScriptSource;
class SpeculativeRigidbody;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// While which part of an attack the creature stands still.
ENUM(ShootBehaviorStopType, None = 0, Tell = 1, Attack = 2, Charge = 3, TellOnly = 4);
ENUM(ShootBehaviorState, Idle = 0, WaitingForCharge = 1, WaitingForTell = 2, Firing = 3, WaitingForPostAnim = 4);

// Fires a pattern, or a single bullet of the creature's bank, from a point of its body. It may charge before, then give
// a sign, the tell, then fires.
class ShootBehavior : public BasicAttackBehavior {
public:
    using FiringAreaStyle = ShootBehaviorFiringAreaStyle;
    using State = ShootBehaviorState;
    using StopType = ShootBehaviorStopType;

    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;
    std::string BulletName;  // when there is no pattern
    float LeadAmount = 0;    // how far that bullet aims ahead of the target, from 0 to 1
    StopType StopDuring = StopType::None;
    bool ImmobileDuringStop = false;
    float MoveSpeedModifier = 1;
    bool LockFacingDirection = false;
    bool ContinueAimingDuringTell = false;
    bool ReaimOnFire = false;
    bool MultipleFireEvents = false;
    bool RequiresTarget = true;
    bool PreventTargetSwitching = false;
    bool Uninterruptible = false;
    bool ClearGoop = false;
    float ClearGoopRadius = 2;
    bool ShouldOverrideFireDirection = false;
    float OverrideFireDirection = 0;
    Ref<AIAnimator> SpecifyAiAnimator;
    std::string ChargeAnimation;
    float ChargeTime = 0;  // until the animation ends when not above 0
    std::string TellAnimation;
    std::string FireAnimation;
    std::string PostFireAnimation;
    bool HideGun = true;
    bool OverrideBaseAnims = false;
    std::string OverrideIdleAnim;
    std::string OverrideMoveAnim;
    bool UseVfx = false;
    std::string ChargeVfx;
    std::string TellVfx;
    std::string FireVfx;
    std::string Vfx;
    std::vector<Ref<GameObject>> EnabledDuringAttack;

    std::string AdditionalContrastParameter() const override;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void Start() override;
    void Upkeep() override;
    bool IsReady() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return !Uninterruptible; }

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill();    // the shot
    void UseSkill2();   // hides the gun
    void UseSkill3();   // clears the goop
    void UseSkill4();   // the attack begins
    void UseSkill6();   // the charge begins
    void UseSkill7();   // the tell begins
    void UseSkill8();   // the charge ends
    void UseSkill9();   // the tell ends
    void UseSkill10();  // the firing ends
    void UseSkill11();  // each frame
    void FireNet() { Fire(); }

protected:
    Vector2 GetOrigin(TargetAreaOrigin origin) const override;

private:
    bool IsBulletScript() const { return !BulletScript.IsNull(); }
    bool IsBulletScriptEnded() const;
    void SetState(State state);
    void BeginAttack();
    void BeginTell();
    ContinuousBehaviorResult UpdateFiring();
    bool IsPlayingOnce(const std::string& animation) const;
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void Fire();
    void FireSingleBullet();
    void CeaseFire();
    void EndAnimations();
    void StopMoving();
    void StopStanding();
    void FaceTarget();
    void RememberTarget();
    void SetGoopClearing(bool value);
    void ToggleGun(bool value);

    Ref<SpeculativeRigidbody> m_specRigidbody;
    Ref<AIBulletBank> m_bulletBank;
    Ref<BulletScriptSource> m_bulletSource;  // on the shoot point
    State m_state = State::Idle;
    float m_chargeTimer = 0;
    bool m_beganInactive = false;
    bool m_isAimLocked = false;
    bool m_isSpeedModified = false;
    Vector2 m_cachedTargetCenter;
    int m_goopExceptionId = -1;
};
