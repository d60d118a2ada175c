/*
 * Compares the two awaitable loops, which call a function once a frame with the elapsed part. Over
 * advances before the call and so ends on 1, During calls first and so begins at 0. Both take the
 * same number of frames.
 */
#include "core/Over.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

namespace {
struct OverWitness : Component {
    std::vector<float> parts;
    int endFrame = 0;

    Routine Change(bool isOver, int callsUntilEnd) {
        // Capturing by reference is sound across the waits, as the parameter is kept in the
        // coroutine's own frame. Returning false ends the loop early.
        auto note = [&](float part) {
            parts.push_back(part);
            return static_cast<int>(parts.size()) < callsUntilEnd;
        };
        // Steps of 0.25 are exact in binary, so the parts can be compared for equality.
        auto clock = [] { return 0.25f; };
        if (isOver)
            co_await Over(1, clock, note);
        else
            co_await During(1, clock, note);
        endFrame = Time::FrameCount();
    }
};
CLASS(OverWitness, Component);
}  // namespace

TEST(OverTest, BothLastEquallyLongAndMayEndEarly) {
    struct Case {
        bool isOver;
        int callsUntilEnd;
        std::vector<float> parts;
        int frames;
    };
    // The first call comes in the starting frame. Ending on the second call thus takes one frame,
    // and ending on the first takes none.
    for (const Case& c : {Case{true, 99, {0.25f, 0.5f, 0.75f, 1}, 4}, Case{false, 99, {0, 0.25f, 0.5f, 0.75f}, 4},
                          Case{true, 2, {0.25f, 0.5f}, 1}, Case{false, 1, {0}, 0}}) {
        auto* witness = GameObject::Create()->AddComponent<OverWitness>();
        const int start = Time::FrameCount();
        witness->StartRoutine(witness, witness->Change(c.isOver, c.callsUntilEnd));
        // Longer than the slowest case, so each routine has ended before it is looked at.
        RunFrames(6);
        EXPECT_EQ(witness->parts, c.parts);
        EXPECT_EQ(witness->endFrame, start + c.frames);
    }
}
