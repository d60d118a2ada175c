#include "engine/audio/AudioDevice.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdlib>
#include <filesystem>

// A pipe in place of the system's sound: whoever opens it waits until somebody reads there, and it is gone when he
// leaves.
class AudioDeviceTest : public testing::Test {
protected:
    AudioDeviceTest() {
        std::signal(SIGPIPE, SIG_IGN);
        MakeSystem();
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", m_pipe.c_str(), 1);
    }
    ~AudioDeviceTest() override {
        unsetenv("SDL_AUDIODRIVER");
        unsetenv("SDL_DISKAUDIOFILE");
        std::filesystem::remove(m_pipe);
        std::signal(SIGPIPE, SIG_DFL);
    }

    // Another pipe each time: whoever writes to the old one can't go on there.
    void MakeSystem() const {
        const std::string next = m_pipe + "next";
        mkfifo(next.c_str(), 0600);
        std::filesystem::rename(next, m_pipe);
    }
    int BeginSystem() const { return open(m_pipe.c_str(), O_RDONLY | O_NONBLOCK); }

    static bool Hears(int system, float value) {
        constexpr int kPatience = 20000;  // milliseconds
        pollfd waiting{system, POLLIN, 0};
        std::array<float, 256> sound{};
        while (poll(&waiting, 1, kPatience) > 0 && read(system, sound.data(), sizeof(sound)) > 0)
            if (std::ranges::count(sound, value)) return true;
        return false;
    }

    const std::string m_pipe = testing::TempDir() + "sound" + std::to_string(getpid());
};

TEST_F(AudioDeviceTest, OpensAsSoonAsThereIsSoundAndAnewAfterItWasGone) {
    AudioDevice::Open([](std::span<float> stereo) { std::ranges::fill(stereo, 0.5f); });  // waits for nobody
    const int system = BeginSystem();
    EXPECT_TRUE(Hears(system, 0.5f));
    MakeSystem();
    close(system);
    const int next = BeginSystem();
    EXPECT_TRUE(Hears(next, 0.5f));
    AudioDevice::Close();
    close(next);
}
