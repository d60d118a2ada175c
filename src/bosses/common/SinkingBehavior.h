#pragma once
#include "ai/BasicAttackBehavior.h"
#include "ai/ChangingLooks.h"
#include "bulletscript/BulletScriptSelector.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;

// What the boss's shadow does meanwhile.
ENUM(SinkingBehaviorShadowSupport, None = 0, Fade = 1, Animate = 2);
ENUM(SinkingBehaviorState, None = 0, Disappear = 1, Gone = 2, Reappear = 3);

// A boss sinks out of sight, stays away for a while and rises again. He can't die meanwhile. The subclasses say what he
// does down there, and name the steps for the other peer.
class SinkingBehavior : public BasicAttackBehavior {
public:
    using ShadowSupport = SinkingBehaviorShadowSupport;

    BulletScriptSelector disappearBulletScript;  // at the event "fire" of the clip, or else at its end
    BulletScriptSelector reappearInBulletScript;
    std::string disappearAnim = "teleport_out";
    std::string reappearAnim = "teleport_in";
    bool requiresTransparency = false;
    ShadowSupport shadowSupport = ShadowSupport::None;
    std::string shadowDisappearAnim;
    std::string shadowReappearAnim;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }

protected:
    using State = SinkingBehaviorState;

    // None of them is called for the state None.
    virtual void BeginState(State state) = 0;
    virtual void UpdateState(State state) = 0;
    virtual void EndState(State state) = 0;
    virtual void FireAtEvent(State state) = 0;
    virtual void FindShadow() = 0;
    virtual void KeepAlive() = 0;
    virtual float TimeAway() const = 0;
    virtual void HandleAnimationEvent(const std::string& event) {}

    void SetState(State state);
    // What the steps do, on both peers.
    void Sink();
    void HaveSunk();
    void Vanish();
    void Rise();
    void HaveRisen();
    void FadeShadow(float alpha) const;
    void Fire(const BulletScriptSelector& script);
    void SetIsGone(bool value) const;
    void ToggleGun(bool value) const;

    State m_state = State::None;
    ActorShadow m_shadow;
    float m_timer = 0;  // until he rises

private:
    void AnimationEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void ToggleOutlines(bool value) const;

    BlendShader m_blendShader;
    bool m_shouldFire = false;
};
