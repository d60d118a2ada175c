/*
 * Makes clips from wave and Vorbis bytes and hands out the sources that voices play. A wave is
 * unpacked at once to one channel; a Vorbis clip keeps its packed bytes and at first reads just
 * its length. By that length NewSource gives a voice its own stream or shared samples, which
 * PackAgain drops.
 */
#include "engine/audio/AudioClip.h"

#include <SDL.h>

#include "engine/audio/VorbisStream.h"
#include "engine/content/AssetLoader.h"

CLASS(AudioClip, Asset);
ASSET_FILES("wav", AudioClip, AudioClip::FromWave);
ASSET_FILES("ogg", AudioClip, AudioClip::FromVorbis);

static constexpr float kLong = 4;  // in seconds

namespace {
float ReadLength(const KeptBytes& packed, std::string_view fileName) {
    const VorbisStream stream(packed, fileName);
    return static_cast<float>(stream.length) / static_cast<float>(stream.rate);
}

// In seconds. What lies in its pack stays there, and is asked only once.
float LengthOf(const KeptBytes& packed, std::string_view bytes, std::string_view fileName) {
    static std::unordered_map<const char*, float> s_known;
    // Another address means that KeptBytes holds a copy; that memory may later be another sound's,
    // so the length isn't remembered by it.
    if (packed.View().data() != bytes.data()) return ReadLength(packed, fileName);
    auto known = s_known.find(bytes.data());
    if (known == s_known.end()) known = s_known.emplace(bytes.data(), ReadLength(packed, fileName)).first;
    return known->second;
}
}  // namespace

std::shared_ptr<AudioSource> AudioClip::NewSource() {
    if (m_samples) return m_samples;
    auto stream = std::make_shared<VorbisStream>(m_packed, Name());
    // Exactly 4 seconds still counts as short: in stereo at 44100 that is 352800 values, unpacked
    // once and shared by later voices.
    if (m_length > kLong) return stream;
    std::vector<int16_t> values(stream->length * stream->channels);
    stream->Read(0, false, values);
    return m_samples = std::make_shared<AudioSamples>(stream->rate, std::move(values), stream->channels);
}

Ref<AudioClip> AudioClip::FromWave(std::string_view bytes, std::string_view fileName) {
    SDL_AudioSpec format;
    uint8_t* data = nullptr;
    uint32_t size = 0;
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!SDL_LoadWAV_RW(file, 1, &format, &data, &size)) throw DataError{Format("{0}: {1}", fileName, SDL_GetError())};
    // The rate stays the same, so that the number of values divided by it gives seconds: 88200 at
    // 44100 are 2.
    SDL_AudioStream* converter =
        SDL_NewAudioStream(format.format, format.channels, format.freq, AUDIO_S16SYS, 1, format.freq);
    SDL_AudioStreamPut(converter, data, static_cast<int>(size));
    // Without the flush the converter may hold back the last samples.
    SDL_AudioStreamFlush(converter);
    SDL_FreeWAV(data);

    std::vector<int16_t> values(SDL_AudioStreamAvailable(converter) / sizeof(int16_t));
    SDL_AudioStreamGet(converter, values.data(), static_cast<int>(values.size() * sizeof(int16_t)));
    SDL_FreeAudioStream(converter);

    auto clip = New<AudioClip>();
    clip->m_length = static_cast<float>(values.size()) / static_cast<float>(format.freq);
    clip->m_samples = std::make_shared<AudioSamples>(format.freq, std::move(values));
    return clip;
}

Ref<AudioClip> AudioClip::FromVorbis(std::string_view bytes, std::string_view fileName) {
    auto clip = New<AudioClip>();
    clip->m_packed = KeptBytes(bytes);
    clip->m_length = LengthOf(clip->m_packed, bytes, fileName);
    return clip;
}

void AudioClip::PackAgain() {
    // Waves have nothing to be unpacked from again, so theirs stay.
    if (m_packed) m_samples.reset();
}
