/*
 * Drives a scroll view by fingers, wheel, scrollbar and selection, and checks the offset that
 * results. Input is queued through InputFeed and takes effect in the frames that run after it, so
 * the order of feeding and RunFrames matters throughout. The offset grows as the content moves up,
 * from 0 to 2000 - 400 = 1600. Clicks are counted in a global that the fixture sets back, which
 * shows whether a drag also pressed a button.
 */
#include "engine/widgets/ScrollView.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Selection.h"
#include "engine/widgets/Slider.h"

namespace {
int s_clicks = 0;
void CountClick() { ++s_clicks; }

// A view of 400 by 400 on 2000 units, with a button at every 100.
class ScrollViewTest : public testing::Test {
protected:
    ScrollViewTest() {
        s_clicks = 0;
        for (int i = 0; i < 20; ++i) {
            auto* button = GameObject::Create("Button", rows)->AddComponent<Image>();
            button->SetAnchors({0.5f, 1}, {0.5f, 1});
            button->SetSize({300, 80});
            // The anchor is the middle of the content's upper edge, so button i has its centre 50
            // + 100 * i below it and a gap of 20 to the next.
            button->SetAnchoredPosition({0, -50 - 100 * static_cast<float>(i)});
            button->gameObject()->AddComponent<Button>()->OnClick.Add<&CountClick>();
        }
        RunFrames(2);
    }

    // Leaves the finger down, so that a case can look at the view while it is held; LetGo() ends
    // the touch. The frame before each move lets the view see the steps one by one, which gives
    // the swipe its speed.
    float Y() const { return view->Offset().y; }
    // In units upwards, in equal steps.
    void Swipe(float distance, int frames) {
        InputFeed::TouchDown(0, {640, 360});
        for (int i = 1; i <= frames; ++i) {
            RunFrames();
            InputFeed::TouchMove(0, {640, 360 + distance * static_cast<float>(i) / static_cast<float>(frames)});
        }
        RunFrames();
    }
    void LetGo() {
        InputFeed::TouchUp(0);
        RunFrames();
    }

    TestCanvas test{R"(
name: Window
components: [LayoutRect]
children:
  - name: List
    components: [Image: {size: [400, 400]}, ClipArea, ScrollView: {content: ./Rows, verticalBar: ../Bar}]
    children:
      - {name: Rows, components: [LayoutRect: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: [0.5, 1], size: [0, 2000]}]}
  - name: Bar
    components: [Image: {size: [40, 400], anchoredPosition: [300, 0]}, Scrollbar: {direction: Down, handle: ./Handle}]
    children: [{name: Handle, components: [Image: {anchorMin: [0, 0], anchorMax: [1, 1], size: [0, 0]}]}]
)"};
    ScrollView* view = test.Find<ScrollView>("List");
    Transform* rows = test.root->Find("List/Rows");
};
}  // namespace

TEST_F(ScrollViewTest, RollsOnWhenItIsLetGo) {
    Swipe(120, 6);
    // The tolerance is one step of 120 / 6 = 20 units and a little more.
    EXPECT_NEAR(Y(), 120, 21);
    float held = Y();
    LetGo();
    RunFrames(10);
    EXPECT_GT(Y(), held + 100);

    // The finger stops it, and presses nothing by that.
    InputFeed::TouchDown(0, {640, 360});
    RunFrames();
    float stopped = Y();
    LetGo();
    RunFrames(10);
    EXPECT_EQ(Y(), stopped);
    EXPECT_EQ(s_clicks, 0);

    // What rested before it was let go doesn't roll.
    Swipe(100, 5);
    // The finger rests for 20 frames, by which the speed of the swipe has to be forgotten.
    RunFrames(20);
    held = Y();
    LetGo();
    RunFrames(30);
    EXPECT_NEAR(Y(), held, 2);
}

TEST_F(ScrollViewTest, SwingsBackFromBeyondItsEnds) {
    Swipe(-300, 5);
    // Beyond the end the content gives way only in part: 300 units of finger move it by less than
    // 200.
    EXPECT_LT(Y(), -40);
    EXPECT_GT(Y(), -200);
    LetGo();
    float lowest = 0;
    for (int i = 0; i < 60; ++i) {
        RunFrames();
        lowest = std::min(lowest, Y());
    }
    EXPECT_GT(lowest, -400);
    EXPECT_EQ(Y(), 0);
    view->SetOffset({0, 5000});
    // SetOffset() keeps to the range at once, without a frame and without a swing.
    EXPECT_EQ(Y(), 1600);
    // The content now ends at 1000 - 400 = 600, so the view has to come back from 1600 by itself.
    view->content->SetHeight(1000);
    RunFrames(60);
    EXPECT_EQ(Y(), 600);
}

TEST_F(ScrollViewTest, AgreesWithItsScrollbar) {
    auto* bar = test.Find<Scrollbar>("Bar");
    // The handle is as long as the share that is seen, 400 / 2000.
    EXPECT_FLOAT_EQ(bar->length, 0.2f);
    view->SetPositionFactor({0, 0.5f});
    RunFrames();
    EXPECT_FLOAT_EQ(bar->value, 0.5f);
    EXPECT_EQ(Y(), 800);
    bar->SetValue(1);
    EXPECT_EQ(Y(), 1600);
    // Content lower than the view leaves nothing to scroll, and the bar is hidden.
    view->content->SetHeight(300);
    RunFrames();
    EXPECT_FALSE(bar->gameObject()->IsActive());
}

TEST_F(ScrollViewTest, TheWheelAndTheSelectionMoveIt) {
    InputFeed::MoveMouse({640, 360});
    InputFeed::MouseWheel(-2);
    RunFrames(60);
    EXPECT_EQ(Y(), 240);
    Selection::Select(rows->Child(3)->gameObject()->GetComponent<Button>());
    for (int i = 0; i < 10; ++i) {
        Selection::Move({0, -1});
        RunFrames(60);
    }
    EXPECT_EQ(Selection::Current()->transform()->SiblingIndex(), 13);
    // Button 13 has its lower edge at 50 + 1300 + 40 = 1390. The view moves just far enough to
    // show it whole: 1390 - 400 = 990.
    EXPECT_EQ(Y(), 990);
}

TEST_F(ScrollViewTest, FollowsTheFingerThatCameLast) {
    Swipe(200, 4);
    float before = Y();
    InputFeed::TouchDown(1, {640, 300});
    RunFrames();
    InputFeed::TouchMove(1, {640, 400});
    RunFrames();
    // The first finger is still down, at 560. Its way of 260 units back must not count while the
    // second one leads.
    InputFeed::TouchMove(0, {640, 300});
    RunFrames();
    EXPECT_NEAR(Y(), before + 100, PointerEvent::DragSlack() + 1);
    // Lifting the first finger must not end the drag of the second, which goes on for another 100
    // units.
    LetGo();
    InputFeed::TouchMove(1, {640, 500});
    RunFrames();
    EXPECT_NEAR(Y(), before + 200, PointerEvent::DragSlack() + 1);
}
