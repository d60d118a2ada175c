/*
 * Puts fingers on buttons and sticks that are drawn on the screen and checks which control takes
 * them and what the manager's virtual device reports. Places are given in pixels from the lower
 * left corner. A test makes its controls, runs a frame that lays them out, and then feeds touches
 * with a frame after each step. Much of it is about ownership: a finger belongs to what it came
 * down on, also across times in which touch is switched off.
 */
#include <gtest/gtest.h>

#include "../widgets/TestCanvas.h"
#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"
#include "engine/widgets/Image.h"

// A screen of 1280 by 720 pixels, a hundredth of the world's unit each.
class TouchControlTest : public testing::Test {
protected:
    TouchManager* manager = MakeManager();

    static TouchManager* MakeManager() {
        auto* camera = GameObject::Create("Touch camera")->AddComponent<Camera>();
        // Twice 3.6 units cover 720 pixels, which gives 100 pixels for a unit.
        camera->orthographicSize = 3.6f;
        auto* made = GameObject::Create("Touch manager")->AddComponent<TouchManager>();
        made->touchCamera = camera;
        return made;
    }

    // Measured in pixels from the lower left corner.
    template <class Control>
    Control* Make(Vector2 position) {
        auto* control = GameObject::Create("Control")->AddComponent<Control>();
        control->anchor = TouchControlAnchor::BottomLeft;
        control->offsetUnitType = TouchUnitType::Pixels;
        control->offset = position;
        return control;
    }
    TouchButtonControl* MakeButton(Vector2 position) {
        auto* button = Make<TouchButtonControl>(position);
        button->button.sizeUnitType = TouchUnitType::Pixels;
        // A button of 100 pixels reaches 50 to each side of its middle; the fingers below are
        // placed by this.
        button->button.size = {100, 100};
        return button;
    }
    TouchStickControl* MakeStick(Vector2 position) {
        auto* stick = Make<TouchStickControl>(position);
        stick->ring.sizeUnitType = TouchUnitType::Pixels;
        stick->ring.size = {200, 200};
        // The full push is 100 pixels from the middle. Without dead zones the value is the
        // distance divided by 100, so 50 pixels give 0.5.
        stick->knobRange = 100;
        stick->lowerDeadZone = 0;
        stick->upperDeadZone = 1;
        return stick;
    }
    float Value(InputControlType type) const { return manager->Device()->Control(type).Value(); }
};

TEST_F(TouchControlTest, ButtonsHoldOneFingerEach) {
    TouchButtonControl* fire = MakeButton({1000, 100});
    TouchButtonControl* other = MakeButton({1000, 400});
    // Both buttons drive the same control, so it must stay at 1 as long as either of them is
    // pressed.
    fire->target = other->target = InputControlType::TapButtonDodge;
    fire->toggleOnLeave = true;
    RunFrames();
    InputFeed::TouchDown(0, {1040, 100});
    RunFrames();
    EXPECT_EQ(Value(InputControlType::TapButtonDodge), 1);
    EXPECT_EQ(InputManager::ActiveDevice(), manager->Device());
    InputFeed::TouchDown(1, {1000, 100});
    RunFrames();
    // The second finger came down on a button that was already taken. Lifting it must not release
    // what the first one holds.
    InputFeed::TouchUp(1);
    RunFrames();
    EXPECT_TRUE(fire->IsPressed());
    // 60 pixels from the middle is outside, and toggleOnLeave makes the button let go.
    InputFeed::TouchMove(0, {1060, 100});
    RunFrames();
    EXPECT_FALSE(fire->IsPressed()) << "the finger has left";
    InputFeed::TouchMove(0, {1000, 400});
    RunFrames();
    EXPECT_TRUE(other->IsPressed()) << "and slid onto the next";
    EXPECT_EQ(Value(InputControlType::TapButtonDodge), 1);

    // The touch is ended by code while the finger stays. It must not press the button again in the
    // following frames.
    other->ForceTouchEnded();
    RunFrames(2);
    EXPECT_FALSE(other->IsPressed()) << "the finger is still there";
    EXPECT_EQ(Value(InputControlType::TapButtonDodge), 0);
    manager->enableTouch = false;
    InputFeed::TouchDown(2, {1000, 400});
    RunFrames();
    EXPECT_FALSE(other->IsPressed());
}

