#pragma once
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "../TestMain.h"
#include "Meeting.h"
#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"

// The players of a session, in processes of their own that keep step: each is a whole program with a world.
struct SessionFixture : testing::Test {
    static constexpr int kPort = 7777;

    explicit SessionFixture(int players = 2) : m_meeting({.programs = players}) {}

    // Every player's first deed; the others wait for him.
    void TakeSeat(int seat) const {
        ASSERT_TRUE(m_meeting.TakeSeat(seat));
        for (const Word word : {Word::GoOn, Word::YourTurn, Word::Join}) Step::Open(PortOf(seat, word));
    }
    [[noreturn]] static void End() {
        Step::Leave();
        _exit(HasFailure());
    }
    static void StartWorld() {
        GameObject::Instantiate(OrvikResources::Load("Session/Session"));
        RunFrames();
    }
    template <class Condition>
    static bool Wait(Condition isMet) {
        constexpr int kMostFrames = 200 * 60;
        for (int frame = 0; !isMet(); ++frame) {
            if (frame == kMostFrames) return false;
            RunFrames();
        }
        return true;
    }
    static void ExpectSuccess(pid_t child) {
        int status = 0;
        while (waitpid(child, &status, WNOHANG) != child) Step::IsOn() ? RunFrames() : void(usleep(1000));
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "Status " << status;
    }

    // What players say to each other past their games. Until he hears it, whoever waits stands still, and his game
    // hears nothing, as on a line that has stalled.
    enum class Word { GoOn, YourTurn, Join };
    static void Say(Word word) {
        constexpr int kMostPlayers = 3;
        for (int seat = 1; seat <= kMostPlayers; ++seat)
            if (seat != Step::Seat()) Step::Send({PortOf(Step::Seat(), word), PortOf(seat, word), ""});
    }
    static void StandStillUntil(Word word) {
        while (!Step::Receive(PortOf(Step::Seat(), word)))
            if (!Step::EndFrame()) FAIL() << "Nobody says it any more";
    }

private:
    static uint32_t PortOf(int seat, Word word) {
        return 100 * StepLetter::kWebPorts + 10 * static_cast<uint32_t>(seat) + static_cast<uint32_t>(word);
    }

    const Meeting m_meeting;
};
