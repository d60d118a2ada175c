/*
 * Checks that a simulated bad connection can be repeated and that game time doesn't depend on the
 * frame rate. Hear forks a speaker that sends numbers to the listener in this process, both in the
 * same Meeting, and returns what arrived and when.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../net/Meeting.h"
#include "engine/net/MessageLink.h"

// What arrives, and in which frame, when somebody says a number in each tenth of a second over a bad line.
static std::vector<std::string> Hear(int seed) {
    // 300 numbers at 6 frames each take 1800 of the 3000 frames; the rest is left for connecting
    // and late arrivals.
    constexpr int kPort = 7777, kNumbers = 300, kFramesBetween = 6, kLongEnough = 3000;
    const Meeting meeting({.seed = seed, .isLineBad = true});
    const pid_t speaker = fork();
    if (speaker == 0) {
        meeting.TakeSeat(2);
        MessageLink line;
        const uint32_t listener = line.Connect("127.0.0.1", kPort);
        bool isConnected = false;
        for (int frame = 0, number = 0; frame < kLongEnough; ++frame) {
            while (const std::optional<LinkEvent> event = line.Next()) isConnected = true;
            if (isConnected && frame % kFramesBetween == 0 && number < kNumbers)
                line.Send(listener, std::to_string(number++));
            Step::EndFrame();
        }
        Step::Leave();
        // Without this the child would return into the test runner and go on with the tests
        // itself.
        _exit(0);
    }
    meeting.TakeSeat(1);
    MessageLink line(kPort);
    std::vector<std::string> heard;
    for (int frame = 0; frame < kLongEnough; ++frame) {
        // The frame is noted with the message, so two runs are equal only if the delays are equal
        // too.
        while (const std::optional<LinkEvent> event = line.Next())
            if (event->kind == LinkEvent::Kind::Message) heard.push_back(Format("{0} in {1}", event->message, frame));
        Step::EndFrame();
    }
    Step::Leave();
    // Waits for the speaker to be gone before another run can begin.
    waitpid(speaker, nullptr, 0);
    EXPECT_EQ(heard.size(), kNumbers) << (heard.empty() ? "" : heard.back());
    return heard;
}

TEST(StepTest, ABadLineIsBadInTheSameWayForOneSeed) {
    const std::vector<std::string> first = Hear(1);
    EXPECT_EQ(Hear(1), first);
    EXPECT_NE(Hear(2), first);
}

TEST(StepTest, ASecondHasAsManyStepsForAllWhateverTheirFrames) {
    const Meeting meeting({.programs = 1});
    ASSERT_TRUE(meeting.TakeSeat(1));
    // Five seconds must pass as five at each rate, to within 0.02.
    for (const int rate : {30, 90, 60, 144}) {
        const double begin = Step::Seconds();
        SetFrameRate(rate);
        RunSeconds(5);
        EXPECT_NEAR(Step::Seconds() - begin, 5, 0.02) << rate;
    }
}
