#pragma once
#include "ai/AttackBehaviorBase.h"
#include "ai/MovementBehaviorBase.h"
#include "ai/OverrideBehaviorBase.h"
#include "ai/TargetBehaviorBase.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikDictionary.h"

class AttackBehaviorGroup;
class FleePlayerData;
class GameActor;
class spkSpriteAnimator;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// Decides what a creature does. Its behaviours are asked in classes, first those that override, then those that choose
// a target, move, attack and do other things; a behaviour may end the round, or run on for a while in place of its
// class or of all.
class BehaviorSpeculator : public OrvikBehaviour {
public:
    bool InstantFirstTick = false;
    float TickInterval = 0.1f;  // seconds between decisions
    float PostAwakenDelay = 0;
    bool RemoveDelayOnReinforce = false;
    bool OverrideStartingFacingDirection = false;
    float StartingFacingDirection = -90;
    bool SkipTimingDifferentiator = false;  // so that like enemies don't act as one

    // After changes to these lists call RefreshBehaviors.
    std::vector<Ref<OverrideBehaviorBase>> OverrideBehaviors;
    std::vector<Ref<TargetBehaviorBase>> TargetBehaviors;
    std::vector<Ref<MovementBehaviorBase>> MovementBehaviors;
    std::vector<Ref<AttackBehaviorBase>> AttackBehaviors;
    std::vector<Ref<BehaviorBase>> OtherBehaviors;

    bool debug = false;                     // reports what the co-op peer decides by itself
    bool isBindBaseShopController = false;  // decides on both peers, as pets do
    bool PreventMovement = false;
    bool ImmuneToStun = false;
    Ref<::FleePlayerData> FleePlayerData;  // whom the creature fears
    // Raised by the animations of bosses' parts.
    Event<void(const std::string& eventInfo)> AnimationEventTriggered;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

    void RefreshBehaviors();
    // End what runs; the second switches the component off too.
    void Interrupt();
    void InterruptAndDisable();
    bool IsInterruptable() const;
    void TriggerAnimationEvent(const std::string& eventInfo) { AnimationEventTriggered(eventInfo); }

    // The attack that runs on, if any, and the first group among the attacks.
    AttackBehaviorBase* ActiveContinuousAttackBehavior() const;
    ::AttackBehaviorGroup* AttackBehaviorGroup() const;
    void ProcessAttacks(const std::function<void(AttackBehaviorBase*)>& func, bool skipSimultaneous = false);
    float GetDesiredCombatDistance() const;

    // Those of the creature, or its own on objects that are none.
    GameActor* PlayerTarget() const;
    void SetPlayerTarget(GameActor* target);
    SpeculativeRigidbody* TargetRigidbody() const;
    Vector2 TargetVelocity() const;
    float LocalTimeScale() const;
    void SetLocalTimeScale(float scale);
    float LocalDeltaTime() const;

    // Seconds until the next attack, and until the next decision of any kind.
    float AttackCooldown() const { return m_attackCooldownTimer; }
    void SetAttackCooldown(float seconds) { m_attackCooldownTimer = seconds; }
    float GlobalCooldown() const { return m_globalCooldownTimer; }
    void SetGlobalCooldown(float seconds) { m_globalCooldownTimer = seconds; }
    float GetGroupCooldownTimer(const std::string& groupName) const;
    // Never shortens it.
    void SetGroupCooldown(const std::string& groupName, float newCooldown);
    void ClearGroupCooldown(const std::string& groupName);
    // How fast attacks become ready again: what speeds up or slows down its owner, times the cold.
    float CooldownScale() const { return m_cooldownScale * m_coldCooldownScale; }
    void MultiplyCooldownScale(float factor) { m_cooldownScale *= factor; }
    void SetColdCooldownScale(float scale) { m_coldCooldownScale = scale; }

    bool IsStunned() const { return m_stunTimer > 0; }
    // At least so long. Bosses and the invulnerable can't be stunned.
    void Stun(float duration, bool createVFX = true);
    // Changes a stun that is under way.
    void UpdateStun(float maxStunTime);
    void EndStun();

protected:
    virtual void UpdateStunVFX();

private:
    static constexpr int kClasses = 5;
    // A behaviour that runs on in place of its class.
    struct ClassRun {
        int behaviorClass;
        Ref<BehaviorBase> behavior;
    };

    template <class Callback>
    void ForEachClassList(Callback&& callback);
    void RegisterBehaviors();
    void Begin(BehaviorBase* behavior);
    bool IsWaiting();
    void FirstUpdate();
    void UpkeepBehaviors(bool isTick);
    void LetOthersOverride(bool isTick);
    void UpdateBehaviors(bool isTick, bool onGlobalCooldown);
    BehaviorResult UpdateBehaviorClass(int behaviorClass, bool isTick, bool onGlobalCooldown);
    bool IsHostsDecision(const BehaviorBase* behavior) const;
    void EndContinuousBehavior();
    void EndClassSpecificContinuousBehavior(int behaviorClass);
    BehaviorBase* ContinuousBehaviorOf(int behaviorClass) const;
    bool CanBeStunned() const;
    void HandlePreDeath(Vector2 direction);
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);

    Ref<AIActor> m_aiActor;
    Ref<GameActor> m_playerTarget;
    float m_localTimeScale = 1;
    bool m_hasBegun = false;       // its behaviours
    bool m_isFirstUpdate = false;  // it has been
    float m_postAwakenDelay = 0;
    float m_tickTimer = 0;
    float m_attackCooldownTimer = 0;
    float m_globalCooldownTimer = 0;
    float m_stunTimer = 0;
    float m_cooldownScale = 1;
    float m_coldCooldownScale = 1;
    OrvikDictionary<std::string, float> m_groupCooldownTimers;
    Ref<spkSpriteAnimator> m_extantStunVFX;
    std::vector<Ref<BehaviorBase>> m_behaviors;  // of all classes, one after the other
    std::array<int, kClasses + 1> m_classStarts{};
    Ref<BehaviorBase> m_activeContinuousBehavior;
    std::vector<ClassRun> m_classSpecificContinuousBehaviors;
};
