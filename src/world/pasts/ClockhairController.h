#pragma once
#include "core/TimeInvariantBehaviour.h"

// The crosshair that is a clock: it aims at who dies, and turns time back.
class ClockhairController : public TimeInvariantBehaviour {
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

    // Times are seconds of the day.
    void SetToTime(int time);
    // How fast the hands go, 1 as clocks do. Negative goes back.
    void SetMotionType(float motionType);
    // A minute each second, until IsSpinningWildly is cleared.
    void BeginSpinningWildly();
    // Back to when the player began to play.
    void SpinToSessionStart(float duration);
    // Darkens what is farther away than the radius, a part of the screen.
    void UpdateDesat(bool shouldDesat, float desatRadiusUV);
    // The screen isn't bent.
    void UpdateDistortion(float distortionPower, float distortRadius, float edgeRadius) {}
    Routine WipeoutDistortionAndFade(float duration);

    void WhenStarted() override;

private:
    Routine HandleSimpleMotion();
    Routine HandleSpinningWildly();
    Routine SpinToTime(int targetTime, float duration);
    Routine HandleDesat();
    Vector4 DesatCircle() const;

    float m_motionType = 0;
    bool m_shouldDesat = false;
    float m_desatRadius = 0;
};
