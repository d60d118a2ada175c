/*
 * Sets up the test program and offers the helpers that tests use to run frames, expect errors and
 * start a second process. Main installs NoteLine as the log's listener and FreshWorld as the test
 * listener. They share s_expectedErrors: ExpectError fills it, NoteLine takes out what has come,
 * and the end of a test reports what is left.
 */
#include "TestMain.h"

#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "engine/content/Pack.h"
#include "engine/content/Preferences.h"
#include "engine/content/TwinFile.h"
#include "engine/gfx/Display.h"
#include "engine/math/Random.h"
#include "engine/net/UdpSocket.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Cadence.h"
#include "engine/scene/FrameLoop.h"

namespace {
std::vector<std::string> s_expectedErrors;

void NoteLine(LogLevel level, std::string_view text) {
    if (level != LogLevel::Error) return;
    for (auto expected = s_expectedErrors.begin(); expected != s_expectedErrors.end(); ++expected) {
        if (text.find(*expected) == std::string_view::npos) continue;
        // One entry covers one error, so a test that causes the same error twice has to name it
        // twice.
        s_expectedErrors.erase(expected);
        return;
    }
    ADD_FAILURE() << "Unexpected error in the log: " << text;
}

// Every test begins with an empty world, an empty persistent folder and fixed steps, and fails on errors in the log
// that it didn't name.
class FreshWorld : public testing::EmptyTestEventListener {
public:
    // The process id keeps test programs that run side by side out of each other's files.
    FreshWorld() : m_folder(std::filesystem::temp_directory_path() / Format("game-tests-{0}", getpid())) {
        Files::SetPersistentFolder(m_folder);
        Pack::KeepsTexts = true;
    }

private:
    void OnTestStart(const testing::TestInfo&) override {
        Time::UseFixedSteps(true);
        SetFrameRate(60);
        Time::SetTimeScale(1);
        // The same seed for every test, so its random numbers don't depend on which tests ran
        // before.
        Random::RepeatFrom(0);
        SystemInfo::isUnattended = false;
        Empty();
        s_expectedErrors.clear();
    }
    void OnTestEnd(const testing::TestInfo&) override {
        // Comes before the check, so errors logged while the world is torn down can still be
        // expected ones.
        Empty();
        for (const std::string& missing : s_expectedErrors) ADD_FAILURE() << "Missing in the log: " << missing;
        s_expectedErrors.clear();
    }
    void Empty() {
        FrameLoop::Reset();
        Pack::CloseAll();
        FrameLoop::Reset();  // what the packs held
        Display::Close();
        Preferences::Forget();
        TwinFile::Finish();
        std::filesystem::remove_all(m_folder);
    }

    std::filesystem::path m_folder;  // where the tests write
};
}  // namespace

void ExpectError(std::string text) { s_expectedErrors.push_back(std::move(text)); }

// Below those that the system gives to whoever wants any. Whoever holds the port above it has it.
int OwnPort() {
    constexpr int kFirst = 20000, kEnd = 32768;
    // Static, so the claim lasts as long as the process and later calls give the same port.
    static UdpSocket s_claim;
    // Tries 20001, 20003 and so on. The claimed port is odd and the one returned is the even one
    // below it.
    for (int port = kFirst; port < kEnd && !s_claim.IsOpen(); port += 2) s_claim.Open(port + 1);
    return s_claim.Port() - 1;
}

pid_t StartDevice() {
    const pid_t device = fork();
    if (device != 0) return device;
    // The system kills the child when its parent ends, even if a failed test never gets to stop
    // it.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    Files::SetPersistentFolder(Format("{0}/device-{1}", Files::PersistentFolder(), getpid()));
    return 0;
}

void RunFrames(int count) {
    for (int i = 0; i < count; ++i) FrameLoop::RunFrame();
}

void SetFrameRate(int rate) { Cadence::Use(Cadence(rate)); }

void RunSeconds(float seconds) {
    constexpr float kRounding = 1e-3f;
    // Starting a little above zero keeps rounding from adding a frame: one second at 60 frames
    // ends after exactly 60, even if their sum falls just short of 1.
    for (float passed = kRounding; passed < seconds; passed += Time::UnscaledDeltaTime()) RunFrames();
}

int main(int argumentCount, char** arguments) {
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);  // what a second player's process says isn't lost at its end
    testing::InitGoogleTest(&argumentCount, arguments);
    Classes::Complete();
    Log::SetListener(NoteLine);
    // The test framework owns the listener from here on and deletes it.
    testing::UnitTest::GetInstance()->listeners().Append(new FreshWorld);
    int result = RUN_ALL_TESTS();
    // A filter that matches nothing would otherwise count as success.
    if (testing::UnitTest::GetInstance()->test_to_run_count() == 0) {
        Log::Error("No test has the name that was asked for");
        return 1;
    }
    return result;
}
