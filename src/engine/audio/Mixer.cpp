#include "engine/audio/Mixer.h"

#include <numbers>

namespace {
// Gains reach their aim within some milliseconds, so that no change clicks.
constexpr float kSmoothing = 1 / (0.005f * Mixer::kRate);
// What lies between two values may be louder than both, and whatever packs the sound once more adds to that.
constexpr float kLoudest = 0.86f;

// The curve through four values, so many apart from each other, between the middle two.
float Interpolate(const int16_t* values, int apart, float t) {
    float a = values[0], b = values[apart], c = values[2 * apart], d = values[3 * apart];
    return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}
}  // namespace

void Mixer::SetVoices(std::vector<Voice> voices) {
    std::lock_guard lock(m_mutex);
    m_wanted.swap(voices);
    m_isChanged = true;
}

void Mixer::SetRoom(const AudioRoom& room) {
    std::lock_guard lock(m_mutex);
    m_wantedRoom = room;
}

void Mixer::TakeVoices() {
    {
        std::lock_guard lock(m_mutex);
        m_echo.SetRoom(m_wantedRoom);
        if (!std::exchange(m_isChanged, false)) return;
        m_taken.swap(m_wanted);
    }
    for (Sounding& sounding : m_sounding) sounding.isMissing = true;
    for (const Voice& voice : m_taken) {
        if (Sounding* sounding = Find(voice.id)) {
            sounding->voice = voice;
            sounding->isMissing = false;
        } else {
            Begin(voice);
        }
    }
}

Mixer::Sounding* Mixer::Find(uint32_t id) {
    auto found = std::ranges::find(m_sounding, id, [](const Sounding& sounding) { return sounding.voice.id; });
    return found == m_sounding.end() ? nullptr : &*found;
}

void Mixer::Begin(const Voice& voice) {
    if (voice.source->length == 0) return;
    Sounding sounding{voice, voice.source->PlaceToBegin(voice.opening), voice.left, voice.right};
    if (const Sounding* other = Find(voice.inStepWith))
        sounding.position = voice.isEnd
                                ? voice.source->PlaceInEnd(other->position)
                                : voice.source->PlaceAfter(*other->voice.source, other->position, voice.opening);
    m_sounding.push_back(std::move(sounding));
}

void Mixer::Mix(std::span<float> stereo) {
    TakeVoices();
    std::ranges::fill(stereo, 0.0f);
    m_inRoom.assign(stereo.size(), 0.0f);
    // What is in the room is heard both from where it is and from the walls.
    for (Sounding& sounding : m_sounding) Add(sounding, sounding.voice.isInRoom ? m_inRoom : stereo);
    m_echo.Add(m_inRoom, m_inRoom);
    JoinBass(m_inRoom);
    for (size_t i = 0; i < stereo.size(); ++i) stereo[i] += m_inRoom[i];
    std::erase_if(m_sounding, [](const Sounding& sounding) { return sounding.HasFaded(); });
    Limit(stereo);
}

void Mixer::Add(Sounding& sounding, std::span<float> stereo) {
    const Voice& voice = sounding.voice;
    const int channels = voice.source->channels, last = channels - 1;
    const double step = static_cast<double>(voice.speed) * voice.source->rate / kRate;
    const float leftAim = sounding.isMissing ? 0 : voice.left, rightAim = sounding.isMissing ? 0 : voice.right;

    // One that is wide has another past on each side, and none when both are joined.
    constexpr double kWide = 0.011 * kRate;
    const auto past = voice.width > 0 && channels == 1 ? static_cast<ptrdiff_t>(kWide * step) : 0;

    // Each value is made of four frames, beginning with the one before its place.
    const double start = std::floor(sounding.position);
    double way = sounding.position - start;
    m_frames.resize((static_cast<size_t>(way + step * static_cast<double>(stereo.size() / 2)) + 4 + past) * channels);
    const ptrdiff_t first = static_cast<ptrdiff_t>(start) - 1 - past;
    voice.isEnd ? voice.source->ReadEnd(first, m_frames) : voice.source->Read(first, voice.isLoop, m_frames);
    for (size_t i = 0; i + 1 < stereo.size(); i += 2, way += step) {
        const auto frame = static_cast<size_t>(way);
        const float between = static_cast<float>(way - static_cast<double>(frame));
        const int16_t* near = &m_frames[(frame + past) * channels];
        sounding.left += (leftAim - sounding.left) * kSmoothing;
        sounding.right += (rightAim - sounding.right) * kSmoothing;
        const float value = Interpolate(near, channels, between) / 32768;
        const float around = past ? voice.width * Interpolate(&m_frames[frame], 1, between) / 32768 : 0;
        stereo[i] += (value + around) * sounding.left;
        stereo[i + 1] += (last ? Interpolate(near + last, channels, between) / 32768 : value - around) * sounding.right;
    }
    sounding.position = start + way;
    if (voice.isEnd) sounding.position = voice.source->PlaceRoundEnd(sounding.position);
}

