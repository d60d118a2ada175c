#pragma once
#include "engine/Core.h"

class spkSpriteAnimator;

// The crosshair that is a clock: it aims at who dies, and turns time back.
class ClockhairController : public Component {
public:
    // Seconds, for those who use it.
    float ClockhairInDuration = 2;
    float ClockhairSpinDuration = 1;
    float ClockhairPauseBeforeShot = 0.5f;
    Ref<Transform> hourHandPivot;
    Ref<Transform> minuteHandPivot;
    Ref<Transform> secondHandPivot;
    Ref<spkSpriteAnimator> hourAnimator;
    Ref<spkSpriteAnimator> minuteAnimator;
    Ref<spkSpriteAnimator> secondAnimator;

    bool IsSpinningWildly = false;
    bool HasMotionCoroutine = false;

    // How fast the hands go, 1 as clocks do. Negative goes back.
    void SetMotionType(float motionType);
    // Back to when the player began to play.
    void SpinToSessionStart(float duration);
    // Darkens what is farther away than the radius, a part of the screen.
    void UpdateDesat(bool shouldDesat, float desatRadiusUV);
    // The screen isn't bent.
    void UpdateDistortion(float distortionPower, float distortRadius, float edgeRadius) {}
    Routine WipeoutDistortionAndFade(float duration);
};
