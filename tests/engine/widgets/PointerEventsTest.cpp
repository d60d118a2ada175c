/*
 * Feeds touches and mouse input to a small window and compares, as one string, which widget heard
 * what and in which order. The test components write each event they get into a shared log, and
 * the helpers clear it, feed input, run frames and return it. Other tests ask whether a press on a
 * widget is kept from the player's actions and which widget lies at a point. Since whole strings
 * are compared, an event too many fails as surely as a missing one.
 */
#include "engine/widgets/PointerEvents.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/input/PlayerActionSet.h"
#include "engine/input/TouchStickControl.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"

namespace {
std::string s_heard;

void Hear(const Component& by, const char* what, const PointerEvent& event) {
    // The mouse and finger 0 are written without a number, so their entries look alike.
    std::string finger = event.pointer > 0 ? Format("{0}", event.pointer) : "";
    s_heard += Format("{0}{1} {2}; ", by.Name(), finger, what);
}
// Takes no drags or wheel turns, so these have to go on to a parent that does.
struct TestButton : Component, IPointerHover, IPointerPress, IPointerClick {
    void OnPointerEnter(const PointerEvent& e) override { Hear(*this, "enter", e); }
    void OnPointerLeave(const PointerEvent& e) override { Hear(*this, "leave", e); }
    void OnPointerDown(const PointerEvent& e) override { Hear(*this, "down", e); }
    void OnPointerUp(const PointerEvent& e) override { Hear(*this, "up", e); }
    void OnPointerClick(const PointerEvent& e) override { Hear(*this, "click", e); }
};
CLASS(TestButton, Component);
// Hears neither presses nor clicks, so a press on the bare list leaves no entry in the log.
struct TestScroller : Component, IPointerDrag, IPointerWheel {
    void OnBeginDrag(const PointerEvent& e) override { Hear(*this, "begin", e); }
    void OnDrag(const PointerEvent& e) override { Hear(*this, "drag", e); }
    void OnEndDrag(const PointerEvent& e) override { Hear(*this, "end", e); }
    void OnPointerWheel(const PointerEvent& e) override { Hear(*this, "wheel", e); }
};
CLASS(TestScroller, Component);

struct ShootActions : PlayerActionSet {
    PlayerAction Shoot{this, "Shoot"};
    ShootActions() { Shoot.AddDefaultBinding(MouseControl::LeftButton); }
};
CLASS(ShootActions, PlayerActionSet);

// A list with two buttons, and a button that lies over the second one.
constexpr const char* kWindow = R"(
name: Window
components: [LayoutRect: {size: [1280, 720]}]
children:
  - name: List
    components: [Image: {size: [400, 400]}, TestScroller]
    children:
      - name: A
        components: [Image: {size: [100, 50], anchoredPosition: [0, 100]}, TestButton]
        children: [{name: Icon, components: [Image: {size: [20, 20]}]}]
      - {name: B, components: [Image: {size: [100, 50]}, TestButton]}
  - {name: C, tag: IgnoreTouch, components: [Image: {size: [100, 50], anchoredPosition: [60, 0]}, TestButton]}
)";
// C covers 650 to 750 and B covers 590 to 690, so kC lies on both and kB on B alone. The icon lies
// over the middle of A, so events at kA have to find their way up to the button.
constexpr Vector2 kA(640, 460), kB(600, 360), kC(670, 360), kList(500, 300), kNothing(10, 10);

std::string HeardInNextFrame() {
    s_heard.clear();
    RunFrames();
    return s_heard;
}
// The bars part what was heard at the press, at the movement and at the release.
std::string AfterTouch(int finger, Vector2 from, Vector2 to) {
    s_heard.clear();
    InputFeed::TouchDown(finger, from);
    RunFrames();
    s_heard += "| ";
    InputFeed::TouchMove(finger, to);
    RunFrames();
    s_heard += "| ";
    InputFeed::TouchUp(finger);
    RunFrames(2);
    return s_heard;
}
}  // namespace

TEST(PointerEventsTest, TellsTheTopmostWidgetAndWhatHoldsIt) {
    TestCanvas test(kWindow);
    EXPECT_EQ(AfterTouch(0, kA, kA), "A enter; A down; | | A up; A click; A leave; ");
    EXPECT_EQ(AfterTouch(0, kC, kC + Vector2(2, 2)), "C enter; C down; | | C up; C click; C leave; ");
    // Released elsewhere: no click, but whoever heard the press hears of its end.
    EXPECT_EQ(AfterTouch(0, kC, kNothing), "C enter; C down; | C leave; | C up; ");
    // A finger that was pressed elsewhere enters and leaves, but gives neither press nor click.
    EXPECT_EQ(AfterTouch(0, kNothing, kC), "| C enter; | C leave; ");
}

