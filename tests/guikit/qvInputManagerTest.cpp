/*
 * Checks how raw mouse, touch and wheel input becomes events of controls. Input is fed through
 * InputFeed, and a frame must run after each change so that the manager can see it. Watch makes a
 * control add one letter to s_steps for each event it hears, and Steps returns the letters and
 * empties the string, so a comparison shows both which events came and their order. The strings
 * are shared by all tests here, so leftovers have to be dropped before a test listens.
 */
#include "guikit/qvInputManager.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvButton.h"
#include "guikit/qvGame.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "guikit/qvSlider.h"

using testing::ElementsAre;

namespace {
std::string s_steps;
template <char letter>
void Note(qvControl* control, qvMouseEventArgs*) {
    s_steps += letter;
}
template <char letter>
void NoteDrag(qvControl* control, qvDragEventArgs* args) {
    // The number of the state follows the letter, so "D2" is a drag that ended as dropped.
    s_steps += letter + std::to_string(static_cast<int>(args->State));
}
// A drag begins only if a handler of DragStart answers like this; otherwise the movement remains a
// plain press.
void TakeDrag(qvControl* control, qvDragEventArgs* args) {
    args->State = qvDragDropState::Dragging;
    args->Use();
}
void TakeDrop(qvControl* control, qvDragEventArgs* args) {
    args->State = qvDragDropState::Dropped;
    args->Use();
}

std::vector<Vector2> s_fingers;
void NoteFingers(qvControl* control, qvTouchEventArgs* args) {
    // Only the fingers of the latest event are kept.
    s_fingers.clear();
    for (const qvTouchInfo& touch : args->Touches) s_fingers.push_back(touch.position);
}

// Notes what a control hears: enter, leave, down, up, click and double click, start and end of a drag.
void Watch(qvControl* control) {
    control->MouseEnter.Add<&Note<'e'>>();
    control->MouseLeave.Add<&Note<'l'>>();
    control->MouseDown.Add<&Note<'d'>>();
    control->MouseUp.Add<&Note<'u'>>();
    control->Click.Add<&Note<'c'>>();
    control->DoubleClick.Add<&Note<'2'>>();
    control->DragEnd.Add<&NoteDrag<'D'>>();
}
std::string Steps() { return std::exchange(s_steps, {}); }

// The tests count y from the top, as controls do, while input counts from the bottom of a screen
// 720 pixels high.
Vector2 OnScreen(float x, float y) { return {x, 720 - y}; }
void MoveMouse(float x, float y) {
    InputFeed::MoveMouse(OnScreen(x, y));
    RunFrames();
}
void Press(bool isDown) {
    InputFeed::MouseButton(0, isDown);
    RunFrames();
}
}  // namespace

TEST(qvInputManagerTest, TheMouseClicksAndDrags) {
    TestGui gui;
    Steps();
    auto* button = gui.Add<qvPanel>("Button", {0, 0}, {50, 50});
    auto* other = gui.Add<qvPanel>("Other", {100, 0}, {50, 50});
    Watch(button);
    RunFrames(2);
    MoveMouse(10, 10);
    for (int i = 0; i < 3; ++i) Press(true), Press(false);
    // The second click gives a double click instead of a click, and the third starts again as a
    // single one.
    EXPECT_EQ(Steps(), "edcud2udcu");
    Press(true);
    MoveMouse(70, 10);
    EXPECT_EQ(Steps(), "d");  // still its own
    Press(false);
    // The button keeps the mouse until the release, so the leave comes after the up. Released
    // outside, it isn't clicked.
    EXPECT_EQ(Steps(), "ul");

    MoveMouse(10, 10);
    button->DragStart.Add<&TakeDrag>();
    Press(true);
    MoveMouse(30, 10);
    MoveMouse(120, 10);
    Press(false);
    // A finished drag gives neither an up nor a click.
    EXPECT_EQ(Steps(), "edD4");  // nobody wanted it
    other->DragDrop.Add<&TakeDrop>();
    MoveMouse(10, 10);
    Press(true);
    MoveMouse(120, 10);
    Press(false);
    EXPECT_EQ(Steps(), "edD2");
}

