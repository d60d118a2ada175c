/*
 * The common ground of attacks with cooldowns: it decides when one may start and what has to be
 * waited for afterwards. Upkeep runs the timers down and turns lost health into credits, IsReady
 * checks all conditions, and a derived attack calls UpdateCooldowns when it is done, which sets
 * the waits and spends credits. Waits shared with other attacks live in the BehaviorSpeculator,
 * the attack's own wait lives here. Damage can cut these waits short if resetCooldownOnDamage is
 * given.
 */
#include "ai/BasicAttackBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// Which waits end when the creature is hurt.
class ResetCooldownOnDamage : public Object {
public:
    bool Cooldown = true;
    bool AttackCooldown = false;
    bool GlobalCooldown = false;
    bool GroupCooldown = false;
    float ResetCooldown = 0;  // how long until that may happen again
};
CLASS(ResetCooldownOnDamage, Object, Cooldown, AttackCooldown, GlobalCooldown, GroupCooldown, ResetCooldown);

CLASS(BasicAttackBehavior, AttackBehaviorBase, Cooldown, CooldownVariance, AttackCooldown, GlobalCooldown,
      InitialCooldown, InitialCooldownVariance, GroupName, GroupCooldown, MinRange, Range, MinWallDistance,
      MaxEnemiesInRoom, MinHealthThreshold, MaxHealthThreshold, HealthThresholds, AccumulateHealthThresholds,
      targetAreaStyle, IsBlackPhantom, resetCooldownOnDamage, RequiresLineOfSight, MaxUsages);

void BasicAttackBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    AttackBehaviorBase::Init(gameObject, aiActor, aiShooter);
    m_behaviorSpeculator = gameObject->GetComponent<BehaviorSpeculator>();
    // Subscribed only when the settings exist, which is why HandleDamaged uses them without a
    // check. OnActorPreDeath removes it under the same condition.
    if (resetCooldownOnDamage) aiActor->healthHaver()->OnDamaged.Add<&BasicAttackBehavior::HandleDamaged>(this);
}

// A time of 5 with a variance of 1 gives 4 to 6. With a variance above the time the result can be
// negative, which IsReady takes as no wait at all.
static float Spread(float time, float variance) {
    return variance > 0 ? time + Random::Range(-variance, variance) : time;
}

void BasicAttackBehavior::Start() { m_cooldownTimer = Spread(InitialCooldown, InitialCooldownVariance); }

void BasicAttackBehavior::Upkeep() {
    AttackBehaviorBase::Upkeep();
    DecrementTimer(m_cooldownTimer, true);
    DecrementTimer(m_resetCooldownOnDamageCooldown, true);
    if (HealthThresholds.empty()) return;
    float health = HealthPercentage();
    // Measured against the lowest health so far, so healing and falling again past the same
    // threshold earns nothing new.
    if (health >= m_lowestRecordedHealthPercentage) return;
    // One hit may cross several: from 0.8 down to 0.4, thresholds of 0.75 and 0.5 give two
    // credits. Landing exactly on a threshold counts at once, and not again later.
    m_healthThresholdCredits += static_cast<int>(std::ranges::count_if(HealthThresholds, [&](float threshold) {
        return health <= threshold && threshold < m_lowestRecordedHealthPercentage;
    }));
    m_lowestRecordedHealthPercentage = health;
}

float BasicAttackBehavior::HealthPercentage() const { return m_aiActor->healthHaver()->GetCurrentHealthPercentage(); }

// In co-op only the host decides to attack.
BehaviorResult BasicAttackBehavior::Update() {
    // Derived attacks return early on anything but Continue, so a peer that repeats the host
    // doesn't start one by itself.
    return RepeatsHost() ? BehaviorResult::SkipRemainingClassBehaviors : BehaviorResult::Continue;
}

// Conditions left at their neutral value are skipped: 0 for most limits, 1 for MaxHealthThreshold,
// empty for names and lists. With HealthThresholds set, each use needs a credit, so the cooldown
// alone isn't enough.
bool BasicAttackBehavior::IsReady() {
    if (MinHealthThreshold > 0 && HealthPercentage() < MinHealthThreshold) return false;
    if (MaxHealthThreshold < 1 && HealthPercentage() > MaxHealthThreshold) return false;
    if (!HealthThresholds.empty() && m_healthThresholdCredits < 1) return false;
    if (!GroupName.empty() && m_behaviorSpeculator->GetGroupCooldownTimer(GroupName) > 0) return false;
    if (IsBlackPhantom && !m_aiActor->IsBlackPhantom()) return false;
    if (!TargetInRange() || IsNearWall()) return false;
    if (MaxEnemiesInRoom > 0 &&
        m_aiActor->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) > MaxEnemiesInRoom)
        return false;
    if (!TargetInFiringArea()) return false;
    if (RequiresLineOfSight && !TargetInLineOfSight()) return false;
    if (MaxUsages > 0 && m_numTimesUsed >= MaxUsages) return false;
    return m_cooldownTimer <= 0;
}

