#include "engine/audio/AudioDevice.h"

#include <SDL.h>

#include <future>
#include <thread>

#include "engine/audio/Mixer.h"
#include "engine/core/Log.h"

namespace {
void (*s_mix)(std::span<float> stereo) = nullptr;
std::promise<void> s_end;
std::future<void> s_hasEnded;

void Fill(void*, uint8_t* buffer, int size) { s_mix({reinterpret_cast<float*>(buffer), size / sizeof(float)}); }

// Gives 0 when there is none. Only a new connection hears of a system that has begun again.
SDL_AudioDeviceID OpenAnew(const char* driver) {
    SDL_AudioSpec wanted{};
    wanted.freq = Mixer::kRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    SDL_AudioQuit();
    if (SDL_AudioInit(driver) != 0) return 0;
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) SDL_PauseAudioDevice(device, 0);
    return device;
}

void KeepOpen(const std::future<void>& end) {
    constexpr std::chrono::milliseconds kShortestPause(500), kLongestPause(8000);
    std::chrono::milliseconds pause(0);
    const char* driver = nullptr;  // the first that answers
    SDL_AudioDeviceID device = 0;
    bool isSilent = false;
    while (end.wait_for(pause) == std::future_status::timeout) {
        if (SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED) continue;
        // Whoever takes the bare card keeps a sound server from beginning again, so that one is waited for first.
        if (pause == kLongestPause) driver = nullptr;
        device = OpenAnew(driver);
        if (device) driver = SDL_GetCurrentAudioDriver();
        if (!device && !isSilent) Log::Warning("The game stays silent: {0}", SDL_GetError());
        isSilent = !device;
        pause = isSilent ? std::clamp(2 * pause, kShortestPause, kLongestPause) : kShortestPause;
    }
    SDL_AudioQuit();
    SDL_TLSCleanup();
}
}  // namespace

void AudioDevice::Open(void (*mix)(std::span<float> stereo)) {
    s_mix = mix;
    s_end = {};
    std::packaged_task<void()> task([end = s_end.get_future()] { KeepOpen(end); });
    s_hasEnded = task.get_future();
    std::thread(std::move(task)).detach();
}

// A system that no longer answers doesn't keep the game from ending.
void AudioDevice::Close() {
    constexpr std::chrono::seconds kPatience(2);
    if (!s_hasEnded.valid()) return;
    s_end.set_value();
    s_hasEnded.wait_for(kPatience);
    s_hasEnded = {};
}
