#pragma once
#include "ai/BasicAttackBehavior.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;

enum class BeamAttackBehaviorState;

// The course of an attack with beams: a sign before, the beams for a while, and a sign after.
class BeamAttackBehavior : public BasicAttackBehavior {
public:
    float firingTime = 0;
    bool stopWhileFiring = false;
    std::string TellAnimation;
    std::string FireAnimation;
    std::string PostFireAnimation;

    void Start() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;

protected:
    virtual void BeginBeams() {}
    virtual void MoveBeams() {}
    virtual void EndBeams() {}
    // Whether the first one burns.
    virtual bool HasBeam() const { return false; }

    bool HasTell() const { return !TellAnimation.empty(); }
    // What the beginning of all beams has in common.
    void ShowFiring();

private:
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    BeamAttackBehaviorState m_state{};
    float m_timer = 0;  // of firing that is left
};