bool BasicAttackBehavior::TargetInRange() const {
    // Without limits even a missing target is in range; with one, a target is required. Both
    // bounds are inclusive.
    if (MinRange <= 0 && Range <= 0) return true;
    const SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody();
    if (!target) return false;
    float distance = Vector2::Distance(m_behaviorSpeculator->specRigidbody()->UnitCenter(),
                                       target->GetUnitCenter(ColliderType::HitBox));
    return (MinRange <= 0 || distance >= MinRange) && (Range <= 0 || distance <= Range);
}

bool BasicAttackBehavior::IsNearWall() const {
    if (MinWallDistance <= 0) return false;
    const PixelCollider& body = *m_aiActor->specRigidbody()->HitboxPixelCollider();
    const CellArea& room = *m_aiActor->parentRoom->area;
    // The smallest of the four gaps between hitbox and room decides. Gaps of 2, 10, 5 and 1 with a
    // MinWallDistance of 1.5 count as near.
    return std::min({body.UnitLeft() - room.UnitLeft(), room.UnitRight() - body.UnitRight(),
                     body.UnitBottom() - room.UnitBottom(), room.UnitTop() - body.UnitTop()}) < MinWallDistance;
}

bool BasicAttackBehavior::TargetInFiringArea() const {
    // Without an area any direction will do, and no target is needed here.
    if (!targetAreaStyle) return true;
    const SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody();
    return target && targetAreaStyle->TargetInFiringArea(GetOrigin(targetAreaStyle->targetAreaOrigin),
                                                         target->GetUnitCenter(ColliderType::HitBox));
}

bool BasicAttackBehavior::TargetInLineOfSight() const { return m_aiActor->HasLineOfSightToTarget(); }

Vector2 BasicAttackBehavior::GetOrigin(TargetAreaOrigin origin) const {
    // There is no shoot point at this level, so after the warning the centre of the hitbox is used
    // all the same.
    if (origin == TargetAreaOrigin::ShootPoint)
        Log::Warning("ColliderType.ShootPoint is not supported for base BasicAttackBehaviors!");
    return m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
}

// -1 stands for no range to offer, here also while the attack isn't ready.
float BasicAttackBehavior::GetMinReadyRange() { return Range > 0 && IsReady() ? Range : -1; }
float BasicAttackBehavior::GetMaxRange() { return Range > 0 ? Range : -1; }

void BasicAttackBehavior::UpdateCooldowns() {
    m_cooldownTimer = Spread(Cooldown, CooldownVariance);
    // Shared waits are set only by attacks that have one, so an attack without leaves a wait
    // already running as it is.
    if (AttackCooldown > 0) m_behaviorSpeculator->SetAttackCooldown(AttackCooldown);
    if (GlobalCooldown > 0) m_behaviorSpeculator->SetGlobalCooldown(GlobalCooldown);
    if (GroupCooldown > 0) m_behaviorSpeculator->SetGroupCooldown(GroupName, GroupCooldown);
    // Of three credits two remain when they accumulate; otherwise all are gone, and thresholds
    // crossed together allow a single attack.
    if (m_healthThresholdCredits > 0)
        m_healthThresholdCredits = AccumulateHealthThresholds ? m_healthThresholdCredits - 1 : 0;
    ++m_numTimesUsed;
}

void BasicAttackBehavior::HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
    // Hits during this time change nothing, or steady fire would keep the creature attacking
    // without a pause.
    if (m_resetCooldownOnDamageCooldown > 0) return;
    BehaviorSpeculator* speculator = m_behaviorSpeculator;
    bool hasReset = false;
    if (resetCooldownOnDamage->Cooldown && m_cooldownTimer > 0) {
        m_cooldownTimer = 0;
        hasReset = true;
    }
    if (resetCooldownOnDamage->AttackCooldown && speculator->AttackCooldown() > 0) {
        speculator->SetAttackCooldown(0);
        hasReset = true;
    }
    if (resetCooldownOnDamage->GlobalCooldown && speculator->GlobalCooldown() > 0) {
        speculator->SetGlobalCooldown(0);
        hasReset = true;
    }
    if (resetCooldownOnDamage->GroupCooldown && speculator->GetGroupCooldownTimer(GroupName) > 0) {
        speculator->ClearGroupCooldown(GroupName);
        hasReset = true;
    }
    // The pause begins only if a wait was really cut short; a hit that found nothing to reset
    // doesn't use up the chance.
    if (hasReset) m_resetCooldownOnDamageCooldown = resetCooldownOnDamage->ResetCooldown;
}

void BasicAttackBehavior::OnActorPreDeath() {
    if (resetCooldownOnDamage) m_aiActor->healthHaver()->OnDamaged.Remove<&BasicAttackBehavior::HandleDamaged>(this);
}
