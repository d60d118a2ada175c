#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/content/KeptBytes.h"
#include "engine/core/Asset.h"

// A recorded sound, from a .wav or .ogg file; waves of several channels are joined to one.
class AudioClip : public Asset {
public:
    static Ref<AudioClip> FromWave(std::string_view bytes, std::string_view fileName);
    static Ref<AudioClip> FromVorbis(std::string_view bytes, std::string_view fileName);

    // For one voice. Long sounds are unpacked while they play, short ones when they are first asked for.
    std::shared_ptr<AudioSource> NewSource();
    float Length() const { return m_length; }
    // Forgets what was unpacked.
    void PackAgain();

    // Of music: the sound that last began it, and with which of its openings, if it was ever heard.
    uint32_t LastBegun = 0;
    std::optional<int> LastOpening;

private:
    std::shared_ptr<AudioSamples> m_samples;
    KeptBytes m_packed;  // none for waves
    float m_length = 0;
};
