/*
 * Plays clips by moving clipTime, which counts frames rather than seconds, and showing the frame
 * at its whole part. Once per late frame UpdateAnimation advances the time and hands it to the
 * step method of the clip's wrap mode. That method notes previousFrame, shows the new frame and
 * then processes the events in between. Events can start another clip, so a step that has more to
 * do afterwards must check that its clip is still the current one.
 */
#include "render/spkSpriteAnimator.h"

#include "core/OrvikTime.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/AnimatedActors.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAttachPoint.h"
#include "render/spkSpriteCollectionData.h"

CLASS(spkSpriteAnimator, OrvikBehaviour, library, defaultClipId, defaultClip, playAutomatically,
      AnimateDuringBossIntros, AlwaysIgnoreTimeScale, ForceSetEveryFrame, alwaysUpdateOffscreen, maximumDeltaOneFrame,
      IsFrameBlendedAnimation, MuteAudio);
spkSpriteAnimator* OrvikBehaviour::spriteAnimator() const { return Sibling(&OrvikCache::spriteAnimator); }
void OrvikBehaviour::SetSpriteAnimator(spkSpriteAnimator* component) {
    SetSibling(&OrvikCache::spriteAnimator, component);
}
LATE_FRAME_ORDER(spkSpriteAnimator, LateFrameOrder::Animators);

using WrapMode = spkSpriteAnimationClip::WrapMode;

namespace {
// Plays up to loopStart once and repeats the rest. With 5 frames and loopStart 2, time 4 gives 4,
// time 5 gives 2 and time 6 gives 3.
int FrameInLoopSection(const spkSpriteAnimationClip& clip, int time) {
    if (time < clip.loopStart) return time;
    int length = static_cast<int>(clip.frames.size()) - clip.loopStart;
    // When loopStart equals the number of frames there is nothing to repeat, and the last frame
    // stays.
    return length > 0 ? (time - clip.loopStart) % length + clip.loopStart : clip.loopStart - 1;
}

// Up to the last frame and back again, without the turning points twice.
int FrameOnTheWay(int time, int count) {
    // A single frame would make the round below 0 long, and the remainder would divide by zero.
    if (count < 2) return 0;
    // With 4 frames a round is 6 long: 0, 1, 2, 3, 2, 1, and then 0 again.
    int place = time % (2 * count - 2);
    return place < count ? place : 2 * count - 2 - place;
}
}  // namespace

// --- Life ---

spkSpriteAnimator* spkSpriteAnimator::AddComponent(GameObject* gameObject, spkSpriteAnimation* library, int clipId) {
    auto* animator = gameObject->AddComponent<spkSpriteAnimator>();
    animator->library = library;
    animator->defaultClipId = clipId;
    // Shows the first picture without starting the clip. The library has to be set by now, because
    // DefaultClip searches it.
    if (const spkSpriteAnimationClip* clip = animator->DefaultClip()) animator->ShowSpriteOf(clip->frames[0]);
    return animator;
}

void spkSpriteAnimator::WhenCreated() {
    if (const spkBaseSprite* sprite = GetComponent<spkBaseSprite>()) {
        m_startingSpriteCollection = sprite->Collection();
        m_startingSpriteId = sprite->spriteId();
    }
    if (AlwaysIgnoreTimeScale) ignoreTimeScale = true;
}

void spkSpriteAnimator::WhenEnabled() {
    if (!Sprite()) SetEnabled(false);
}

void spkSpriteAnimator::WhenStarted() {
    // The request to defer skips the default clip once. EachFrameLate drops it as well, so it
    // can't linger until a later start.
    if (!deferNextStartClip && playAutomatically) PlayDefaultClip();
    deferNextStartClip = false;
    m_hasAttachPoints = GetComponent<spkSpriteAttachPoint>();
}

void spkSpriteAnimator::PlayDefaultClip() {
    if (!IsPlaying(DefaultClip())) Play(DefaultClip());
}

void spkSpriteAnimator::WhenDisabled() {
    if (m_sprite && m_sprite->m_renderer) m_sprite->m_renderer->values.Clear();
}

// An object that is used again goes through the same steps as a new one, unless its animator is
// disabled.
void spkSpriteAnimator::OnSpawned() {
    if (!IsEnabled()) return;
    WhenEnabled();
    WhenStarted();
}

void spkSpriteAnimator::OnDespawned() {
    ForgetWhatFollows();
    if (playAutomatically)
        StopAndResetFrame();
    else
        Stop();
}

