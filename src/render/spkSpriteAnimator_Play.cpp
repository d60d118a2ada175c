/*
 * Starts clips and arranges what follows them. Requests by name, frame, time or length are turned
 * into a clip, a start in seconds and a speed, and meet in one Play, which announces the request,
 * sets the state and shows the first picture. Playing for a time is left to routines that check
 * the clip once per frame. Queueing, destroying and disabling hang a handler on
 * AnimationCompleted, which removes itself when it runs; where a clip is started along with it,
 * the handler has to be added first, since a Play without a usable clip can complete within the
 * call.
 */
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Random.h"
#include "engine/scene/Pool.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

using WrapMode = spkSpriteAnimationClip::WrapMode;

// The animator whose AnimationCompleted is running at the moment, shared by all animators.
static const spkSpriteAnimator* s_completing = nullptr;

void spkSpriteAnimator::Complete() {
    // Cleared before the handlers run: one that plays the next clip sets its own previousFrame,
    // which must not be overwritten afterwards.
    previousFrame = -1;
    // The outer one is kept and put back, because a handler may complete a second animator before
    // the first is done.
    const spkSpriteAnimator* other = std::exchange(s_completing, this);
    AnimationCompleted(this, currentClip);
    s_completing = other;
}

void spkSpriteAnimator::Play(spkSpriteAnimationClip* clip, float clipStartTime, float overrideFps, bool skipEvents) {
    // Comes before all checks, so listeners also hear of a null clip and of one that plays
    // already.
    OnPlayAnimationCalled(this, clip);
    if (!clip || clip->frames.empty()) {
        // currentClip isn't replaced, so the handlers are told of the clip from before, and they
        // find the animator stopped.
        m_isPlaying = false;
        // Who answers the end of a clip with one that is missing isn't told of another end.
        if (s_completing != this) Complete();
        return;
    }
    float fps = overrideFps > 0 ? overrideFps : clip->fps;
    // Only a start of exactly 0 lets a playing clip go on; with any other start it jumps there.
    bool goesOn = clipStartTime == 0 && IsPlaying(clip);
    // Set before the return, so that a clip that goes on still takes the new speed.
    clipFps = fps;
    if (goesOn) return;

    currentClip = clip;
    m_isPlaying = true;
    int count = static_cast<int>(clip->frames.size());
    // From seconds to frames: 0.5 s at 12 frames per second is frame 6. A negative start counts as
    // 0.
    float time = std::max(0.0f, fps * clipStartTime);
    switch (clip->wrapMode) {
        case WrapMode::Single:
            // Shows its first frame whatever the start time, and stops without raising
            // AnimationCompleted.
            WarpClipToLocalTime(clip, 0, skipEvents);
            m_isPlaying = false;
            return;
        case WrapMode::RandomFrame:
        case WrapMode::RandomLoop:
            WarpClipToLocalTime(clip, static_cast<float>(Random::Range(0, count)), skipEvents);
            // Stays playing on the frame that was drawn; RandomFrame stops right after showing its
            // frame. Both ignore the start time.
            if (clip->wrapMode == WrapMode::RandomLoop) return;
            previousFrame = -1;
            m_isPlaying = false;
            return;
        default: break;
    }
    if (clip->wrapMode == WrapMode::Once && clipStartTime >= static_cast<float>(count)) {
        WarpClipToLocalTime(clip, static_cast<float>(count - 1), skipEvents);
        m_isPlaying = false;
    } else {
        WarpClipToLocalTime(clip, time, skipEvents);
    }
}

void spkSpriteAnimator::Play() { Play(CurrentOrDefaultClip()); }
void spkSpriteAnimator::Play(const std::string& name) { Play(GetClipByNameVerbose(name)); }
void spkSpriteAnimator::PlayFrom(float clipStartTime) { PlayFrom(CurrentOrDefaultClip(), clipStartTime); }
// An unknown name is only reported and the current clip plays on, whereas Play(name) passes the
// null on, which stops it.
void spkSpriteAnimator::PlayFrom(const std::string& name, float clipStartTime) {
    if (spkSpriteAnimationClip* clip = GetClipByName(name))
        PlayFrom(clip, clipStartTime);
    else
        ClipNameError(name);
}

