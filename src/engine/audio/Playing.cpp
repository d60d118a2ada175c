#include "engine/audio/Playing.h"

#include "engine/audio/AudioMix.h"
#include "engine/math/Mathf.h"

namespace {
// The device is as much behind the game.
constexpr float kDelay = 0.1f;
constexpr float kLoopEnd = 0.2f;
}  // namespace

Playing::Playing(uint32_t voiceId, AudioEvent* event, GameObject* object, AudioClip* clip, float speed)
    : m_voiceId(voiceId), m_event(event), m_object(object), m_clip(clip), m_speed(speed) {
    if (object) m_place = object->transform()->Position();
    if (event->FadeIn > 0) FadeIn(event->FadeIn);
}

void Playing::FadeIn(float seconds) {
    m_fade = 0;
    m_fadeSpeed = 1 / seconds;
}

void Playing::Stop(float fadeSeconds) {
    m_isStopping = true;
    m_fadeSpeed = -1 / std::max(fadeSeconds, 0.001f);
}

void Playing::Advance(float seconds, float pitch) {
    m_seconds += seconds * m_speed * pitch;
    m_fade = Mathf::Clamp01(m_fade + m_fadeSpeed * seconds);
    if (m_object && m_object->IsActive())
        m_place = m_object->transform()->Position();
    else if (m_place && m_event->Loop && m_event->Bus != AudioBus::MUS && !m_isStopping)
        Stop(kLoopEnd);
}

bool Playing::HasEnded() const {
    if (m_isStopping && m_fade == 0) return true;
    return !m_event->Loop && (!m_clip || m_seconds > m_clip->Length() + kDelay);
}

Voice Playing::GetVoice(const AudioMix& mix) const {
    Vector2 gains = mix.Gains(*m_event, m_place) * m_fade;
    return {m_voiceId, m_clip->GetSamples(), m_event->Loop, m_speed * mix.Pitch(*m_event), gains.x,
            gains.y,   m_inStepWith};
}