void spkSpriteAnimator::EachFrameLate() {
    deferNextStartClip = false;
    if (m_isPlaying) UpdateAnimation(GetDeltaTime());
}

// --- Clips ---

spkSpriteAnimationClip* spkSpriteAnimator::DefaultClip() const {
    // A name takes precedence over the id.
    return defaultClip.empty() ? GetClipById(defaultClipId) : GetClipByName(defaultClip);
}
spkSpriteAnimationClip* spkSpriteAnimator::GetClipById(int id) const {
    return library ? library->GetClipById(id) : nullptr;
}
spkSpriteAnimationClip* spkSpriteAnimator::GetClipByName(const std::string& name) const {
    return library ? library->GetClipByName(name) : nullptr;
}
int spkSpriteAnimator::GetClipIdByName(const std::string& name) const {
    return library ? library->GetClipIdByName(name) : -1;
}
spkSpriteAnimationClip* spkSpriteAnimator::GetClipByNameVerbose(const std::string& name) const {
    if (!library) Log::Error("Library not set");
    spkSpriteAnimationClip* clip = GetClipByName(name);
    const spkBaseSprite* sprite = clip ? nullptr : Sprite();
    // The clip stays null here; this only explains the case where a picture, but no clip, has the
    // name.
    if (sprite && sprite->Collection() && sprite->Collection()->GetSpriteIdByName(name, -1) >= 0)
        Log::Error("{0} can't play '{1}': a single picture is a clip only if its sprites.yaml says so", Name(), name);
    return clip;
}
void spkSpriteAnimator::ClipNameError(const std::string& name) {
    Log::Error("Unable to find clip named '{0}' in library", name);
}

// A paused clip still counts as playing. By name, a clip of the same name from another library
// matches too; by pointer, only the very same clip does.
bool spkSpriteAnimator::IsPlaying(const std::string& name) const {
    return m_isPlaying && currentClip && currentClip->name == name;
}
bool spkSpriteAnimator::IsPlaying(const spkSpriteAnimationClip* clip) const {
    return m_isPlaying && currentClip && currentClip.Get() == clip;
}

// --- Time ---

float spkSpriteAnimator::ClipTimeSeconds() const {
    // Frames divided by frames per second: clipTime 5 at 10 gives 0.5 seconds. Without a rate set,
    // the clip's own is used.
    if (clipFps > 0) return clipTime / clipFps;
    return currentClip ? clipTime / currentClip->fps : 0;
}

void spkSpriteAnimator::SetClipFps(float fps) {
    // Zero or less returns to the clip's own speed; without a clip the call has no effect.
    if (currentClip) clipFps = fps > 0 ? fps : currentClip->fps;
}

float spkSpriteAnimator::BaseDeltaTime() const {
    bool isInIntro = AnimateDuringBossIntros && OrvikTime::IsBossIntro;
    return isInIntro ? OrvikTime::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
}

// The order matters: ignoreTimeScale replaces whatever came before, OverrideTimeScale included,
// and the limit comes last so that it holds for either.
float spkSpriteAnimator::GetDeltaTime() const {
    const AIActor* enemy = aiActor();
    float time = enemy ? AnimatedActors::LocalDeltaTime(enemy) : BaseDeltaTime();
    if (OverrideTimeScale > 0) time *= OverrideTimeScale;
    if (ignoreTimeScale) time = OrvikTime::INVARIANT_DELTA_TIME;
    // The limit is one frame at the clip's own speed: at 10 frames per second, 0.5 seconds become
    // 0.1. A higher clipFps can still pass more than one frame.
    return maximumDeltaOneFrame && currentClip ? std::min(time, 1 / currentClip->fps) : time;
}

int spkSpriteAnimator::CurrentFrame() const {
    if (!currentClip) return 0;
    int time = Mathf::TruncateToInt(clipTime), count = static_cast<int>(currentClip->frames.size());
    switch (currentClip->wrapMode) {
        case WrapMode::LoopSection: return FrameInLoopSection(*currentClip, time);
        case WrapMode::Once: return std::min(time, count);
        case WrapMode::PingPong: return FrameOnTheWay(time, count);
        case WrapMode::Single: return 0;
        case WrapMode::RandomFrame: Log::Error("Unhandled clip wrap mode"); [[fallthrough]];
        default: return time % count;
    }
}

