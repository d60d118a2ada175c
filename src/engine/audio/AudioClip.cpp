#include "engine/audio/AudioClip.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <future>

#include "engine/content/AssetLoader.h"
#include "engine/platform/SystemInfo.h"

CLASS(AudioClip, Asset);
ASSET_FILES("wav", AudioClip, AudioClip::FromWave);
ASSET_FILES("ogg", AudioClip, AudioClip::FromVorbis);

namespace {
int16_t Mean(const int16_t* frame, int channels) {
    int sum = 0;
    for (int i = 0; i < channels; ++i) sum += frame[i];
    return static_cast<int16_t>(sum / channels);
}

// Reads a Vorbis stream that lies in memory.
class VorbisReader {
public:
    explicit VorbisReader(std::string_view bytes) : m_bytes(bytes) {
        m_isOpen = ov_open_callbacks(this, &m_file, nullptr, 0, {&Read, &Seek, nullptr, &Tell}) == 0;
    }
    ~VorbisReader() {
        if (m_isOpen) ov_clear(&m_file);
    }
    VorbisReader(const VorbisReader&) = delete;

    bool IsOpen() const { return m_isOpen; }
    float Length() {
        return static_cast<float>(ov_pcm_total(&m_file, -1) - LeadIn()) /
               static_cast<float>(ov_info(&m_file, -1)->rate);
    }

    AudioSamples ReadAll() {
        const vorbis_info& info = *ov_info(&m_file, -1);
        AudioSamples samples{static_cast<int>(info.rate), {}};
        samples.values.reserve(ov_pcm_total(&m_file, -1));
        std::array<int16_t, 4096> block;
        int section = 0;
        while (true) {
            long size = ov_read(&m_file, reinterpret_cast<char*>(block.data()), sizeof block, 0, 2, 1, &section);
            if (size <= 0) break;
            for (size_t i = 0; i + info.channels <= size / sizeof block[0]; i += info.channels)
                samples.values.push_back(Mean(&block[i], info.channels));
        }
        JoinEnds(samples.values);
        return samples;
    }

private:
    // A loop begins with a second record of its end, so many samples long.
    ptrdiff_t LeadIn() {
        const char* text = vorbis_comment_query(ov_comment(&m_file, -1), const_cast<char*>("LEAD_IN"), 0);
        return text ? std::clamp<ptrdiff_t>(std::atoi(text), 0, ov_pcm_total(&m_file, -1) / 2) : 0;
    }

    // Fades the end over to the record that leads into the beginning, and takes that away.
    void JoinEnds(std::vector<int16_t>& values) {
        ptrdiff_t size = std::min(LeadIn(), std::ssize(values) / 2);
        for (ptrdiff_t i = 0; i < size; ++i) {
            int16_t& value = values[values.size() - size + i];
            value = static_cast<int16_t>(value + (values[i] - value) * (i + 1) / size);
        }
        values.erase(values.begin(), values.begin() + size);
    }

    static size_t Read(void* to, size_t size, size_t count, void* source) {
        auto& self = *static_cast<VorbisReader*>(source);
        size_t read = self.m_bytes.copy(static_cast<char*>(to), size * count, self.m_at);
        self.m_at += read;
        return read / size;
    }
    static int Seek(void* source, ogg_int64_t offset, int from) {
        auto& self = *static_cast<VorbisReader*>(source);
        ogg_int64_t start =
            from == SEEK_SET ? 0 : static_cast<ogg_int64_t>(from == SEEK_CUR ? self.m_at : self.m_bytes.size());
        if (start + offset < 0 || start + offset > static_cast<ogg_int64_t>(self.m_bytes.size())) return -1;
        self.m_at = start + offset;
        return 0;
    }
    static long Tell(void* source) { return static_cast<long>(static_cast<VorbisReader*>(source)->m_at); }

    std::string_view m_bytes;
    size_t m_at = 0;
    OggVorbis_File m_file;
    bool m_isOpen;
};

AudioClip::Samples Unpack(std::shared_ptr<const std::string> packed) {
    return std::make_shared<AudioSamples>(VorbisReader(*packed).ReadAll());
}
}  // namespace

struct AudioClip::Unpacking {
    std::shared_future<Samples> samples;
};

AudioClip::Samples AudioClip::GetSamples() const { return m_unpacking->samples.get(); }

Ref<AudioClip> AudioClip::FromWave(std::string_view bytes, std::string_view fileName) {
    SDL_AudioSpec format;
    uint8_t* data = nullptr;
    uint32_t size = 0;
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!SDL_LoadWAV_RW(file, 1, &format, &data, &size)) throw DataError{Format("{0}: {1}", fileName, SDL_GetError())};
    SDL_AudioStream* converter =
        SDL_NewAudioStream(format.format, format.channels, format.freq, AUDIO_S16SYS, 1, format.freq);
    SDL_AudioStreamPut(converter, data, static_cast<int>(size));
    SDL_AudioStreamFlush(converter);
    SDL_FreeWAV(data);

    auto samples = std::make_shared<AudioSamples>();
    samples->rate = format.freq;
    samples->values.resize(SDL_AudioStreamAvailable(converter) / sizeof(int16_t));
    SDL_AudioStreamGet(converter, samples->values.data(), static_cast<int>(samples->values.size() * sizeof(int16_t)));
    SDL_FreeAudioStream(converter);

    auto clip = New<AudioClip>();
    clip->m_length = static_cast<float>(samples->values.size()) / static_cast<float>(samples->rate);
    std::promise<Samples> ready;
    ready.set_value(std::move(samples));
    clip->m_unpacking = std::make_shared<Unpacking>(ready.get_future());
    return clip;
}

Ref<AudioClip> AudioClip::FromVorbis(std::string_view bytes, std::string_view fileName) {
    VorbisReader reader(bytes);
    if (!reader.IsOpen()) throw DataError{Format("{0}: this is no Vorbis file", fileName)};
    auto clip = New<AudioClip>();
    clip->m_length = reader.Length();
    clip->m_packed = std::make_shared<std::string>(bytes);
    const bool isNeededSoon = clip->IsLong() && !SystemInfo::isUnattended;
    clip->m_unpacking = std::make_shared<Unpacking>(
        std::async(isNeededSoon ? std::launch::async : std::launch::deferred, Unpack, clip->m_packed));
    return clip;
}

void AudioClip::PackAgain() {
    if (m_packed && !IsLong())
        m_unpacking = std::make_shared<Unpacking>(std::async(std::launch::deferred, Unpack, m_packed));
}