TEST_F(TouchControlTest, FingersPressNothingElseThanWhatTheyHold) {
    TouchStickControl* stick = MakeStick({800, 200});
    TouchButtonControl* blank = MakeButton({800, 400});
    RunFrames();
    InputFeed::TouchDown(0, {800, 200});
    RunFrames();
    // The finger slides from the stick onto the button but stays with the stick.
    InputFeed::TouchMove(0, {800, 400});
    RunFrames();
    EXPECT_FALSE(blank->IsPressed()) << "the stick has the finger";
    stick->ForceTouchEnded();
    RunFrames();
    EXPECT_FALSE(blank->IsPressed()) << "it had it, and the finger hasn't been lifted";
    InputFeed::TouchUp(0);
    // This finger comes down where there is no control and is free to press what it slides onto.
    InputFeed::TouchDown(1, {800, 700});
    RunFrames();
    InputFeed::TouchMove(1, {800, 400});
    RunFrames();
    EXPECT_TRUE(blank->IsPressed()) << "nobody had it";
    InputFeed::TouchUp(1);
    RunFrames();

    // The finger comes down on the button's place while touch is off. Switching it on again
    // doesn't make this a press.
    manager->enableTouch = false;
    InputFeed::TouchDown(2, {800, 400});
    RunFrames();
    manager->enableTouch = true;
    RunFrames(2);
    EXPECT_FALSE(blank->IsPressed()) << "it came down for what lay above the button";
}

TEST_F(TouchControlTest, AFingerPressesTheNearestButtonThatIsSeen) {
    // The buttons overlap from 810 to 850. The line of equal distance is at 830, so 825 is nearer
    // to the first one and 835 to the second.
    const TouchButtonControl *blank = MakeButton({800, 400}), *item = MakeButton({860, 400});
    RunFrames();
    for (const auto [x, isSeen] : {std::pair(825.0f, true), std::pair(835.0f, true), std::pair(835.0f, false)}) {
        SCOPED_TRACE(Format("{0}, {1}", x, isSeen));
        // Without its camera the buttons aren't on the screen, and then neither takes the finger.
        manager->touchCamera->SetEnabled(isSeen);
        RunFrames();
        InputFeed::TouchDown(0, {x, 400});
        RunFrames(2);
        EXPECT_EQ(blank->IsPressed(), isSeen && x < 830);
        EXPECT_EQ(item->IsPressed(), isSeen && x > 830);
        InputFeed::TouchUp(0);
        RunFrames();
    }
}

// Such as the one to reload and the one to open a chest, which share a place.
TEST_F(TouchControlTest, AFingerThatSlidesOntoButtonsPressesThemAsOneThatComesDown) {
    // Two buttons at the same place are equally near, so the finger presses both. The third also
    // lies under the finger, but 35 pixels from its middle instead of 25.
    const TouchButtonControl *reload = MakeButton({800, 400}), *open = MakeButton({800, 400});
    const TouchButtonControl* blank = MakeButton({860, 400});
    RunFrames();
    // The first finger comes down on the buttons, the second beside them and slides there. The
    // result must be the same.
    for (const float start : {825.0f, 500.0f}) {
        SCOPED_TRACE(start);
        InputFeed::TouchDown(0, {start, 400});
        RunFrames();
        InputFeed::TouchMove(0, {825, 400});
        RunFrames(2);
        EXPECT_TRUE(reload->IsPressed());
        EXPECT_TRUE(open->IsPressed());
        EXPECT_FALSE(blank->IsPressed());
        InputFeed::TouchUp(0);
        RunFrames();
    }
}

TEST_F(TouchControlTest, ATapOnAWidgetThatLiesOverAButtonIsForTheWidgetAlone) {
    const TestCanvas above("{name: Item, tag: IgnoreTouch, components: [Image: {size: [100, 100]}]}");
    // The button covers 630 to 730. The widget lies in the middle of the screen and covers 590 to
    // 690, so 660 is on both and 710 on the button alone.
    const TouchButtonControl* blank = MakeButton({680, 360});
    RunFrames();
    for (const float x : {660.0f, 710.0f}) {
        InputFeed::TouchDown(0, {x, 360});
        RunFrames();
        EXPECT_EQ(blank->IsPressed(), x > 690) << x;
        InputFeed::TouchUp(0);
        RunFrames();
    }
}

