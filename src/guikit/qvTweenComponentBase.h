#pragma once
#include "engine/math/AnimationCurve.h"
#include "guikit/qvComponentMemberInfo.h"
#include "guikit/qvEasingFunctions.h"
#include "guikit/qvTweenPlayableBase.h"

ENUM(qvTweenState, Stopped = 0, Paused = 1, Playing = 2, Started = 3);

// Leads a field or property of another component from one value to another, in real time.
//     qvTweenFloat: {target: {Component: .., MemberName: Opacity}, startValue: 1, endValue: 0, length: 0.5}
class qvTweenComponentBase : public qvTweenPlayableBase {
public:
    Event<TweenNotification> TweenStarted, TweenStopped, TweenPaused, TweenResumed, TweenReset, TweenCompleted;

    std::string tweenName;
    qvComponentMemberInfo target;
    qvEasingType easingType = qvEasingType::Linear;
    AnimationCurve animCurve{{{0, 0, 0, 1}, {1, 1, 1, 0}}};  // of what the easing says
    float length = 1;                                        // seconds
    // A value that is synced is the member's own; an offset is added to it.
    bool syncStartWhenRun = false;
    bool startValueIsOffset = false;
    bool syncEndWhenRun = false;
    bool endValueIsOffset = false;
    qvTweenLoopType loopType = qvTweenLoopType::Once;
    bool autoRun = false;
    bool skipToEndOnStop = false;
    float delayBeforeStarting = 0;

    const std::string& TweenName() const override { return tweenName; }
    void SetTweenName(const std::string& value) override { tweenName = value; }
    const qvComponentMemberInfo& Target() const { return target; }
    void SetTarget(const qvComponentMemberInfo& value) { target = value; }
    float Length() const { return length; }
    void SetLength(float value) { length = std::max(value, 0.0f); }
    qvEasingType Function() const { return easingType; }
    void SetFunction(qvEasingType value) { ChangeRun(easingType, value); }
    qvTweenLoopType LoopType() const { return loopType; }
    void SetLoopType(qvTweenLoopType value) { ChangeRun(loopType, value); }
    qvTweenState State() const { return m_state; }
    // Also while it is paused or waits for its beginning.
    bool IsPlaying() const override { return IsEnabled() && m_state != qvTweenState::Stopped; }
    bool IsPaused() const { return m_state == qvTweenState::Paused; }
    void SetIsPaused(bool value);
    void Pause() { SetIsPaused(true); }
    void Resume() { SetIsPaused(false); }

    void Play() override;
    void Stop() override;
    void Reset() override;
    std::string ToString() const;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;

protected:
    // Works out between which values this run goes.
    virtual void BeginRun(const AnyValue& current) = 0;
    virtual AnyValue ValueAt(float part) const = 0;

    // While it plays, it begins anew.
    template <class T>
    void ChangeRun(T& field, std::type_identity_t<T> value) {
        field = std::move(value);
        if (m_state != qvTweenState::Stopped) Play();
    }

private:
    void Write(float part);
    void EndRun();
    std::string Path() const;

    qvTweenState m_state = qvTweenState::Stopped;
    qvEasingFunctions::EasingFunction m_easingFunction = nullptr;
    Ref<qvObservableProperty> m_boundProperty;
    float m_startTime = 0;
    bool m_isBackward = false;  // on the way back of a ping-pong
    bool m_wasAutoStarted = false;
};
