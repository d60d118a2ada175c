#pragma once
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "../TestMain.h"
#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"

// The players of a session, in processes of their own: each is a whole program with a world.
struct SessionFixture : testing::Test {
    int port = OwnPorts();
    int m_door[2];
    static inline std::chrono::milliseconds s_frameTime{16};  // at least

    SessionFixture() { EXPECT_EQ(pipe(m_door), 0); }
    ~SessionFixture() override {
        close(m_door[0]);
        close(m_door[1]);
    }

    static void StartWorld() {
        GameObject::Instantiate(OrvikResources::Load("Session/Session"));
        RunFrames();
    }
    // By the clock, since on a busy machine one player may have drawn thousands of frames while another one loads.
    template <class Condition>
    static bool Wait(Condition isMet) {
        using Clock = std::chrono::steady_clock;
        const Clock::time_point end = Clock::now() + std::chrono::minutes(2);
        while (!isMet()) {
            if (Clock::now() > end) return false;
            RunFrames();
            std::this_thread::sleep_for(s_frameTime);
        }
        return true;
    }
    static void ExpectSuccess(pid_t child) {
        int status = 0;
        EXPECT_TRUE(Wait([&] { return waitpid(child, &status, WNOHANG) == child; }));
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "Status " << status;
    }
};
