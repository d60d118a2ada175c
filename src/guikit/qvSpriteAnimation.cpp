/*
 * Plays a clip by sending its sprite names to a sprite, or to the background of an interactive
 * control. Play() ends an earlier run and starts the routine Run(), which turns elapsed unscaled
 * time into an index once per frame and calls ShowFrame() when the index changes. The other
 * methods steer that routine through m_isRunning and m_isPaused, and End() is what cuts it off
 * from outside.
 */
#include "guikit/qvSpriteAnimation.h"

#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "guikit/qvAnimationClip.h"
#include "guikit/qvInteractiveBase.h"
#include "guikit/qvSprite.h"

CLASS(qvSpriteAnimation, qvTweenPlayableBase, animationName, clip, alternativeLoopClip, percentChanceToPlayAlternative,
      memberInfo, loopType, LoopSectionFrameTarget, LoopSectionFirstLength, LoopDelayMin, LoopDelayMax,
      maxOneFrameDelta, length, autoStart, skipToEndOnStop, playDirection);
METHODS(qvSpriteAnimation, Play);

void qvSpriteAnimation::PlayForward() {
    playDirection = qvPlayDirection::Forward;
    Play();
}

void qvSpriteAnimation::PlayReverse() {
    playDirection = qvPlayDirection::Reverse;
    Play();
}

void qvSpriteAnimation::SetClip(qvAnimationClip* value) { clip = value; }

void qvSpriteAnimation::SetDirection(qvPlayDirection value) {
    playDirection = value;
    // Run() reads the direction only when it begins, so a running animation has to start again to
    // turn round.
    if (m_isRunning) Play();
}

void qvSpriteAnimation::WhenStarted() {
    // ChooseClip() overwrites clip, so the first one is kept here to come back to.
    m_baseClip = clip;
    m_selfControl = GetComponent<qvControl>();
}

void qvSpriteAnimation::EachFrameLate() {
    // The exchange is evaluated last, so the single automatic start is not used up while autoStart
    // is off or the animation already plays.
    if (autoStart && !m_isRunning && !std::exchange(m_hasAutoStarted, true)) Play();
}

// --- Frames ---

int qvSpriteAnimation::Count() const { return clip ? static_cast<int>(clip->sprites.size()) : 0; }

// Content names the object alone.
qvSprite* qvSpriteAnimation::Shown() const {
    return memberInfo.Component ? memberInfo.Component->GetComponent<qvSprite>() : nullptr;
}

void qvSpriteAnimation::ShowFrame(int index) {
    if (Count() == 0) return;
    // Clamping matters at the end of a run: with ten sprites Run() may ask for 10, or for -1 in
    // reverse, and gets sprite 9 or 0.
    const std::string& frame = clip->sprites[std::clamp(index, 0, Count() - 1)];
    if (qvSprite* sprite = Shown())
        sprite->SetSpriteName(frame);
    else if (auto* control = As<qvInteractiveBase>(memberInfo.Component))
        control->SetBackgroundSprite(frame);
    if (m_selfControl) m_selfControl->Invalidate();
}

void qvSpriteAnimation::SetFrameExternal(int index) { ShowFrame(index); }

void qvSpriteAnimation::ChooseClip() {
    // After the alternative the base clip always follows, so the alternative never plays two laps
    // in a row. Otherwise a chance of 0.05 picks it about once in twenty laps.
    if (!alternativeLoopClip || alternativeLoopClip == clip)
        clip = m_baseClip;
    else if (percentChanceToPlayAlternative > Random::Value())
        clip = alternativeLoopClip;
}

// --- Playing ---

void qvSpriteAnimation::Play() {
    // A running animation is stopped, with its event, even if the check below then prevents a new
    // start.
    Stop();
    if (!IsEnabled() || !gameObject()->IsActive()) return;
    if (!m_baseClip) m_baseClip = clip;
    StartRoutine(Run());
}