void spkSpriteAnimator::PlayFromFrame(int frame) { PlayFromFrame(CurrentOrDefaultClip(), frame); }
void spkSpriteAnimator::PlayFromFrame(const std::string& name, int frame) {
    if (spkSpriteAnimationClip* clip = GetClipByName(name))
        PlayFromFrame(clip, frame);
    else
        ClipNameError(name);
}
void spkSpriteAnimator::PlayFromFrame(spkSpriteAnimationClip* clip, int frame) {
    // Play multiplies by the speed again and cuts off the fraction; the small addition keeps
    // rounding from landing one frame too early. Frame 3 at 12 frames per second becomes about
    // 0.2501 s and then 3.001. It also keeps frame 0 from being a start of 0, so a playing clip
    // begins again.
    PlayFrom(clip, clip ? (static_cast<float>(frame) + 0.001f) / clip->fps : 0);
}

void spkSpriteAnimator::PlayAndForceTime(const std::string& clipName, float forceTime) {
    PlayAndForceTime(GetClipByName(clipName), forceTime);
}
void spkSpriteAnimator::PlayAndForceTime(spkSpriteAnimationClip* clip, float forceTime) {
    // 12 frames in 0.5 s give 24 frames per second. A negative time gives a speed below 0, for
    // which Play takes the clip's own. A clip that plays already keeps its place and only changes
    // speed.
    Play(clip, 0, clip ? static_cast<float>(clip->frames.size()) / forceTime : 0);
}

// --- For a time ---

void spkSpriteAnimator::PlayForDuration(const std::string& name, float duration) {
    // Taken before Play replaces currentClip; afterwards the clip would return to itself.
    Ref<spkSpriteAnimationClip> revertClip = currentClip;
    spkSpriteAnimationClip* clip = GetClipByName(name);
    if (!clip) return ClipNameError(name);
    Play(clip);
    StartRoutine(RevertToClip(clip, revertClip, duration, false));
}

void spkSpriteAnimator::PlayForDuration(const std::string& name, float duration, const std::string& revertAnimName,
                                        bool returnToLoopSection) {
    // With an unknown name this is null, and the clip simply isn't followed by another.
    Ref<spkSpriteAnimationClip> revertClip = GetClipByName(revertAnimName);
    spkSpriteAnimationClip* clip = GetClipByName(name);
    if (!clip) return;
    Play(clip);
    StartRoutine(RevertToClip(clip, revertClip, duration, returnToLoopSection));
}

Routine spkSpriteAnimator::RevertToClip(Ref<spkSpriteAnimationClip> played, Ref<spkSpriteAnimationClip> revertClip,
                                        float duration, bool returnToLoopSection) {
    float timer = duration < 0 ? played->BaseClipLength() : duration;
    do {
        // The wait comes first, so even a duration of 0 leaves the clip at least until the next
        // frame.
        co_await NextFrame();
        // Another clip has taken over meanwhile, and going back now would cut it off.
        if (currentClip != played) co_return;
        timer -= GetDeltaTime();
    } while (timer > 0);
    if (!revertClip) co_return;
    // Skips the part before the loop: a loopStart of 4 at 8 frames per second is 0.5 s, which Play
    // turns into frame 4 again.
    if (returnToLoopSection && revertClip->wrapMode == WrapMode::LoopSection)
        Play(revertClip, static_cast<float>(revertClip->loopStart) / revertClip->fps, revertClip->fps);
    else
        Play(revertClip);
}

void spkSpriteAnimator::PlayForDurationForceLoop(spkSpriteAnimationClip* clip, float duration) {
    if (!clip) return ClipNameError(Name());
    Play(clip);
    StartRoutine(RevertToClipForceLoop(clip, duration));
}

