/*
 * Defines the hooks through which a BehaviorSpeculator drives a behaviour: Init and Start first,
 * then SetDeltaTime before each Upkeep, Update to decide, and ContinuousUpdate while it runs on,
 * closed by EndContinuousUpdate. The defaults let the round go on.
 */
#pragma once
#include "engine/Core.h"

class AIActor;
class AIAnimator;
class AIShooter;

// What a behaviour's decision means for the runner.
ENUM(BehaviorResult, Continue = 0, SkipRemainingClassBehaviors = 1, SkipAllRemainingBehaviors = 2,
     RunContinuousInClass = 3, RunContinuous = 4);
ENUM(ContinuousBehaviorResult, Continue = 0, Finished = 1);

// One thing that a creature may decide to do; a BehaviorSpeculator owns and runs them.
class BehaviorBase : public Object {
public:
    virtual void Start() {}
    virtual void Upkeep() {}
    // Asked while another behaviour runs on; true ends that one if it is overridable.
    virtual bool OverrideOtherBehaviors() { return false; }
    virtual BehaviorResult Update() { return BehaviorResult::Continue; }
    // Doesn't finish by itself, so without an override the run lasts until it is ended from
    // outside.
    virtual ContinuousBehaviorResult ContinuousUpdate() { return ContinuousBehaviorResult::Continue; }
    virtual void EndContinuousUpdate() {}
    virtual void OnActorPreDeath() {}
    virtual void Destroy() {}
    virtual void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter);
    virtual void SetDeltaTime(float deltaTime) { m_deltaTime = deltaTime; }
    virtual bool UpdateEveryFrame() const { return m_updateEveryFrame; }
    virtual bool IgnoreGlobalCooldown() const { return m_ignoreGlobalCooldown; }
    virtual bool IsOverridable() const { return true; }

protected:
    void DecrementTimer(float& timer, bool useCooldownFactor = false) const;

    Ref<GameObject> m_gameObject;
    Ref<AIActor> m_aiActor;
    Ref<AIShooter> m_aiShooter;
    Ref<AIAnimator> m_aiAnimator;
    // One frame's time while it updates every frame, else the time gathered since the last tick.
    float m_deltaTime = 0;
    bool m_updateEveryFrame = false;
    bool m_ignoreGlobalCooldown = false;
};
