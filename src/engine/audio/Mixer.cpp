#include "engine/audio/Mixer.h"

namespace {
// Gains reach their aim within some milliseconds, so that no change clicks.
constexpr float kSmoothing = 1 / (0.005f * Mixer::kRate);
constexpr float kLoudest = 0.95f;

// The curve through four neighbouring samples, between the middle two.
float Interpolate(float a, float b, float c, float d, float t) {
    return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

float SampleAt(const std::vector<int16_t>& values, ptrdiff_t index, bool isLoop) {
    auto size = static_cast<ptrdiff_t>(values.size());
    if (index >= 0 && index < size) return values[index];
    return isLoop ? values[(index + size) % size] : 0.0f;
}

float ValueAt(const std::vector<int16_t>& values, double position, bool isLoop) {
    auto index = static_cast<ptrdiff_t>(position);
    auto between = static_cast<float>(position - static_cast<double>(index));
    if (index >= 1 && index + 2 < std::ssize(values)) {
        const int16_t* near = &values[index];
        return Interpolate(near[-1], near[0], near[1], near[2], between);
    }
    auto at = [&](int offset) { return SampleAt(values, index + offset, isLoop); };
    return Interpolate(at(-1), at(0), at(1), at(2), between);
}
}  // namespace

void Mixer::SetVoices(std::vector<Voice> voices) {
    std::lock_guard lock(m_mutex);
    m_wanted.swap(voices);
    m_isChanged = true;
}

void Mixer::TakeVoices() {
    {
        std::lock_guard lock(m_mutex);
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
    if (voice.samples->values.empty()) return;
    Sounding sounding{voice, 0, voice.left, voice.right};
    if (const Sounding* other = Find(voice.inStepWith))
        sounding.position = std::fmod(other->position, static_cast<double>(voice.samples->values.size()));
    m_sounding.push_back(std::move(sounding));
}

void Mixer::Mix(std::span<float> stereo) {
    TakeVoices();
    std::ranges::fill(stereo, 0.0f);
    for (Sounding& sounding : m_sounding) Add(sounding, stereo);
    std::erase_if(m_sounding, [](const Sounding& sounding) { return sounding.HasFaded(); });
    Limit(stereo);
}

void Mixer::Add(Sounding& sounding, std::span<float> stereo) {
    const Voice& voice = sounding.voice;
    const std::vector<int16_t>& values = voice.samples->values;
    const auto size = static_cast<double>(values.size());
    const double step = static_cast<double>(voice.speed) * voice.samples->rate / kRate;
    const float leftAim = sounding.isMissing ? 0 : voice.left, rightAim = sounding.isMissing ? 0 : voice.right;

    double position = sounding.position;
    float left = sounding.left, right = sounding.right;
    for (size_t i = 0; i + 1 < stereo.size(); i += 2, position += step) {
        if (position >= size) {
            if (!voice.isLoop) {
                left = right = 0;
                break;
            }
            position = std::fmod(position, size);
        }
        float value = ValueAt(values, position, voice.isLoop) / 32768;
        left += (leftAim - left) * kSmoothing;
        right += (rightAim - right) * kSmoothing;
        stereo[i] += value * left;
        stereo[i + 1] += value * right;
    }
    sounding.position = position;
    sounding.left = left;
    sounding.right = right;
}

// Where many sounds come together all get quieter for a moment instead of being cut off.
void Mixer::Limit(std::span<float> stereo) {
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        float peak = std::max(std::abs(stereo[i]), std::abs(stereo[i + 1]));
        m_gain = std::min(m_gain + (1 - m_gain) * 0.0001f, kLoudest / std::max(peak, kLoudest));
        stereo[i] *= m_gain;
        stereo[i + 1] *= m_gain;
    }
}