void spkSpriteAnimator::AdvanceClipTime(float deltaTime) {
    // While a fidget wait lasts, clipTime stands still and the same frame is shown again. StepLoop
    // sets the wait at the end of a round.
    if (currentClip->wrapMode == WrapMode::LoopFidget && m_fidgetDuration > 0) {
        m_fidgetElapsed += deltaTime;
        if (m_fidgetElapsed < m_fidgetDuration) return;
        m_fidgetDuration = m_fidgetElapsed = 0;
    }
    // At 12 frames per second, 0.25 seconds move the clip on by 3 frames.
    clipTime += clipFps * deltaTime;
}

void spkSpriteAnimator::UpdateAnimation(float deltaTime) {
    if (!m_isPlaying || m_isPaused || s_areAllPaused || !currentClip) return;
    AdvanceClipTime(deltaTime);
    int time = Mathf::TruncateToInt(clipTime);
    switch (currentClip->wrapMode) {
        case WrapMode::Loop:
        case WrapMode::RandomLoop:
        case WrapMode::LoopFidget: return StepLoop(time);
        case WrapMode::LoopSection: return StepLoopSection(time);
        case WrapMode::Once: return StepOnce(time);
        case WrapMode::PingPong: return StepPingPong(time);
        // The time runs on in the other modes, but their picture stays.
        default: return;
    }
}

void spkSpriteAnimator::StepLoop(int time) {
    // The reference is kept to compare with after the events, when currentClip may be another.
    Ref<spkSpriteAnimationClip> clip = currentClip;
    int count = static_cast<int>(clip->frames.size()), frame = time % count, before = previousFrame;
    ShowFrame(frame);
    if (frame >= before) return ProcessEvents(before, frame);
    // A lower frame means a new round: first the rest of the old one, then from -1, the place
    // before the first frame. With 4 frames, before 2 and time 5, the calls are (2, 3) and (-1,
    // 1).
    ProcessEvents(before, count - 1);
    if (currentClip != clip) return;
    ProcessEvents(-1, frame);
    if (clip->wrapMode != WrapMode::LoopFidget) return;
    m_fidgetElapsed = 0;
    // A random value of 0.5 between 1 and 2 seconds gives a wait of 1.5.
    m_fidgetDuration = Mathf::Lerp(clip->minFidgetDuration, clip->maxFidgetDuration, Random::Value());
}

void spkSpriteAnimator::StepLoopSection(int time) {
    Ref<spkSpriteAnimationClip> clip = currentClip;
    int last = static_cast<int>(clip->frames.size()) - 1, loopStart = clip->loopStart;
    int frame = FrameInLoopSection(*clip.Get(), time), before = previousFrame;
    ShowFrame(frame);
    bool hasWrapped = frame < before;
    // Entering the section and starting it again are both split at its border. With 5 frames and
    // loopStart 2, going from 0 to 3 gives (0, 1) and (1, 3); going from 4 to time 5 gives (4, 4)
    // and (1, 2).
    if (time >= loopStart && (before < loopStart || hasWrapped)) {
        ProcessEvents(before, hasWrapped ? last : loopStart - 1);
        if (currentClip != clip) return;
        before = loopStart - 1;
    }
    ProcessEvents(before, frame);
}

void spkSpriteAnimator::StepOnce(int time) {
    int last = static_cast<int>(currentClip->frames.size()) - 1, before = previousFrame;
    ShowFrame(std::min(time, last));
    // The last frame gets its full time: a clip of 3 frames ends at time 3, not at 2.
    if (time <= last) return ProcessEvents(before, time);
    // Cleared ahead of the events, since one of them may start another clip, which this line would
    // otherwise stop.
    m_isPlaying = false;
    ProcessEvents(before, last);
    Complete();
}

void spkSpriteAnimator::StepPingPong(int time) {
    int count = static_cast<int>(currentClip->frames.size());
    int frame = FrameOnTheWay(time, count), before = previousFrame;
    // A lower frame alone doesn't tell the direction. With 4 frames, going from 1 to time 4 shows
    // frame 2, which is higher but already on the way back. Time 6 is frame 0 of a new round, yet
    // it was reached backwards, which the first test catches.
    bool isOnTheWayBack = frame < before || (count > 1 && time % (2 * count - 2) >= count);
    ShowFrame(frame);
    ProcessEvents(before, frame, isOnTheWayBack ? -1 : 1);
}
