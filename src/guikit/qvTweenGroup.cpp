/*
 * Plays a list of tweens one after another or together, by means of a routine. Play stops what is
 * running and starts Run, which waits out the delay and then starts the tweens; Stop and Reset end
 * the routine and pass the call on to them. Whether the group plays is worked out from m_isWaiting
 * and its enabled tweens.
 */
#include "guikit/qvTweenGroup.h"

#include "engine/scene/Members.h"

CLASS(qvTweenGroup, qvTweenPlayableBase, groupName, autoStart, delayBeforeStarting, Tweens, Mode);
METHODS(qvTweenGroup, Play, Stop, Reset);
EVENTS(qvTweenGroup, TweenStarted, TweenStopped, TweenReset, TweenCompleted);

bool qvTweenGroup::IsPlaying() const {
    return m_isWaiting || std::ranges::any_of(Tweens, [](const Ref<qvTweenPlayableBase>& tween) {
               return tween && tween->IsEnabled() && tween->IsPlaying();
           });
}

void qvTweenGroup::WhenStarted() {
    if (autoStart && !IsPlaying()) Play();
}

void qvTweenGroup::Play() {
    Stop();
    Notify("TweenStarted", TweenStarted);
    StartRoutine(Run());
}

Routine qvTweenGroup::Run() {
    if (delayBeforeStarting > 0) {
        // No tween plays yet, so this flag is what lets Stop and Reset take effect during the
        // delay.
        m_isWaiting = true;
        co_await UnscaledSeconds(delayBeforeStarting);
        m_isWaiting = false;
    }
    for (size_t i = 0; i < Tweens.size(); ++i) {
        // A reference of its own, since the list may change while the routine waits. In a
        // sequence, a tween that loops without end holds up those after it.
        Ref<qvTweenPlayableBase> tween = Tweens[i];
        if (!tween || !tween->IsEnabled()) continue;
        tween->Play();
        while (Mode == TweenGroupMode::Sequence && tween && tween->IsPlaying()) co_await NextFrame();
    }
    const bool isTogether = Mode == TweenGroupMode::Concurrent;
    if (isTogether) co_await NextFrame();
    while (isTogether && IsPlaying()) co_await NextFrame();
    Notify("TweenCompleted", TweenCompleted);
}

void qvTweenGroup::Stop() {
    if (!IsPlaying()) return;
    // Comes before the tweens are stopped, or a sequence would take the stopped one for finished
    // and go on to the next.
    StopAllRoutines();
    // The ended routine no longer gets to clear this itself.
    m_isWaiting = false;
    for (qvTweenPlayableBase* tween : Tweens)
        if (tween) tween->Stop();
    Notify("TweenStopped", TweenStopped);
}

void qvTweenGroup::Reset() {
    if (!IsPlaying()) return;
    StopAllRoutines();
    m_isWaiting = false;
    for (qvTweenPlayableBase* tween : Tweens)
        if (tween) tween->Reset();
    Notify("TweenReset", TweenReset);
}

// Matches the tween's name or its component name, and the first match wins. With null, EnableTween
// and DisableTween do nothing.
qvTweenPlayableBase* qvTweenGroup::Find(const std::string& name) const {
    for (qvTweenPlayableBase* tween : Tweens)
        if (tween && (tween->TweenName() == name || tween->Name() == name)) return tween;
    return nullptr;
}

void qvTweenGroup::EnableTween(const std::string& name) {
    if (qvTweenPlayableBase* tween = Find(name)) tween->Enable();
}
void qvTweenGroup::DisableTween(const std::string& name) {
    if (qvTweenPlayableBase* tween = Find(name)) tween->Disable();
}
