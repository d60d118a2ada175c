/*
 * Drives a bound member through a run in unscaled time. Play finds the member, lets the derived
 * class settle the values and writes the first one; EachFrame waits out the delay and then turns
 * elapsed time into a part that Write passes to ValueAt. EndRun starts the next loop or finishes.
 * The bound property is set by Play and let go by Stop and Reset.
 */
#include "guikit/qvTweenComponentBase.h"

#include "engine/scene/Members.h"

CLASS(qvTweenComponentBase, qvTweenPlayableBase, tweenName, target, easingType, animCurve, length, syncStartWhenRun,
      startValueIsOffset, syncEndWhenRun, endValueIsOffset, loopType, autoRun, skipToEndOnStop, delayBeforeStarting);
METHODS(qvTweenComponentBase, Play, Stop, Reset);
EVENTS(qvTweenComponentBase, TweenStarted, TweenStopped, TweenPaused, TweenResumed, TweenReset, TweenCompleted);

using enum qvTweenState;

// Builds the path from the object upwards: Label in Panel in Root gives Root\Panel\Label.
std::string qvTweenComponentBase::Path() const {
    std::string path = gameObject()->Name();
    for (const Transform* above = transform()->Parent(); above; above = above->Parent())
        path = above->gameObject()->Name() + "\\" + path;
    return path;
}

std::string qvTweenComponentBase::ToString() const {
    return target.IsValid() ? Format("{0} ({1}.{2})", tweenName, target.Component->Name(), target.MemberName)
                            : tweenName;
}

// --- Playing ---

void qvTweenComponentBase::Play() {
    // May write the old run's end value if skipToEndOnStop is set, and that is then what BeginRun
    // gets as the current value.
    Stop();
    if (!IsEnabled() || !gameObject()->IsActive()) return;
    if (!target.Component) throw std::logic_error("Tween target is NULL");
    target.FindOwner();
    if (!target.IsValid())
        throw std::logic_error(
            Format("Invalid property binding configuration on {0} - {1}", Path(), target.ToString()));
    m_boundProperty = target.GetProperty();
    m_easingFunction = qvEasingFunctions::GetFunction(easingType);
    Notify("TweenStarted", TweenStarted);
    // Has to come before Write(0), which asks ValueAt for a value of this run. The start value
    // thus shows during the delay too.
    BeginRun(m_boundProperty->Value());
    Write(0);
    m_startTime = Time::UnscaledTime();
    m_isBackward = false;
    m_state = Started;
}

void qvTweenComponentBase::EachFrame() {
    if (m_state == Stopped || m_state == Paused) return;
    const float now = Time::UnscaledTime();
    if (m_state == Started) {
        if (now <= m_startTime + delayBeforeStarting) return;
        m_state = Playing;
        // Time is counted afresh, so the delay takes nothing off the length.
        m_startTime = now;
    }
    const float elapsed = now - m_startTime;
    // Tested before the division, so a length of 0 ends the run instead of dividing by it.
    if (elapsed >= length) return EndRun();
    const float part = elapsed / length;
    // After 0.5 of 2 seconds the part is 0.25, or 0.75 on the way back; the curve is then applied
    // to the eased result.
    const float eased = m_easingFunction(0, 1, m_isBackward ? 1 - part : part);
    Write(animCurve.keys.empty() ? eased : animCurve.Evaluate(eased));
}

void qvTweenComponentBase::Write(float part) {
    if (target.Component) m_boundProperty->SetValue(ValueAt(part));
}

void qvTweenComponentBase::EndRun() {
    // Time beyond the end is dropped: a run of 1 second noticed at 1.1 begins its next loop at 0.
    m_startTime = Time::UnscaledTime();
    switch (loopType) {
        case qvTweenLoopType::PingPong: m_isBackward = !m_isBackward; return;
        case qvTweenLoopType::Loop: return;
        case qvTweenLoopType::Once:
            Write(1);
            // Stopping first means that TweenStopped precedes TweenCompleted, and a handler of the
            // latter can call Play again.
            Stop();
            Notify("TweenCompleted", TweenCompleted);
            return;
        case qvTweenLoopType::LoopSection: break;
    }
    // Stopped before throwing, or each further frame would throw again.
    Stop();
    throw std::logic_error("Tweens of values can't loop a section");
}

void qvTweenComponentBase::Stop() {
    if (m_state == Stopped) return;
    // Must happen while the property is still bound.
    if (skipToEndOnStop) Write(1);
    m_state = Stopped;
    m_boundProperty = nullptr;
    Notify("TweenStopped", TweenStopped);
}

void qvTweenComponentBase::Reset() {
    // Goes back to the start value if a run is bound; the event is sent in either case.
    if (m_boundProperty) Write(0);
    m_state = Stopped;
    m_boundProperty = nullptr;
    Notify("TweenReset", TweenReset);
}

void qvTweenComponentBase::SetIsPaused(bool value) {
    if (value && (m_state == Playing || m_state == Started)) {
        m_state = Paused;
        Notify("TweenPaused", TweenPaused);
    } else if (!value && m_state == Paused) {
        m_state = Playing;
        Notify("TweenResumed", TweenResumed);
    }
}

// --- Life ---

void qvTweenComponentBase::WhenStarted() {
    if (autoRun && !std::exchange(m_wasAutoStarted, true)) Play();
}

void qvTweenComponentBase::WhenDisabled() {
    Stop();
    // Lets autoRun play again at the next WhenStarted.
    m_wasAutoStarted = false;
}
