/*
 * Starts the relay and the game as child processes, gives them logs in a folder of this test
 * process and sees to it that none outlives the test. Start records each pid, ExpectToEnd waits
 * for one and strikes it off, and the destructor kills and reaps the rest before it removes the
 * folder. Programs in step share the path m_meeting, and m_relay holds the last relay started that
 * way, so that the next one can wait for its end.
 */
#pragma once
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "../TestMain.h"
#include "engine/core/Log.h"
#include "engine/net/Step.h"

// The programs themselves, as players start them.
class ProgramsFixture : public testing::Test {
protected:
    // The folder's name holds only the process id, which the system reuses, so leftovers of a
    // killed run may lie there.
    ProgramsFixture() {
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directories(m_folder);
    }
    ~ProgramsFixture() override {
        // This is also reached when an assertion ended the test before its own Leave.
        Step::Leave();
        for (const pid_t program : m_programs) {
            kill(program, SIGKILL);
            waitpid(program, nullptr, 0);
        }
        std::filesystem::remove_all(m_folder);
    }

    // They lie above the tests. RELAY names another relay, such as the one that is built for servers.
    static std::string PathOf(const std::string& name) {
        const char* relay = name == "relay" ? std::getenv("RELAY") : nullptr;
        // Goes up two levels from the running binary: /build/tests/online gives /build/relay.
        return relay ? relay : std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / name;
    }
    // The last argument names the log, so callers put the script or the data path at the end.
    pid_t Start(const std::string& name, std::vector<std::string> arguments) {
        const pid_t program = fork();
        if (program != 0) return m_programs.emplace_back(program);
        // If the test process dies without running the destructor, the kernel kills the child. The
        // setting survives execv.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        if (!std::freopen(LogOf(arguments.back()).c_str(), "w", stdout)) _exit(1);
        dup2(STDOUT_FILENO, STDERR_FILENO);
        arguments.insert(arguments.begin(), PathOf(name));
        std::vector<char*> pointers;
        // These point into the strings of arguments, which must not change any more before execv.
        for (std::string& argument : arguments) pointers.push_back(argument.data());
        pointers.push_back(nullptr);
        execv(pointers[0], pointers.data());
        // Reached only if execv fails. _exit skips the exit handlers and buffers copied from the
        // test process, and ExpectToEnd sees status 1.
        _exit(1);
    }
    // Those who keep step with each other, and their relay. It begins once all are there.
    void StartRelayInStep(int programs) {
        if (m_relay != 0) ExpectToEnd(m_relay, "online.db");  // it does so by itself, when all have left
        m_relay = Start(
            "relay", {"--step", m_meeting, "--programs", std::to_string(programs), "--data", m_folder / "online.db"});
    }
    pid_t PlayInStep(int seat, const std::string& script, const std::vector<std::string>& more = {}) {
        std::vector<std::string> arguments = {"--no-draw", "--seed",  "1",      "--relay",           "127.0.0.1",
                                              "--step",    m_meeting, "--seat", std::to_string(seat)};
        arguments.insert(arguments.end(), more.begin(), more.end());
        arguments.insert(arguments.end(), {"--input", script});
        return Start("game", arguments);
    }

    pid_t Play(const std::string& script, const std::vector<std::string>& more = {}) {
        std::vector<std::string> arguments = {"--no-draw", "--paced", "--seed",
                                              "1",         "--relay", Format("127.0.0.1:{0}", m_port)};
        arguments.insert(arguments.end(), more.begin(), more.end());
        arguments.insert(arguments.end(), {"--input", script});
        return Start("game", arguments);
    }
    // Waits without a time limit. The pid is struck off once reaped, since the system may give it
    // to another process that the destructor would then kill. Death by a signal fails as well as a
    // status other than 0.
    void ExpectToEnd(pid_t program, const std::string& script) {
        int status = 0;
        ASSERT_EQ(waitpid(program, &status, 0), program);
        std::erase(m_programs, program);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << ReadLog(script);
    }

    // Keeps only the file name, so "tests/online/week_host.input" and "week_host.input" both lead
    // to week_host.input.log.
    std::string LogOf(const std::string& name) const {
        return m_folder / (std::filesystem::path(name).filename().string() + ".log");
    }
    // A log that does not exist yet reads as empty text, so WaitForLine can ask before the program
    // has opened it.
    std::string ReadLog(const std::string& name) const {
        std::stringstream text;
        text << std::ifstream(LogOf(name)).rdbuf();
        return text.str();
    }
    bool WaitForLine(const std::string& log, const std::string& part) const {
        // 6000 rounds of 100 ms give the program at least ten minutes.
        for (int i = 0; i < 6000; ++i) {
            if (ReadLog(log).find(part) != std::string::npos) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
        return false;
    }

    const int m_port = OwnPort();
    // Must stay above m_meeting, which is built from it: members are initialised in the order of
    // their declaration.
    const std::filesystem::path m_folder = std::filesystem::temp_directory_path() / Format("online-{0}", getpid());
    const std::string m_meeting = m_folder / "meeting";
    std::vector<pid_t> m_programs;
    pid_t m_relay = 0;
};