// After a key nobody looks where the mouse is until it is used again.
TEST(qvInputManagerTest, TheFirstClickAfterAKeyIsForWhatHasComeUnderTheMouse) {
    TestGui gui;
    auto* page = gui.Add<qvButton>("Page", {0, 0}, {50, 50});
    auto* menu = gui.Add<qvButton>("Menu", {0, 0}, {50, 50});
    menu->Hide();
    RunFrames(2);
    MoveMouse(10, 10);
    // IsPointing is shared state, so its usual answer is kept here and put back before the test
    // ends.
    const auto usual = qvGame::IsPointing;
    qvGame::IsPointing.SetAnswer([](bool) { return false; });
    page->Hide();
    menu->Show();
    Steps();
    Watch(page);
    Watch(menu);
    // The mouse rests and doesn't count as pointing, so the change from page to menu goes
    // unnoticed in these frames.
    RunFrames(2);
    Press(true);
    EXPECT_TRUE(menu->HasFocus());
    Press(false);
    // The press first makes up for the change, with a leave for the page and an enter for the
    // menu, and then goes to the menu.
    EXPECT_EQ(Steps(), "ledcu");
    qvGame::IsPointing = usual;
    Press(true);
    MoveMouse(70, 10);
    InputFeed::MouseButton(1, true);  // joins the one that is held
    RunFrames();
    // The mouse is outside the button by now, but the second mouse button still goes to the
    // control that holds the first.
    EXPECT_EQ(Steps(), "dd");
}

TEST(qvInputManagerTest, FingersStayWithTheirControl) {
    TestGui gui;
    Steps();
    auto* button = gui.Add<qvButton>("Button", {0, 0}, {50, 50});
    Watch(button);
    RunFrames(2);
    // Takes the feeding function as a parameter, so that presses and moves share one helper that
    // runs a frame.
    auto touch = [](void (*tell)(int, Vector2, float), int finger, float x) {
        tell(finger, OnScreen(x, 10), 1);
        RunFrames();
    };
    touch(&InputFeed::TouchDown, 0, 10);
    EXPECT_EQ(button->State(), qvButton::ButtonState::Pressed);
    touch(&InputFeed::TouchMove, 0, 80);
    touch(&InputFeed::TouchMove, 0, 20);
    InputFeed::TouchUp(0);
    RunFrames();
    // Leaving the button and coming back is not heard, and a finger that ends inside still clicks.
    EXPECT_EQ(Steps(), "edcu");
    touch(&InputFeed::TouchDown, 0, 10);
    touch(&InputFeed::TouchMove, 0, 80);
    InputFeed::TouchUp(0);
    RunFrames();
    // The finger ends outside, so there is an up but no click.
    EXPECT_EQ(Steps(), "edu");
    touch(&InputFeed::TouchDown, 0, 10);
    // With true the touch is called off: the button hears a leave in place of click and up, yet
    // keeps the focus.
    InputFeed::TouchUp(0, true);
    RunFrames();
    EXPECT_EQ(Steps(), "edl");
    EXPECT_EQ(button->State(), qvButton::ButtonState::Focus);
    // The first of two fingers goes first.
    touch(&InputFeed::TouchDown, 0, 10);
    touch(&InputFeed::TouchDown, 1, 20);
    for (int finger : {0, 1}) {
        InputFeed::TouchUp(finger);
        RunFrames();
    }
    // Two fingers on one control give a single enter, down and up, and no click.
    EXPECT_EQ(Steps(), "edu");
    EXPECT_EQ(button->State(), qvButton::ButtonState::Focus);
    touch(&InputFeed::TouchDown, 0, 300);  // on nothing
    EXPECT_FALSE(button->HasFocus());
    InputFeed::TouchUp(0);
    RunFrames();
    // A thumb rests on it while another finger taps beside it.
    touch(&InputFeed::TouchDown, 0, 10);
    touch(&InputFeed::TouchDown, 1, 300);
    InputFeed::TouchUp(1);
    RunFrames();
    InputFeed::TouchUp(0, true);
    RunFrames();
    // The finger beside the button adds nothing to what the button hears.
    EXPECT_EQ(Steps(), "edl");
}