Routine qvSpriteAnimation::Run() {
    if (Count() == 0) co_return;
    Ref<qvSprite> sprite = Shown();
    m_isRunning = true;
    m_isPaused = false;
    Notify("AnimationStarted", AnimationStarted);

    bool isForward = playDirection == qvPlayDirection::Forward;
    int shown = isForward ? 0 : Count() - 1;
    ShowFrame(shown);
    auto frameAt = [this](float elapsed) {
        // With ten sprites and a length of 1, 0.25 seconds give index 2. At the full length the
        // result is 10, one past the last sprite.
        return Mathf::FloorToInt(Mathf::Clamp01(elapsed / length) * static_cast<float>(Count()));
    };
    float elapsed = 0, lastTime = Time::UnscaledTime();
    while (m_isRunning) {
        co_await NextFrame();
        if (m_isPaused || (sprite && !sprite->IsVisible())) continue;
        float delta = Time::UnscaledTime() - lastTime;
        lastTime += delta;
        // At most the time of one sprite, 0.1 seconds for ten sprites in 1 second, so a slow frame
        // advances by no more than one.
        if (maxOneFrameDelta) delta = std::min(delta, length / static_cast<float>(Count()));
        // Until the target frame, time runs as if the whole clip took LoopSectionFirstLength. With
        // a length of 1 and a first length of 2 it runs at half speed, so frame 7 of ten comes
        // after 1.4 seconds.
        bool isIntro = loopType == qvTweenLoopType::LoopSection && LoopSectionFirstLength > 0 &&
                       frameAt(elapsed) < LoopSectionFrameTarget;
        elapsed += isIntro ? delta * length / LoopSectionFirstLength : delta;
        int frame = frameAt(elapsed);

        if (elapsed >= length) {
            if (loopType == qvTweenLoopType::Once) {
                // Cleared before the event, so listeners find IsPlaying() false. The last sprite
                // is still shown below, before the loop ends.
                m_isRunning = false;
                Notify("AnimationCompleted", AnimationCompleted);
            } else {
                frame = loopType == qvTweenLoopType::LoopSection ? LoopSectionFrameTarget : 0;
                // Puts the time back to the start of that frame: frame 7 of ten with a length of 1
                // gives 0.7. What ran over the end is dropped.
                elapsed = length * static_cast<float>(frame) / static_cast<float>(Count());
                if (loopType == qvTweenLoopType::PingPong) {
                    // Frame 0 of the new direction is the sprite already shown, so the turn itself
                    // changes nothing on the screen.
                    isForward = !isForward;
                } else {
                    if (loopType == qvTweenLoopType::Loop) ChooseClip();
                    if (LoopDelayMax > 0) {
                        co_await UnscaledSeconds(Random::Range(LoopDelayMin, LoopDelayMax));
                        // The wait must not count as playing time. The last sprite stays visible
                        // during it, since the new frame is shown only afterwards.
                        lastTime = Time::UnscaledTime();
                    }
                }
            }
        }
        if (!isForward) frame = Count() - 1 - frame;
        if (std::exchange(shown, frame) != frame) ShowFrame(frame);
    }
}

void qvSpriteAnimation::End() {
    // Raises no event; Stop() and Reset() each add their own.
    StopAllRoutines();
    m_isRunning = m_isPaused = false;
}

void qvSpriteAnimation::Stop() {
    if (!m_isRunning) return;
    // This is the last sprite of the clip in either direction.
    if (skipToEndOnStop) ShowFrame(Count() - 1);
    End();
    Notify("AnimationStopped", AnimationStopped);
}

// Throws std::invalid_argument for a null target, an unknown name, a method or event, and a value
// that doesn't fit. Reset() passes these on to its caller.
void qvSpriteAnimation::SetProperty(Object* target, const std::string& property, const AnyValue& value) {
    if (!target) throw std::invalid_argument("Target is null");
    const ClassInfo& info = target->GetClass();
    if (!Members::Has(info, property)) throw std::invalid_argument("Property not found: " + property);
    DataMember member = DataMember::Find(info, property);
    if (!member)
        throw std::invalid_argument(
            Format("Member type not supported: {0}", Members::FindMethod(info, property) ? "Method" : "Event"));
    if (!member.Set(target, value)) throw std::invalid_argument(Format("\"{0}\" doesn't fit", value.ToText()));
}

void qvSpriteAnimation::Reset() {
    memberInfo.FindOwner();
    // Goes through the named member and not ShowFrame(), and does so even when nothing is playing;
    // only the event needs a running animation.
    if (Count() > 0 && memberInfo.IsValid())
        SetProperty(memberInfo.Component, memberInfo.MemberName, clip->sprites.front());
    if (!m_isRunning) return;
    End();
    Notify("AnimationReset", AnimationReset);
}

void qvSpriteAnimation::Pause() {
    if (!m_isRunning) return;
    m_isPaused = true;
    Notify("AnimationPaused", AnimationPaused);
}

void qvSpriteAnimation::Resume() {
    if (!IsPaused()) return;
    m_isPaused = false;
    Notify("AnimationResumed", AnimationResumed);
}

void qvSpriteAnimation::SetIsPaused(bool value) {
    // Pause() called directly on a paused animation raises its event again; this check avoids
    // that.
    if (m_isRunning && value != m_isPaused) value ? Pause() : Resume();
}
