/*
 * Feeds raw events of keys and fingers and checks what the game reads of them in the following
 * frames. Events wait until the next frame takes them over, so each step is a feed, a RunFrames
 * and a look at the state. StateOf and Phases put that state into one string, which also shows
 * anything that is there but shouldn't be.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"

namespace {
std::string StateOf(KeyCode key) {
    return std::string(Input::WasKeyPressed(key) ? "pressed " : "") + (Input::IsKeyHeld(key) ? "held " : "") +
           (Input::WasKeyReleased(key) ? "released " : "");
}

// "id:phase" of each touch.
std::string Phases() {
    std::string text;
    for (const Touch& touch : Input::Touches()) text += Format("{0}:{1} ", touch.fingerId, ToText(touch.phase));
    return text;
}
}  // namespace

TEST(InputTest, KeysChangeFromFrameToFrame) {
    InputFeed::Key(KeyCode::W, true);
    // Nothing changes in the middle of a frame; all code of one frame sees the same input.
    EXPECT_EQ(StateOf(KeyCode::W), "");
    RunFrames();
    EXPECT_EQ(StateOf(KeyCode::W), "pressed held ");
    InputFeed::Key(KeyCode::W, true);  // the system repeats held keys
    RunFrames();
    EXPECT_EQ(StateOf(KeyCode::W), "held ");
    InputFeed::Key(KeyCode::W, false);
    RunFrames();
    EXPECT_EQ(StateOf(KeyCode::W), "released ");

    InputFeed::Key(KeyCode::W, true);
    InputFeed::Key(KeyCode::W, false);
    RunFrames();
    // Both happened between two frames. The press is still reported, though the key is no longer
    // held.
    EXPECT_EQ(StateOf(KeyCode::W), "pressed released ");
    RunFrames();
    EXPECT_EQ(StateOf(KeyCode::W), "");
    // A code far outside the known keys is answered with false.
    EXPECT_FALSE(Input::IsKeyHeld(static_cast<KeyCode>(100000)));
}

TEST(InputTest, TouchesGoThroughTheirPhases) {
    InputFeed::TouchDown(0, {100, 50});
    InputFeed::TouchMove(0, {110, 50});
    InputFeed::TouchUp(0);
    InputFeed::TouchDown(0, {110, 50});  // again before anybody has seen the first
    InputFeed::TouchDown(1, {500, 50});
    RunFrames();
    // The first touch of finger 0 is over already but is reported from its beginning, with one
    // phase for each frame.
    EXPECT_EQ(Phases(), "0:Began 1:Began ");
    RunFrames();
    EXPECT_EQ(Phases(), "0:Ended 1:Stationary ");
    InputFeed::TouchMove(1, {520, 50});
    RunFrames();
    // The second touch of finger 0 had to wait until the first had shown its end. It came down
    // again at the same place, so it counts as the second tap.
    EXPECT_EQ(Phases(), "0:Began 1:Moved ");
    EXPECT_EQ(Input::Touches()[0].tapCount, 2);
    EXPECT_EQ(Input::Touches()[1].tapCount, 1);
    EXPECT_EQ(Input::Touches()[1].deltaPosition, Vector2(20, 0));
    // Finger 1 rested in the frame before, so the time since its last change spans two frames.
    EXPECT_NEAR(Input::Touches()[1].deltaTime, 2 / 60.0, 0.001);
    InputFeed::ReleaseAll();
    RunFrames();
    EXPECT_EQ(Phases(), "0:Canceled 1:Canceled ");
    RunFrames();
    EXPECT_EQ(Phases(), "");
}

TEST(InputTest, TheFirstFingerIsTheMouseWhileAllowed) {
    // The ids are 3 and 4 on purpose: the mouse goes to the finger that came down first, whatever
    // its number.
    InputFeed::TouchDown(3, {100, 50});
    InputFeed::TouchDown(4, {200, 50});
    RunFrames();
    EXPECT_TRUE(Input::WasMouseButtonPressed(0));
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 50));
    InputFeed::TouchUp(3);
    RunFrames();
    EXPECT_TRUE(Input::WasMouseButtonReleased(0));
    InputFeed::TouchMove(4, {300, 50});
    RunFrames();
    // The second finger doesn't inherit the mouse when the first one leaves; the pointer stays
    // where it was.
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 50));

    Input::SetMouseFromTouches(false);
    InputFeed::TouchDown(5, {400, 50});
    RunFrames();
    EXPECT_FALSE(Input::WasMouseButtonPressed(0));
    // With the setting off, a touch neither presses the button nor moves the pointer.
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 50));
}
