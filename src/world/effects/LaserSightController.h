#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"

class spkSpriteAnimationClip;

// The line along which an enemy aims before it fires.
class LaserSightController : public OrvikBehaviour {
public:
    bool DoFlash = false;
    AnimationCurve flashCurve;  // seen above 0.5; from 0 at the begin of the countdown to 1 at the shot
    bool DoAnim = false;
    std::string idleAnim;
    std::string preFireAnim;  // ends with the shot

    // In each frame while the shooter waits, with the seconds that are left and those in all.
    void UpdateCountdown(float prefireTimer, float preFireLaserTime);
    void ResetCountdown();

    void WhenStarted() override;

private:
    Ref<spkSpriteAnimationClip> m_idleClip;
    Ref<spkSpriteAnimationClip> m_preFireClip;
    float m_preFireLength = 0;
};
