#pragma once
#include "engine/core/Asset.h"

// A sound's waveform: one channel.
struct AudioSamples {
    int rate = 0;
    std::vector<int16_t> values;
};

// A recorded sound, from a .wav or .ogg file; several channels are joined to one.
class AudioClip : public Asset {
public:
    using Samples = std::shared_ptr<const AudioSamples>;

    static Ref<AudioClip> FromWave(std::string_view bytes, std::string_view fileName);
    // Unpacked when it is first asked for. Long ones would hold up the frame and are unpacked on other threads, at
    // once.
    static Ref<AudioClip> FromVorbis(std::string_view bytes, std::string_view fileName);

    Samples GetSamples() const;
    float Length() const { return m_length; }
    // Forgets what was unpacked, unless it is long.
    void PackAgain();

private:
    bool IsLong() const { return m_length > 4; }

    struct Unpacking;
    std::shared_ptr<Unpacking> m_unpacking;
    std::shared_ptr<const std::string> m_packed;
    float m_length = 0;
};