// Nobody hears where low sounds are, and in a single loudspeaker their two sides would cancel each other out.
void Mixer::JoinBass(std::span<float> stereo) {
    constexpr float kBass = 2 * std::numbers::pi_v<float> * 200 / kRate, kNothing = 1e-15f;
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        const float middle = (stereo[i] + stereo[i + 1]) / 2;
        float side = (stereo[i] - stereo[i + 1]) / 2;
        for (float& low : m_lowSides) {
            low += (side - low) * kBass;
            side -= low;
        }
        stereo[i] = middle + side;
        stereo[i + 1] = middle - side;
    }
    for (float& low : m_lowSides)
        if (std::abs(low) < kNothing) low = 0;
}

// How far the curve through eight values, two apart, comes between the inner two, as a loudspeaker draws it: at a
// quarter of the way, in the middle and at three quarters.
static float PeakBetween(const float* values) {
    constexpr std::array kQuarter = {-0.028f, 0.066f, -0.156f, 0.889f, 0.298f, -0.113f, 0.055f, -0.025f};
    constexpr std::array kMiddle = {-0.038f, 0.085f, -0.184f, 0.627f, 0.627f, -0.184f, 0.085f, -0.038f};
    float early = 0, middle = 0, late = 0;
    for (size_t i = 0; i < kMiddle.size(); ++i) {
        early += kQuarter[i] * values[2 * i];
        middle += kMiddle[i] * values[2 * i];
        late += kQuarter[kQuarter.size() - 1 - i] * values[2 * i];
    }
    return std::max({std::abs(early), std::abs(middle), std::abs(late)});
}

// How far it comes at a frame, or between it and the next one.
static float PeakAt(std::span<const float> stereo, size_t frame) {
    constexpr size_t kBefore = 3, kAfter = 4;
    constexpr float kNear = 0.6f * kLoudest;  // between softer ones nothing comes too far
    const bool isInside = frame >= kBefore && frame + kAfter < stereo.size() / 2;
    float peak = 0;
    for (size_t i = 2 * frame; i < 2 * frame + 2; ++i) {
        peak = std::max(peak, std::abs(stereo[i]));
        if (isInside && std::max(std::abs(stereo[i]), std::abs(stereo[i + 2])) > kNear)
            peak = std::max(peak, PeakBetween(&stereo[i - 2 * kBefore]));
    }
    return peak;
}

// Where many sounds come together all get quieter for a moment instead of being cut off, and a little before, so that
// nothing cracks.
void Mixer::Limit(std::span<float> stereo) {
    constexpr float kDown = 1.0f / 64, kBack = 0.0001f;  // for each frame
    m_limits.resize(stereo.size() / 2);
    float limit = 1;
    for (size_t frame = m_limits.size(); frame-- > 0;) {
        limit = std::min(limit + kDown, kLoudest / std::max(PeakAt(stereo, frame), kLoudest));
        m_limits[frame] = limit;
    }
    for (size_t frame = 0; frame < m_limits.size(); ++frame) {
        m_gain = std::min(m_gain + (1 - m_gain) * kBack, m_limits[frame]);
        stereo[2 * frame] *= m_gain;
        stereo[2 * frame + 1] *= m_gain;
    }
}