TEST_F(TouchControlTest, PressureDrivesSensitiveButtons) {
    TouchButtonControl* button = MakeButton({100, 100});
    button->pressureSensitive = true;
    RunFrames();
    InputFeed::TouchDown(0, {100, 100}, 0);
    RunFrames();
    // A touch without pressure still gives a tiny value, so the button doesn't read as untouched.
    EXPECT_FLOAT_EQ(Value(InputControlType::Action1), 0.001f);
    InputFeed::TouchMove(0, {100, 100}, 0.4f);
    RunFrames();
    EXPECT_FLOAT_EQ(Value(InputControlType::Action1), 0.4f);
}

TEST_F(TouchControlTest, SticksFollowTheFinger) {
    TouchStickControl* stick = MakeStick({200, 200});
    stick->target = TouchControl::AnalogTarget::RightStick3;
    RunFrames();
    InputFeed::TouchDown(0, {300, 400});
    RunFrames();
    EXPECT_EQ(stick->touchStartPos, Vector3(300, 400));
    // The ring jumps to where the finger came down, and pushes are measured from there.
    EXPECT_EQ(stick->RingPosition(), manager->ScreenToWorld({300, 400}));
    InputFeed::TouchMove(0, {350, 400});
    RunFrames();
    EXPECT_NEAR(Value(InputControlType::RightStick3Right), 0.5f, 0.001f);
    InputFeed::TouchMove(0, {300, 100});
    RunFrames();
    // 300 pixels down is beyond the range and is cut to 1. The single direction gives a positive
    // value, the axis a negative one.
    EXPECT_NEAR(Value(InputControlType::RightStick3Down), 1, 0.001f);
    EXPECT_NEAR(Value(InputControlType::RightStick3Y), -1, 0.001f);
    InputFeed::TouchUp(0);
    RunFrames();
    EXPECT_EQ(stick->touchEndPos, Vector3(300, 100));
    EXPECT_EQ(Value(InputControlType::RightStick3Down), 0);
    // The ring doesn't jump back but needs some frames to return.
    RunFrames(10);
    EXPECT_EQ(stick->RingPosition(), manager->ScreenToWorld({200, 200}));
}

// As a key that is held all the while. Buttons wait for another press.
TEST_F(TouchControlTest, AThumbThatStaysOnTheStickWalksOnAfterAPause) {
    const TouchStickControl* stick = MakeStick({200, 200});
    const TouchButtonControl* blank = MakeButton({1000, 400});
    RunFrames();
    InputFeed::TouchDown(0, {200, 200});
    InputFeed::TouchDown(1, {1000, 400});
    RunFrames();
    // This is how a pause begins: no new touches, and the held ones are ended by force though the
    // fingers remain.
    manager->enableTouch = false;
    for (const Ref<TouchControl>& control : TouchManager::TouchControls()) control->ForceTouchEnded();
    InputFeed::TouchMove(0, {300, 200});
    RunFrames(2);
    EXPECT_EQ(Value(InputControlType::LeftStickRight), 0);
    manager->enableTouch = true;
    RunFrames();
    EXPECT_TRUE(stick->HasTouch());
    // The thumb moved 100 pixels during the pause, and this counts as soon as touch is back.
    EXPECT_NEAR(Value(InputControlType::LeftStickRight), 1, 0.001f);
    EXPECT_FALSE(blank->IsPressed());
    EXPECT_TRUE(TouchManager::TakeNewFingers().empty()) << "they rest, and mean nothing on the map";

    InputFeed::TouchUp(0);
    RunFrames();
    manager->enableTouch = false;
    InputFeed::TouchDown(0, {200, 200});
    RunFrames();
    // The finger is handed out here, during the pause, so the stick leaves it alone afterwards,
    // even though it rests on its middle.
    EXPECT_EQ(TouchManager::TakeNewFingers().size(), 1u);  // it drags the map
    manager->enableTouch = true;
    RunFrames(2);
    EXPECT_FALSE(stick->HasTouch());
}

