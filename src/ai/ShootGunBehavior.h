/*
 * Declares the settings, states and steps of the gun attack. The attack reads its public fields
 * but doesn't write them; its progress lives in the m_ members, which Start, Upkeep and the steps
 * keep up to date.
 */
#pragma once
#include "ai/BasicAttackBehavior.h"
#include "bulletscript/BulletScriptSelector.h"

class LaserSightController;

// IsPattern takes every value but AIShooterProjectile for a pattern, so a new kind of single shot
// would need a change there.
ENUM(WeaponType, AIShooterProjectile = 0, BulletScript = 2);
ENUM(ShootGunBehaviorState, Idle = 0, PreFireLaser = 1, PreFire = 2, Firing = 3, WaitingForNextShot = 4);

// Fires the gun that the creature holds: single shots, or a pattern from its muzzle.
class ShootGunBehavior : public BasicAttackBehavior {
public:
    using State = ShootGunBehaviorState;

    float GroupCooldownVariance = 0.2f;  // more waiting when others stand near
    bool LineOfSight = true;
    ::WeaponType WeaponType = ::WeaponType::AIShooterProjectile;
    std::string OverrideBulletName;
    BulletScriptSelector BulletScript;
    bool FixTargetDuringAttack = false;
    bool StopDuringAttack = false;
    // 0 aims at the target, 1 at its predicted position; larger values count as 1.
    float LeadAmount = 0;
    // Rolled for each plain shot, and only if LeadAmount is above 0.
    float LeadChance = 1;
    bool RespectReload = false;
    // Counts down only with RespectReload; otherwise the magazine stays full and IsMidMagazine is
    // false.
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

private:
    bool IsPattern() const { return WeaponType != ::WeaponType::AIShooterProjectile; }
    bool IsBulletSourceEnded() const;
    bool IsMidMagazine() const { return EmptiesClip && m_remainingAmmo < MagazineCapacity; }
    bool HasLaserCountdown() const { return UseLaserSight && PreFireLaserTime > 0; }
    // With a cooldown of 1, an animation of 0.5 plays before each shot, while one of 1.5 plays
    // only when more than 2 have passed since the last shot.
    bool ShouldPreFire() const { return m_preFireTime < Cooldown || m_timeSinceLastShot > 2 * Cooldown; }
    void BeginAttack();
    void FindLaserSight();
    void UpdateLaserCountdown();
    bool WaitForNextShot();
    void UseAmmo();
    void HandleAIShoot();
    Vector2 AimPoint(bool leads) const;
    Vector2 FindPredictedTargetPosition() const;
    float ShotSpeed() const;
    void AimAfterMovement();

    State m_state = State::Idle;
    // Empty until FindLaserSight succeeds, so each use checks it.
    Ref<LaserSightController> m_laserSight;
    float m_remainingAmmo = 0;
    float m_reloadTimer = 0;
    float m_prefireLaserTimer = 0;
    float m_nextShotTimer = 0;
    float m_preFireTime = 0;  // of the gun's animation
    float m_timeSinceLastShot = 0;
};
