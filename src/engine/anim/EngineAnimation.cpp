/*
 * Advances the playing clip once per frame, poses the hierarchy and sends the events that the time
 * has passed. Playing or stopping only sets state, and the work happens in EachFrameLate. A play
 * counter, raised by each start and stop, tells the event loop that a called method has changed
 * what plays.
 */
#include "engine/anim/EngineAnimation.h"

#include "engine/gfx/Renderer.h"
#include "engine/scene/Messages.h"

CLASS(EngineAnimation, Component, clips, playAutomatically, culling);
LATE_FRAME_ORDER(EngineAnimation, LateFrameOrder::Animators);

AnimationClip* EngineAnimation::GetClip(std::string_view clipName) const {
    auto found = std::ranges::find_if(clips, [&](const auto& clip) { return clip && clip->Name() == clipName; });
    return found == clips.end() ? nullptr : found->Get();
}

bool EngineAnimation::Play(std::string_view clipName) {
    AnimationClip* clip = GetClip(clipName);
    if (clip) Play(clip);
    return clip != nullptr;
}

bool EngineAnimation::Play() {
    if (clips.empty() || !clips.front()) return false;
    Play(clips.front());
    return true;
}

void EngineAnimation::Play(AnimationClip* clip) {
    m_playing = clip;
    m_time = 0;
    // Below zero, so that events at time 0 are called too.
    m_lastEventTime = -1;
    ++m_playCount;
}

void EngineAnimation::Stop() {
    m_playing = nullptr;
    ++m_playCount;
}

bool EngineAnimation::IsPlaying(std::string_view clipName) const { return m_playing && m_playing->Name() == clipName; }

void EngineAnimation::WhenCreated() {
    if (playAutomatically) Play();
}

void EngineAnimation::EachFrameLate() {
    // While culled the time stands still as well, so no event is lost, only late.
    if (!m_playing || (culling == AnimationCulling::BasedOnRenderers && !IsSeen())) return;
    // Keeps hold of the clip, as an event may stop it or play another.
    Ref<AnimationClip> clip = m_playing;
    float time = m_time + Time::DeltaTime();
    bool isOver = time >= clip->length;
    bool beginsAgain = isOver && clip->wrapMode == ClipWrapMode::Loop && clip->length > 0;
    float from = std::exchange(m_lastEventTime, time);
    // With a length of 1 and a time of 1.25 it goes on at 0.25. Events up to 1.25 are called
    // first, then those of the new round up to 0.25.
    m_time = beginsAgain ? std::fmod(time, clip->length) : time;
    clip->Sample(gameObject(), m_time);
    // Before the events, so that a clip which one of them starts isn't cleared again.
    if (isOver && !beginsAgain) m_playing = nullptr;

    int playCount = m_playCount;
    CallEvents(*clip, from, time);
    if (!beginsAgain || m_playCount != playCount) return;
    m_lastEventTime = m_time;
    CallEvents(*clip, -1, m_time);
}

bool EngineAnimation::IsSeen() const {
    auto renderers = gameObject()->GetComponentsInChildren<Renderer>();
    return std::ranges::any_of(renderers, &Renderer::IsVisible);
}

void EngineAnimation::CallEvents(const AnimationClip& clip, float from, float to) {
    int playCount = m_playCount;
    for (const ClipEvent& event : clip.events) {
        // The start is left out and the end included, so an event on the border of two frames is
        // called once.
        if (event.time <= from || event.time > to || m_playCount != playCount) continue;
        if (!Messages::Send(gameObject(), event.method, {event.text}))
            Log::Error("{0}: nothing on {1} has a method {2}", clip.Name(), Name(), event.method);
    }
}