TEST(qvInputManagerTest, TheMouseCanPlayFingers) {
    TestGui gui;
    gui.manager->gameObject()->AddComponent<qvMouseTouchSourceComponent>();
    auto* picture = gui.Add<qvPanel>("Picture", {0, 0}, {200, 200});
    picture->MultiTouch.Add<&NoteFingers>();
    RunFrames(2);
    MoveMouse(100, 100);
    Press(true);
    InputFeed::Key(KeyCode::LeftAlt, true);
    InputFeed::MouseButton(1, true);
    RunFrames();
    MoveMouse(120, 90);
    // The second finger mirrors the mouse about the point (100, 100) where it was pressed: 2 * 100
    // - 120 = 80 and 2 * 100 - 90 = 110.
    EXPECT_THAT(s_fingers, ElementsAre(OnScreen(120, 90), OnScreen(80, 110)));
    InputFeed::Key(KeyCode::LeftAlt, false);
    RunFrames(2);
    Steps();
    Watch(picture);
    Press(false);
    // With Alt released, the left button ends as an ordinary click.
    EXPECT_EQ(Steps(), "cu");
}

TEST(qvInputManagerTest, ButtonsShowTheirState) {
    TestGui gui;
    using enum qvButtonButtonState;
    auto* button = gui.Add<qvButton>("Button", {0, 0}, {50, 50});
    button->SetState(Hover);
    button->Disable();
    EXPECT_EQ(button->State(), Disabled);
    button->SetState(Pressed);
    // A disabled button ignores SetState until it is enabled, and then starts from Default rather
    // than from its earlier Hover.
    EXPECT_EQ(button->State(), Disabled);
    button->Enable();
    EXPECT_EQ(button->State(), Default);
    button->manualStateControl = true;
    button->SetState(Hover);
    EXPECT_EQ(button->State(), Default);
    // Under manual control SetState has no effect, but ForceState gets through.
    button->ForceState(Hover);
    EXPECT_EQ(button->State(), Hover);

    Steps();
    Watch(button);
    button->OnKeyPress(New<qvKeyEventArgs>(button, KeyCode::Space, false, false, false));
    EXPECT_EQ(Steps(), "c");
}

TEST(qvInputManagerTest, SlidersFollowTheMouse) {
    TestGui gui;
    auto* slider = gui.Add<qvSlider>("Slider", {100, 100}, {200, 20});
    auto* bar = gui.Add<qvProgressBar>("Bar", {100, 200}, {220, 20});
    bar->padding = {10, 10, 0, 0};
    bar->actAsSlider = true;
    RunFrames(2);
    slider->SetValue(10.5f);
    // The step is 1 at first, and a half is rounded up. With a step of 5 the 11 then becomes 10.
    EXPECT_EQ(slider->Value(), 11);
    slider->SetStepSize(5);
    EXPECT_EQ(slider->Value(), 10);
    MoveMouse(151, 110);
    Press(true);
    // The mouse is 51 of 200 pixels along, which is 25.5 of 100, and the nearest step is 25.
    EXPECT_EQ(slider->Value(), 25);
    MoveMouse(400, 300);
    // The slider holds the mouse even outside its bounds, and the value stops at the end of the
    // range.
    EXPECT_EQ(slider->Value(), 100);
    Press(false);
    slider->OnKeyDown(New<qvKeyEventArgs>(slider, KeyCode::LeftArrow, false, false, false));
    EXPECT_EQ(slider->Value(), 100);  // less than half a step
    slider->SetMaxValue(50);
    EXPECT_EQ(slider->Value(), 50);

    MoveMouse(160, 210);
    Press(true);
    // The padding leaves 200 of the 220 pixels, and the mouse is 160 - 100 - 10 = 50 along them.
    EXPECT_NEAR(bar->Value(), 0.25f, 0.001f);
    Press(false);
    InputFeed::MouseWheel(-1);
    RunFrames();
    EXPECT_NEAR(bar->Value(), 0.35f, 0.001f);
}