TEST(PointerEventsTest, DraggingTakesThePressFromAButton) {
    TestCanvas test(kWindow);
    // A movement of 3 is too short to begin a drag, while the 20 below is enough.
    EXPECT_EQ(AfterTouch(0, kList, kList + Vector2(0, 3)), "| | ");
    // B hears the end of its press when the list takes over, and so gets no click. The finger is
    // still within B, which ends at 385, so B is left after the release.
    EXPECT_EQ(AfterTouch(0, kB, kB + Vector2(0, 20)),
              "B enter; B down; | B up; List begin; List drag; | List end; B leave; ");

    // What is dragged itself is clicked all the same, and hears of everything while the finger is elsewhere.
    test.Find<Image>("C")->gameObject()->AddComponent<TestScroller>();
    EXPECT_EQ(AfterTouch(0, kC, kC + Vector2(0, 20)),
              "C enter; C down; | C begin; C drag; | C up; C click; C end; C leave; ");
    // Released outside, C gets no click, but still hears the end of both press and drag.
    EXPECT_EQ(AfterTouch(0, kC, kNothing), "C enter; C down; | C leave; C begin; C drag; | C up; C end; ");
}

TEST(PointerEventsTest, FingersDontDisturbEachOther) {
    TestCanvas test(kWindow);
    InputFeed::TouchDown(1, kA);
    InputFeed::TouchDown(2, kC);
    EXPECT_EQ(HeardInNextFrame(), "A1 enter; A1 down; C2 enter; C2 down; ");
    InputFeed::TouchUp(1, true);
    EXPECT_EQ(HeardInNextFrame(), "A1 up; A1 leave; ");  // the system took it: no click
    // C vanishes under the finger and hears nothing more. B is entered and left, but not clicked,
    // as the press wasn't its own.
    test.Find<Image>("C")->gameObject()->SetActive(false);
    InputFeed::TouchUp(2);
    EXPECT_EQ(HeardInNextFrame(), "B2 enter; B2 leave; ");  // what lay below it
}

TEST(PointerEventsTest, TheMouseHoversUntilAFingerTouches) {
    TestCanvas test(kWindow);
    InputFeed::MoveMouse(kA);
    EXPECT_EQ(HeardInNextFrame(), "A enter; ");
    InputFeed::MouseButton(0, true);
    InputFeed::MouseWheel(1);
    // The button takes the press but no wheel, which goes on to the list around it.
    EXPECT_EQ(HeardInNextFrame(), "A down; List wheel; ");
    InputFeed::MouseButton(0, false);
    EXPECT_EQ(HeardInNextFrame(), "A up; A click; ");
    InputFeed::TouchDown(1, kC);
    // The finger ends the mouse's hovering over A, and lifting it doesn't bring that back, as the
    // empty frame at the end shows.
    EXPECT_EQ(HeardInNextFrame(), "C1 enter; C1 down; A leave; ");
    InputFeed::TouchUp(1);
    EXPECT_EQ(HeardInNextFrame(), "C1 up; C1 click; C1 leave; ");
    EXPECT_EQ(HeardInNextFrame(), "");
}

TEST(PointerEventsTest, PlayersDontShootAtButtons) {
    TestCanvas test(kWindow);
    auto actions = New<ShootActions>();
    // The mouse gets a frame to arrive before its button goes down. The action is read both before
    // and after the movement, so a shot in either place counts.
    const auto hasShot = [&actions](Vector2 from, Vector2 to) {
        InputFeed::MoveMouse(from);
        RunFrames();
        InputFeed::MouseButton(0, true);
        RunFrames();
        bool isPressed = actions->Shoot.IsPressed();
        InputFeed::MoveMouse(to);
        RunFrames();
        isPressed |= actions->Shoot.IsPressed();
        InputFeed::MouseButton(0, false);
        RunFrames(2);
        return isPressed;
    };
    EXPECT_FALSE(hasShot(kA, kNothing)) << "the press still belongs to the button";
    // A press that began beside the widgets goes on shooting when it is moved over one.
    EXPECT_TRUE(hasShot(kNothing, kA));
}

TEST(PointerEventsTest, HitsOnlyWhatTakesPointers) {
    TestCanvas test(kWindow);
    auto hit = [](Vector2 point) {
        // A change to the widgets just before the call gets a frame to take effect.
        RunFrames();
        Widget* widget = Canvas::WidgetAt(point);
        return widget ? widget->Name() : "none";
    };
    EXPECT_EQ(hit(kC), "C");
    // C, B and the list, one below the other.
    EXPECT_EQ(Canvas::WidgetsAt(kC).size(), 3u);
    // C carries the IgnoreTouch tag and B doesn't, which decides the two answers.
    EXPECT_TRUE(TouchStickControl::CheckSinglePointClickOnIgnoreUI(kC.x, kC.y));
    EXPECT_FALSE(TouchStickControl::CheckSinglePointClickOnIgnoreUI(kB.x, kB.y));

    auto* c = test.Find<Image>("C");
    auto* group = c->gameObject()->AddComponent<CanvasGroup>();
    group->SetBlocksPointers(false);
    EXPECT_EQ(hit(kC), "B");
    // Undone first, so that the next check depends on the image's own setting alone.
    group->SetBlocksPointers(true);
    c->SetTakesPointers(false);
    EXPECT_EQ(hit(kC), "B");
    // A disabled receiver on the list shuts out the buttons within it as well, so B is no longer
    // found.
    test.Find<Image>("List")->gameObject()->AddComponent<PointerReceiver>()->SetEnabled(false);
    EXPECT_EQ(hit(kB), "none");
    EXPECT_EQ(hit(kNothing), "none");
}
