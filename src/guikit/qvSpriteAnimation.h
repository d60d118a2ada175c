#pragma once
#include "guikit/qvComponentMemberInfo.h"
#include "guikit/qvTweenPlayableBase.h"

class qvAnimationClip;
class qvControl;
class qvSprite;

// Shows the sprites of a clip one after another, in real time.
class qvSpriteAnimation : public qvTweenPlayableBase {
public:
    Event<TweenNotification> AnimationStarted, AnimationStopped, AnimationPaused, AnimationResumed, AnimationReset,
        AnimationCompleted;

    std::string animationName = "ANIMATION";
    Ref<qvAnimationClip> clip;
    Ref<qvAnimationClip> alternativeLoopClip;
    float percentChanceToPlayAlternative = 0.05f;  // 0 to 1
    qvComponentMemberInfo memberInfo;              // the control that shows them
    qvTweenLoopType loopType = qvTweenLoopType::Loop;
    // With LoopSection, the first frame that is repeated, and how long it takes to get there.
    int LoopSectionFrameTarget = 7;
    float LoopSectionFirstLength = -1;
    float LoopDelayMin = 0;
    float LoopDelayMax = 0;
    bool maxOneFrameDelta = false;  // never skips a sprite
    float length = 1;               // seconds for the whole clip
    bool autoStart = false;
    bool skipToEndOnStop = false;
    qvPlayDirection playDirection = qvPlayDirection::Forward;

    const std::string& TweenName() const override { return animationName; }
    void SetTweenName(const std::string& value) override { animationName = value; }
    bool IsPlaying() const override { return m_isRunning; }
    void Play() override;
    void Stop() override;
    void Reset() override;
    void PlayForward();
    void PlayReverse();
    void Pause();
    void Resume();
    void SetFrameExternal(int index);
    // Writes a field or property that is known by its name; throws when there is none.
    static void SetProperty(Object* target, const std::string& property, const AnyValue& value);

    qvAnimationClip* Clip() const { return clip; }
    void SetClip(qvAnimationClip* value);
    const qvComponentMemberInfo& Target() const { return memberInfo; }
    void SetTarget(const qvComponentMemberInfo& value) { memberInfo = value; }
    bool AutoRun() const { return autoStart; }
    void SetAutoRun(bool value) { autoStart = value; }
    float Length() const { return length; }
    void SetLength(float value) { length = std::max(value, 0.03f); }
    qvTweenLoopType LoopType() const { return loopType; }
    void SetLoopType(qvTweenLoopType value) { loopType = value; }
    qvPlayDirection Direction() const { return playDirection; }
    // Begins anew when it plays.
    void SetDirection(qvPlayDirection value);

    bool IsPaused() const { return m_isRunning && m_isPaused; }
    void SetIsPaused(bool value);

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    Routine Run();
    int Count() const;
    qvSprite* Shown() const;
    void ShowFrame(int index);
    void ChooseClip();
    void End();

    Ref<qvAnimationClip> m_baseClip;
    Ref<qvControl> m_selfControl;  // on the own object
    bool m_isRunning = false;
    bool m_isPaused = false;
    bool m_hasAutoStarted = false;
};
