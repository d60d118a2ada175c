#include "engine/audio/AudioMix.h"

#include "engine/audio/AudioListener.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"

void AudioMix::Ramp::Begin(float newAim, float seconds) {
    aim = newAim;
    speed = std::abs(aim - value) / std::max(seconds, 0.001f);
}

void AudioMix::Ramp::Advance(float seconds) { value = Mathf::MoveTowards(value, aim, speed * seconds); }

void AudioMix::SetVolume(AudioBus bus, float volume) {
    // Half the way sounds half as loud.
    float share = Mathf::Clamp01(volume / 100);
    m_buses[static_cast<int>(bus)].option = share * share;
}

void AudioMix::Change(const AudioBusChange& change) {
    Bus& bus = m_buses[static_cast<int>(change.Bus)];
    bus.volume.Begin(change.Volume, change.Seconds);
    bus.pitch.Begin(change.Pitch, change.Seconds);
}

void AudioMix::Advance(float seconds) {
    for (Bus& bus : m_buses) {
        bus.volume.Advance(seconds);
        bus.pitch.Advance(seconds);
    }
}

float AudioMix::Pitch(const AudioEvent& event) const {
    float pitch = m_buses[static_cast<int>(event.Bus)].pitch.value;
    auto parameter = m_parameters.find(event.PitchParameter);
    return parameter == m_parameters.end() ? pitch : pitch * std::exp2(parameter->second * event.PitchSpan / 12);
}

Vector2 AudioMix::Gains(const AudioEvent& event, const std::optional<Vector3>& place) const {
    const Bus& bus = m_buses[static_cast<int>(event.Bus)];
    float gain = event.Volume * bus.option * bus.volume.value;
    float side = 0;
    const AudioListener* listener = AudioListener::Current();
    if (listener && place && event.Range > 0 && event.Bus == AudioBus::SFX) {
        Vector3 way = *place - listener->transform()->Position();
        // Loud in the nearer quarter of the range, then less and less.
        float near = Mathf::Clamp01((event.Range - way.Magnitude()) / (event.Range * 0.75f));
        gain *= near * near;
        constexpr float kScreenHalf = 15;
        side = Mathf::Clamp(way.x / kScreenHalf, -1.0f, 1.0f) * (m_rule == AudioPanningRule::HEADPHONES ? 0.5f : 0.8f);
    }
    // Equally loud wherever it is.
    float angle = (side + 1) * Mathf::PI / 4;
    return {gain * std::cos(angle), gain * std::sin(angle)};
}
