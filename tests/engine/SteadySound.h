/*
 * Makes test sounds without files: Wave puts a header for 16-bit mono before the samples, and
 * Steady feeds it one constant value.
 */
#pragma once
#include "engine/audio/AudioClip.h"

inline constexpr int kRate = 22050;

inline std::string Wave(const std::vector<int16_t>& values) {
    // Copies the bytes as they lie in memory, which fits the format on little-endian machines.
    auto number = [](uint32_t value, int size) { return std::string(reinterpret_cast<const char*>(&value), size); };
    auto size = static_cast<uint32_t>(values.size() * 2);
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(kRate, 4) +
           number(kRate * 2, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) +
           std::string(reinterpret_cast<const char*>(values.data()), size);
}

// A value held for so many seconds, so that what comes out is the gain.
inline Ref<AudioClip> Steady(float seconds, int16_t value = 16384) {
    // Half a second gives 11025 values, or 22050 bytes.
    std::vector<int16_t> values(static_cast<size_t>(seconds * kRate), value);
    return AudioClip::FromWave(Wave(values), "steady.wav");
}
