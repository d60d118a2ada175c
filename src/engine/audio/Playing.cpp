/*
 * Keeps the state of one posted sound and turns it into a voice for the mixer. Advance moves the
 * clock m_seconds, the fade and the presence; AddVoices makes the gains from them, and HasEnded
 * judges the end by the same clock and fade. Stop only begins a fade, so a sound at full volume is
 * over once Advance has brought m_fade down to 0.
 */
#include "engine/audio/Playing.h"

#include <numbers>

#include "engine/audio/AudioMix.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/math/Mathf.h"

namespace {
// The device is as much behind the game.
constexpr float kDelay = 0.1f;
constexpr float kLoopEnd = 0.2f;
constexpr float kStillSeconds = 0.08f;

Vector3 PlaceOf(const GameObject& object) {
    const auto* emitter = object.GetComponent<AudioEmitter>();
    return object.transform()->Position() + (emitter ? Vector3(emitter->Middle) : Vector3());
}
}  // namespace

Playing::Playing(uint32_t voiceId, AudioEvent* event, GameObject* object, AudioClip* clip, float speed)
    : m_voiceId(voiceId), m_event(event), m_object(object), m_clip(clip), m_speed(speed) {
    if (object) m_place = PlaceOf(*object);
    // What goes on may move away meanwhile.
    m_width = event->Loop ? event->Width : AudioMix::Width(*event, m_place);
    // FadeIn divides by its seconds, so 0 mustn't reach it.
    if (event->FadeIn > 0) FadeIn(event->FadeIn);
}

void Playing::FadeIn(float seconds) {
    m_fade = 0;
    m_fadeSpeed = 1 / seconds;
}

// Fades from the volume reached so far: at m_fade 0.5 a stop of 1 second takes half a second.
void Playing::Stop(float fadeSeconds) {
    m_isStopping = true;
    m_fadeSpeed = -1 / std::max(fadeSeconds, 0.001f);
}

void Playing::SetIsStill(bool isStill) {
    m_isStill = isStill;
    // Unheard, it needs no glide. Its clock would run during one, and the beginning would be lost.
    if (!WasHeard()) m_presence = isStill ? 0 : 1;
}

// Id and source move together, so that the mixer's voice goes on unbroken. The other loses its
// clip and, by Stop(0), fades out within a millisecond.
void Playing::TakeOver(Playing& other) {
    m_voiceId = other.m_voiceId;
    m_source = other.m_source;
    m_isEnd = other.m_isEnd;
    m_seconds = other.m_seconds;
    m_fade = other.m_fade;
    m_fadeSpeed = 1;
    other.m_clip = nullptr;
    other.Stop(0);
}

// Long ones become softer, and leave room for one's own shots.
void Playing::SetInVolley(int number) {
    constexpr int kNews = 3;
    constexpr float kSofter = 0.75f;
    m_inVolley = number;
    if (number > kNews) m_volume *= kSofter;
}

static float VolumeOf(int shots) {
    constexpr float kDoubled = 0.8f, kMost = 4;  // decibels
    // One shot gives 1, two give 0.8 decibels or about 1.1, and from 32 shots on it stays at 4
    // decibels, about 1.58.
    return Mathf::Pow(10.0f, std::min(kDoubled * Mathf::Log2(static_cast<float>(shots)), kMost) / 20);
}

float Playing::Fanfare() const {
    constexpr float kBars = 7, kBack = 4;  // seconds
    // The event's full Fanfare for 7 seconds, then evenly over to 1, which is reached after 11.
    return Mathf::Lerp(m_event->Fanfare, 1, Mathf::Clamp01((m_seconds - kBars) / kBack));
}

float Playing::Settled() const {
    constexpr float kNews = 1, kSettling = 1;  // seconds
    return Mathf::Lerp(1, m_event->Settles, Mathf::Clamp01((m_known + m_seconds - kNews) / kSettling));
}

bool Playing::IsNews() const {
    constexpr float kNewsSeconds = 0.7f;
    return !StandsForShots() && m_seconds <= kNewsSeconds;
}

float Playing::Hushes() const {
    constexpr float kNoNews = 0.3f;
    if (m_event->Hushes == 1 || StandsStill()) return 1;
    const float matters = IsNews() ? 1 : kNoNews;
    return Mathf::Lerp(1, m_event->Hushes, matters * AudioMix::Nearness(*m_event, m_place));
}

void Playing::BeginEndOf(const Playing& other, float fadeSeconds) {
    KeepStepWith(other);
    m_isEnd = true;
    FadeIn(fadeSeconds);
}

void Playing::Advance(float seconds, const AudioMix& mix) {
    m_presence = Mathf::MoveTowards(m_presence, m_isStill || m_isMute ? 0 : 1, seconds / kStillSeconds);
    // The clock stops only when the presence is down to 0. A mute sound's clock runs on, so it
    // comes back further along.
    if (!StandsStill()) m_seconds += seconds * m_speed * m_bend * mix.Pitch(*m_event);
    m_fade = Mathf::Clamp01(m_fade + m_fadeSpeed * seconds);
    m_isEnd = m_isEnd && mix.Parameter(m_event->EndParameter) > 0;  // whoever rises again ends once more
    // Without an active object m_place keeps its last value: a single sound ends where it was, a
    // held one fades out.
    if (m_object && m_object->IsActive())
        m_place = PlaceOf(*m_object);
    else if (m_place && Lasts())
        EndSoon();
    if (Lasts() && !(m_holder && m_holder->IsActive())) EndSoon();
}

void Playing::EndSoon() {
    // A stop under way keeps its own fade.
    if (!m_isStopping) Stop(kLoopEnd);
}

bool Playing::HasEnded() const {
    if (m_isStopping && m_fade == 0) return true;
    // Loops and held sounds end by a stop only; others without a clip are over at once.
    return !m_event->Loop && !Lasts() && (!m_clip || m_seconds > m_clip->Length() + kDelay);
}

void Playing::AddVoices(std::vector<Voice>& voices, const AudioMix& mix) {
    const float speed = StandsStill() ? 0 : m_speed * m_bend * mix.Pitch(*m_event);
    // Needs a clip the first time; later calls pass on the same source.
    if (!m_source) m_source = m_clip->NewSource();
    // One that was recorded for both ears isn't shared out between them once more.
    const float whole = m_source->channels == 2 ? std::numbers::sqrt2_v<float> : 1;
    const float own = m_volume * VolumeOf(m_shots) * Fanfare() * Settled();
    const Vector2 gains = mix.Gains(*m_event, m_place) * (own * m_fade * m_presence * whole);
    voices.push_back({m_voiceId, m_source, m_event->Loop, speed, gains.x, gains.y, m_opening, m_inStepWith, m_isEnd,
                      m_width, m_event->Bus == AudioBus::SFX && m_place});
}
