#pragma once
#include "ai/AttackBehaviorBase.h"
#include "ai/ShootBehaviorFiringAreaStyle.h"

class BehaviorSpeculator;
class ResetCooldownOnDamage;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// The base of nearly all attacks: when they are ready, and how long they wait after each use. Times are seconds; limits
// of 0 don't count.
class BasicAttackBehavior : public AttackBehaviorBase {
public:
    using TargetAreaOrigin = ShootBehaviorTargetAreaOrigin;

    float Cooldown = 1;
    float CooldownVariance = 0;
    float AttackCooldown = 0;  // for all attacks of the creature
    float GlobalCooldown = 0;  // for all that it does
    float InitialCooldown = 0;
    float InitialCooldownVariance = 0;
    std::string GroupName;  // attacks that wait together
    float GroupCooldown = 0;

    float MinRange = 0;
    float Range = 0;
    float MinWallDistance = 0;
    float MaxEnemiesInRoom = 0;
    // Parts of the full health, from 0 to 1. Each of HealthThresholds allows one use when health falls below it.
    float MinHealthThreshold = 0;
    float MaxHealthThreshold = 1;
    std::vector<float> HealthThresholds;
    bool AccumulateHealthThresholds = true;
    Ref<ShootBehaviorFiringAreaStyle> targetAreaStyle;
    bool IsBlackPhantom = false;  // only for creatures that are
    Ref<ResetCooldownOnDamage> resetCooldownOnDamage;
    bool RequiresLineOfSight = false;
    int MaxUsages = 0;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void Start() override;
    void Upkeep() override;
    // Attacks begin with this one, and return what it says unless that is Continue.
    BehaviorResult Update() override;
    void OnActorPreDeath() override;
    bool IsReady() override;
    float GetMinReadyRange() override;
    float GetMaxRange() override;

protected:
    // To be called when a use ends.
    virtual void UpdateCooldowns();
    virtual Vector2 GetOrigin(TargetAreaOrigin origin) const;
    bool TargetInFiringArea() const;
    bool TargetInLineOfSight() const;

    Ref<BehaviorSpeculator> m_behaviorSpeculator;
    float m_cooldownTimer = 0;
    float m_resetCooldownOnDamageCooldown = 0;
    int m_healthThresholdCredits = 0;
    float m_lowestRecordedHealthPercentage = std::numeric_limits<float>::max();
    int m_numTimesUsed = 0;

private:
    float HealthPercentage() const;
    bool TargetInRange() const;
    bool IsNearWall() const;
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);
};
