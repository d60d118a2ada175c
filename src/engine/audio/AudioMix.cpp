/*
 * Works out how loud, how high and how wide an event sounds. Requests only set the aim and speed
 * of ramps, and nothing moves until Advance is called with the time that has passed. Gains
 * multiplies what the event, its bus, the ramps and the distance allow, then splits the result
 * between left and right.
 */
#include "engine/audio/AudioMix.h"

#include "engine/audio/AudioPlaces.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"

void AudioMix::Ramp::Begin(float newAim, float seconds) {
    aim = newAim;
    // Measured from where the value is now, so a ramp begun midway still takes all its seconds:
    // from 1 to 0.4 in 0.3 seconds is a speed of 2. The floor keeps 0 seconds from dividing by
    // zero.
    speed = std::abs(aim - value) / std::max(seconds, 0.001f);
}

void AudioMix::Ramp::Advance(float seconds) { value = Mathf::MoveTowards(value, aim, speed * seconds); }

void AudioMix::SetVolume(AudioBus bus, float volume) {
    // Half the way sounds half as loud.
    float share = Mathf::Clamp01(volume / 100);
    m_buses[static_cast<int>(bus)].option = share * share;
}

void AudioMix::MakeRoom(const AudioBusChange& change) {
    Bus& bus = m_buses[static_cast<int>(change.Bus)];
    // A weaker request mustn't lift a bus that is already lower.
    if (change.Volume > bus.room.value) return;
    bus.room.Begin(change.Volume, change.Seconds);
    bus.roomBack = change.Back;
}

bool AudioMix::IsMakingRoom(AudioBus bus) const {
    const Ramp& room = m_buses[static_cast<int>(bus)].room;
    // The aim tells it as soon as room is asked for, the value until all of it is given back.
    return std::min(room.value, room.aim) < 1;
}

void AudioMix::SetHeld(std::span<const AudioBusChange> changes) {
    for (size_t i = 0; i < m_buses.size(); ++i) {
        Bus& bus = m_buses[i];
        float volume = 1, pitch = 1;
        for (const AudioBusChange& change : changes) {
            if (change.Bus != static_cast<AudioBus>(i)) continue;
            // The lowest volume wins while pitches multiply: 0.5 and 0.8 give a volume of 0.5 but
            // a pitch of 0.4.
            volume = std::min(volume, change.Volume);
            pitch *= change.Pitch;
            bus.seconds = change.Seconds;
        }
        // Only for a new aim: begun again at each call, the speed would shrink with the way left
        // and the ramp would drag on. When no change holds any more, the way back to 1 takes the
        // seconds of the last one.
        if (volume != bus.volume.aim) bus.volume.Begin(volume, bus.seconds);
        if (pitch != bus.pitch.aim) bus.pitch.Begin(pitch, bus.seconds);
    }
}

void AudioMix::SetHush(float volume) {
    constexpr float kDown = 0.03f, kBack = 0.5f;
    if (volume != m_hush.aim) m_hush.Begin(volume, volume < m_hush.value ? kDown : kBack);
}

void AudioMix::SetIsUrgent(bool isUrgent) {
    constexpr float kBehind = 0.68f, kDown = 0.06f, kBack = 0.3f;
    const float volume = isUrgent ? kBehind : 1;
    if (volume != m_musicStep.aim) m_musicStep.Begin(volume, isUrgent ? kDown : kBack);
}

void AudioMix::Advance(float seconds) {
    m_hush.Advance(seconds);
    m_musicStep.Advance(seconds);
    for (Bus& bus : m_buses) {
        bus.volume.Advance(seconds);
        bus.pitch.Advance(seconds);
        bus.room.Advance(seconds);
        // On arrival it turns back at once, without staying at the bottom.
        if (bus.room.value == bus.room.aim && bus.room.aim != 1) bus.room.Begin(1, bus.roomBack);
    }
}

float AudioMix::Parameter(const std::string& name) const {
    auto parameter = m_parameters.find(name);
    return parameter == m_parameters.end() ? 0 : parameter->second;
}

float AudioMix::Pitch(const AudioEvent& event) const {
    float pitch = m_buses[static_cast<int>(event.Bus)].pitch.value;
    // In semitones: a parameter of 1 with a span of 12 doubles the pitch, and an unset one leaves
    // it alone.
    return pitch * Mathf::Exp2(Parameter(event.PitchParameter) * event.PitchSpan / 12);
}

// From the listener to where it is heard, if that is anywhere. Depth only tells what is drawn in front of what.
static std::optional<Vector2> WayTo(const AudioEvent& event, const std::optional<Vector3>& place) {
    const AudioListener* listener = AudioListener::Current();
    if (!listener || !place || event.Range <= 0 || event.Bus != AudioBus::SFX) return {};
    return Vector2(*place - listener->transform()->Position());
}

float AudioMix::Nearness(const AudioEvent& event, const std::optional<Vector3>& place) {
    const std::optional<Vector2> way = WayTo(event, place);
    if (!way) return 1;
    // Loud in the nearer quarter of the range, then less and less.
    const float near = Mathf::Clamp01((event.Range - way->Magnitude()) / (event.Range * 0.75f));
    // With a range of 20 this is 1 up to a distance of 5, 0.25 at 12.5 and 0 from 20 on.
    return near * near;
}

float AudioMix::Width(const AudioEvent& event, const std::optional<Vector3>& place) {
    constexpr float kBeside = 0.4f, kAway = 8;
    const std::optional<Vector2> way = WayTo(event, place);
    if (!way) return event.Width;
    return std::max(event.Width, kBeside * (1 - Mathf::Clamp01(way->Magnitude() / kAway)));
}

Vector2 AudioMix::Gains(const AudioEvent& event, const std::optional<Vector3>& place) const {
    const Bus& bus = m_buses[static_cast<int>(event.Bus)];
    // What steps back already needn't make room besides.
    const float room = event.Bus == AudioBus::MUS ? std::min(bus.room.value, m_musicStep.value) : bus.room.value;
    float gain = event.Volume * bus.level * bus.option * bus.volume.value * room * Nearness(event, place);
    // Effects that tell nobody anything urgent give way a little, whatever they are.
    constexpr float kLeast = 0.22f;
    constexpr int kUrgent = 80;
    const bool givesWay = event.Bus == AudioBus::SFX && event.Hushes == 1 && event.Priority < kUrgent;
    // An exponent of 0 ignores the hush and 1 follows it fully; with 0.22 a hush of 0.5 still
    // leaves about 0.86.
    if (const float yields = givesWay ? std::max(event.Yields, kLeast) : event.Yields; yields > 0)
        gain *= Mathf::Pow(m_hush.value, yields);
    float side = 0;
    if (const std::optional<Vector2> way = WayTo(event, place)) {
        constexpr float kAside = 10;  // two thirds of the way to the edge of the screen
        side = Mathf::Clamp(way->x / kAside, -1.0f, 1.0f) * (m_rule == AudioPanningRule::HEADPHONES ? 0.6f : 1.0f);
    }
    // Equally loud wherever it is.
    float angle = (side + 1) * Mathf::PI / 4;
    // The squares of both add up to that of the gain: in the middle each side gets about 0.71 of
    // it, at the far left the left one gets it all.
    return {gain * Mathf::Cos(angle), gain * Mathf::Sin(angle)};
}
