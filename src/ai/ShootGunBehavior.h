#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

ENUM(WeaponType, AIShooterProjectile = 0, BulletScript = 2);

// Fires the gun that the creature holds: single shots, or a pattern from its muzzle.
class ShootGunBehavior : public BasicAttackBehavior {
public:
    float GroupCooldownVariance = 0.2f;  // more waiting when others stand near
    bool LineOfSight = true;
    ::WeaponType WeaponType = ::WeaponType::AIShooterProjectile;
    std::string OverrideBulletName;
    BulletScriptSelector BulletScript;
    bool FixTargetDuringAttack = false;
    bool StopDuringAttack = false;
    float LeadAmount = 0;
    float LeadChance = 1;
    bool RespectReload = false;
    float MagazineCapacity = 1;
    float ReloadSpeed = 1;
    bool EmptiesClip = true;
    bool SuppressReloadAnim = false;
    float TimeBetweenShots = -1;  // the attack's cooldown when not above 0
    bool PreventTargetSwitching = false;
    std::string OverrideAnimation;
    std::string OverrideDirectionalAnimation;
    bool HideGun = false;
    bool UseLaserSight = false;
    bool UseGreenLaser = false;
    float PreFireLaserTime = -1;
    bool AimAtFacingDirectionWhenSafe = false;

    std::string AdditionalContrastParameter() const override;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    void Fire();
    void CeaseAttack();
    void StartPreFireAnim();
    void LaserSight();
    void UseSkill6();  // no longer aims where the target was

protected:
    void UpdateCooldowns() override;
};