TEST_F(TouchControlTest, AStickThatHasFollowedTheThumbLeadsTheSameWayAfterAPause) {
    TouchStickControl* stick = MakeStick({200, 200});
    stick->allowDragging = true;
    RunFrames();
    // Runs a whole pause, with something to do in the middle of it while touch is off.
    auto pause = [&](auto meanwhile) {
        manager->enableTouch = false;
        stick->ForceTouchEnded();
        RunFrames(2);
        meanwhile();
        manager->enableTouch = true;
        RunFrames();
    };
    InputFeed::TouchDown(0, {200, 200});
    RunFrames();
    // Past its range the ring is dragged along: at 700 its middle follows to 600. At 550 the
    // finger is then 50 to the left, which gives -0.5.
    for (const float x : {700.0f, 550.0f}) {  // the middle comes to 600, where no touch begins on the stick
        InputFeed::TouchMove(0, {x, 200});
        RunFrames();
    }
    // Done twice, since the dragged middle has to outlive more than one pause.
    for (int time = 0; time < 2; ++time) {
        pause([] {});
        EXPECT_NEAR(Value(InputControlType::LeftStickX), -0.5f, 0.001f);
    }
    // The finger has the same number but is another touch, so the old middle at 600 is forgotten.
    // From 300 to 350 is 0.5.
    pause([] {
        InputFeed::TouchUp(0);
        RunFrames();
        InputFeed::TouchDown(0, {300, 200});
        RunFrames();
        InputFeed::TouchMove(0, {350, 200});
    });
    EXPECT_NEAR(Value(InputControlType::LeftStickX), 0.5f, 0.001f) << "another touch";
}

TEST_F(TouchControlTest, SticksTakeOnlyTouchesOfTheirArea) {
    TouchStickControl* stick = MakeStick({200, 200});
    TouchButtonControl* cutOut = MakeButton({500, 500});
    RunFrames();
    struct {
        Vector2 position;
        bool snaps, isTaken;
    } cases[] = {
        {{300, 600}, true, true},   {{500, 500}, true, false}, {{700, 200}, true, false},
        {{300, 600}, false, false}, {{280, 200}, false, true}, {{200, 290}, false, true},
    };
    for (auto [position, snaps, isTaken] : cases) {
        SCOPED_TRACE(Format("{0}, {1}", position.x, position.y));
        stick->snapToInitialTouch = snaps;
        InputFeed::TouchDown(0, position);
        RunFrames();
        EXPECT_EQ(stick->HasTouch(), isTaken);
        InputFeed::TouchUp(0);
        // Gives the ring time to return, or the next case would be measured from the wrong place.
        RunFrames(10);
    }
    // A hidden button no longer cuts its place out of the stick's area.
    cutOut->gameObject()->SetActive(false);
    stick->snapToInitialTouch = true;
    InputFeed::TouchDown(0, {500, 500});
    RunFrames();
    EXPECT_TRUE(stick->HasTouch());
    stick->gameObject()->SetActive(false);
    // Hiding the stick drops its touch at once, without waiting for a frame.
    EXPECT_FALSE(stick->HasTouch());
}

TEST_F(TouchControlTest, ControlsAreMovedAndSizedWhileTheGameRuns) {
    TouchButtonControl* button = MakeButton({100, 100});
    RunFrames();
    button->SetOffset({600, 300});
    button->button.SetWordSize({40, 40});
    RunFrames();
    EXPECT_EQ(button->button.Position(), manager->ScreenToWorld({600, 300}));
    // 40 pixels at 100 for a unit.
    EXPECT_EQ(button->button.WorldSize(), Vector2(0.4f, 0.4f));
    button->anchor = TouchControlAnchor::TopRight;
    button->offset = {-10, -10};
    button->offsetUnitType = TouchUnitType::Percent;
    // The fields were set directly, so the button has to be told to lay itself out again.
    button->SetDirty();
    RunFrames();
    // Ten percent is 72 pixels on both axes, so it is taken from the height of 720 and not from
    // the width for x. Negative offsets lead inward from the upper right corner.
    EXPECT_EQ(button->button.Position(), manager->ScreenToWorld({1280 - 72, 720 - 72}));
    manager->SetControlsEnabled(false);
    EXPECT_FALSE(button->IsEnabled());
}