Routine spkSpriteAnimator::RevertToClipForceLoop(Ref<spkSpriteAnimationClip> played, float duration) {
    float timer = duration < 0 ? played->BaseClipLength() : duration;
    while (true) {
        co_await NextFrame();
        timer -= GetDeltaTime();
        // Checked before playing again, so the clip isn't restarted once the time is up. Nothing
        // is stopped here: what plays then runs on.
        if (timer <= 0) co_return;
        // Also brings the clip back when another one was played in the meantime.
        if (!IsPlaying(played)) Play(played);
    }
}

// --- What follows the end of a clip ---

void spkSpriteAnimator::PlayNamedOrCurrent(const std::string& clipName) {
    if (clipName.empty())
        Play();
    else
        Play(clipName);
}

void spkSpriteAnimator::QueueAnimation(const std::string& animationName) {
    // Only one name is kept; a later call replaces it.
    m_queuedAnimationName = animationName;
    AnimationCompleted.Add<&spkSpriteAnimator::StartQueuedAnimationSimple>(this);
}
void spkSpriteAnimator::StartQueuedAnimationSimple(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    // Removed before Play, or the end of the queued clip would start it again. If the name is
    // unknown, Play finds this animator in s_completing and doesn't complete a second time.
    AnimationCompleted.Remove<&spkSpriteAnimator::StartQueuedAnimationSimple>(this);
    Play(m_queuedAnimationName);
}

void spkSpriteAnimator::PlayAndDestroyObject(const std::string& clipName, std::function<void()> onDestroy) {
    // Added before playing: when the clip is missing, Play completes at once and the object goes
    // within this call.
    AnimationCompleted.Add<&spkSpriteAnimator::StopAndDestroyObject>(this);
    // Without a new action, one from an earlier call stays.
    if (onDestroy) m_onDestroyAction = std::move(onDestroy);
    PlayNamedOrCurrent(clipName);
}
void spkSpriteAnimator::StopAndDestroyObject(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    // Taken out before it is called, so it runs once, and while the object is still there.
    if (auto action = std::exchange(m_onDestroyAction, nullptr)) action();
    // An object that goes back to the pool can be used again, and must not destroy itself at the
    // end of its next clip.
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDestroyObject>(this);
    m_isPlaying = false;
    Pool::GiveBackOrDestroy(gameObject());
}

void spkSpriteAnimator::PlayAndDisableObject(const std::string& clipName, GameObject* overrideTargetObject) {
    // Null is stored too, so that a target from an earlier call doesn't linger.
    m_overrideTargetDisableObject = overrideTargetObject;
    AnimationCompleted.Add<&spkSpriteAnimator::StopAndDisableObject>(this);
    PlayNamedOrCurrent(clipName);
}
void spkSpriteAnimator::StopAndDisableObject(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDisableObject>(this);
    m_isPlaying = false;
    // Used for this one time; without a target the animator's own object is switched off.
    Ref<GameObject> target = std::exchange(m_overrideTargetDisableObject, nullptr);
    (target ? target.Get() : gameObject())->SetActive(false);
}

void spkSpriteAnimator::PlayAndDisableRenderer(const std::string& clipName) {
    AnimationCompleted.Add<&spkSpriteAnimator::StopAndDisableRenderer>(this);
    PlayNamedOrCurrent(clipName);
}
void spkSpriteAnimator::StopAndDisableRenderer(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDisableRenderer>(this);
    m_isPlaying = false;
    if (Renderer* shown = renderer()) shown->SetEnabled(false);
}

// Each handler that is added above has to be removed here as well, else it would act at the end of
// some later clip. Handlers that others added stay.
void spkSpriteAnimator::ForgetWhatFollows() {
    AnimationCompleted.Remove<&spkSpriteAnimator::StartQueuedAnimationSimple>(this);
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDestroyObject>(this);
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDisableObject>(this);
    AnimationCompleted.Remove<&spkSpriteAnimator::StopAndDisableRenderer>(this);
    m_onDestroyAction = nullptr;
    m_overrideTargetDisableObject = nullptr;
}
