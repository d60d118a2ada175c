#pragma once
#include "ai/LongAttack.h"

class PitTrapController;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// Slams the floor, so that pits open in it, the more the weaker the boss is.
class BossFinalBulletVazerSlamBehavior : public LongAttack {
public:
    int numTraps = 6;  // that stay while the boss is at full health
    std::string anim;

    void Slam();
    // The other peer repeats it by its name.
    void Usekill();

    void Start() override;
    void BeginAttack() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsOverridable() const override { return false; }
    bool IsReady() override;

private:
    int MinTrapsLeft() const;
    void AnimationEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    std::vector<Ref<PitTrapController>> m_traps;  // that haven't opened yet
    bool m_slammed = false;
};
