/*
 * Checks which of two windows has the gamepad, and what its buttons do with it. The fixture builds
 * windows A and B from a layout, and their focus callbacks write "+A " or "-A " into one shared
 * string. Heard empties that string, runs an action and some frames, and returns what was written,
 * so order and number of callbacks can be compared as text. The pad is made with the fixture but
 * not attached, so a test can first show how things behave without one.
 */
#include "app/UIFocusManager.h"

#include <gtest/gtest.h>

#include "../engine/widgets/TestCanvas.h"
#include "app/FocusButton.h"
#include "app/JoystickBtn.h"
#include "app/UIWindowBase.h"
#include "app/WidgetFocus.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

namespace {
// Shared by the window callbacks and the click handlers, so one comparison covers both and their
// order.
std::string s_heard;
void HearClick() { s_heard += "click "; }

struct FocusedWindow : UIWindowBase {
    Ref<FocusButton> first;
    UIWindowId WindowId() const override { return UIWindowId::Main; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnFocus() override {
        s_heard += "+" + Name() + " ";
        // Only A is given a first in the layout; B leaves the reference empty, so its focus
        // selects nothing in particular.
        Selection::Select(first);
    }
    void OnUnfocus() override { s_heard += "-" + Name() + " "; }
};
CLASS(FocusedWindow, UIWindowBase, first);

void HearTap() { s_heard += "tap "; }
// The frames after the action let reactions that come a little later still be part of the result.
std::string Heard(const std::function<void()>& act) {
    s_heard.clear();
    act();
    RunFrames();
    return s_heard;
}

class UIFocusManagerTest : public testing::Test {
protected:
    // The body of a constructor runs after the member initialisers, so both windows already exist
    // when the manager is added.
    UIFocusManagerTest() { GameObject::Create("Focus")->AddComponent<UIFocusManager>(); }

    Ref<InputDevice> pad = New<InputDevice>("Pad");
    TestCanvas test{R"(
name: Root
components: [LayoutRect]
children:
  - name: A
    components: [LayoutRect, FocusedWindow: {IsNeedFocus: true, first: ./Ok}]
    children:
      - name: Ok
        components: [Image, FocusButton: {text: ./Text, _textFocusColor: red, focusShow: ./Frame}, JoystickBtn: {Joysticktype: Action2, key: Escape, show: ./Glyph}]
        children: [{name: Text, components: [Label: {color: blue}]}, {name: Frame, active: false}, {name: Glyph}]
      - {name: Row, components: [Image: {anchoredPosition: [300, 0]}, Button]}
  - {name: B, components: [LayoutRect, FocusedWindow: {IsNeedFocus: true}]}
)"};
    // Members are initialised in the order of their declaration, so these must stay below the
    // canvas they are searched in.
    FocusedWindow *a = test.Find<FocusedWindow>("A"), *b = test.Find<FocusedWindow>("B");
};
}  // namespace

TEST_F(UIFocusManagerTest, TheWindowOnTopHasThePad) {
    EXPECT_EQ(Heard([&] { a->OnOpen({}); }), "");
    InputManager::Attach(pad);
    // Attaching ran outside Heard, so anything it wrote is cleared here. The "-A " shows that the
    // window which was already open had taken the focus, without being opened again.
    EXPECT_EQ(Heard([&] { a->OnClose(); }), "-A ");
    EXPECT_EQ(Heard([&] { a->OnOpen({}); }), "+A ");
    EXPECT_EQ(Heard([&] { b->OnOpen({}); }), "-A +B ");
    EXPECT_EQ(Heard([&] { a->OnClose(); }), "");  // out of turn: it leaves the pad to the other one for good
    EXPECT_TRUE(b->GetComponent<WidgetFocus>()->IsFocus());
    // No "+A " follows, because A was closed while it lay below B and must not come back.
    EXPECT_EQ(Heard([&] { b->OnClose(); }), "-B ");

    a->OnOpen({});
    b->OnOpen({});
    // Both calls happen before a frame runs. The second must neither write another "-B " nor take
    // the pad from A, which has just got it back.
    EXPECT_EQ(Heard([&] { b->OnClose(), b->OnClose(); }), "-B +A ");
}

TEST_F(UIFocusManagerTest, AWindowGoesOnWhereAnotherCameBeforeIt) {
    InputManager::Attach(pad);
    a->OnOpen({});
    auto* row = test.Find<Button>("A/Row");
    // Row is not the window's first button, so finding it selected again later can't be mistaken
    // for a fresh start.
    Selection::Select(row);
    b->OnOpen({});
    // Without this the selection might simply have stayed where it was, and the check below would
    // prove nothing about A remembering it.
    Selection::Select(nullptr);
    b->OnClose();
    EXPECT_EQ(Selection::Current(), row);
    // Closing ends the memory: opened again, A begins at its first button and not at Row. No
    // frames run in this test, so both selections must be right as soon as the calls return.
    a->OnClose();
    a->gameObject()->SetActive(false);
    a->gameObject()->SetActive(true);
    a->OnOpen({});
    EXPECT_EQ(Selection::Current(), a->first);
}

TEST_F(UIFocusManagerTest, ButtonsFollowThePadOfTheirWindow) {
    FocusButton* button = a->first;
    button->OnClick.Add<&HearClick>();
    auto isFrameShown = [&] { return button->focusShow->IsActive(); };
    // Frames run between pressing and releasing, and Heard runs more after the release, so the
    // button sees both edges.
    auto press = [&] {
        return Heard([&] {
            pad->SetControl(InputControlType::Action2, 1);
            RunFrames();
            pad->SetControl(InputControlType::Action2, 0);
        });
    };
    Selection::Select(button);
    EXPECT_FALSE(isFrameShown());  // without a pad
    RunFrames();
    EXPECT_FALSE(test.root->Find("A/Ok/Glyph")->gameObject()->IsActive());
    Selection::Select(nullptr);

    InputManager::Attach(pad);
    a->OnOpen({});
    EXPECT_TRUE(isFrameShown());
    // Red is the focus colour in the layout and blue the label's own, to which the text must
    // return when the selection goes.
    EXPECT_EQ(button->text->color, Color::Red());
    auto pressKey = [&] {
        return Heard([&] {
            InputFeed::Key(KeyCode::Escape, true);
            RunFrames();
            InputFeed::Key(KeyCode::Escape, false);
            RunFrames();
        });
    };
    EXPECT_EQ(press(), "click ");
    EXPECT_EQ(pressKey(), "click ");
    b->OnOpen({});
    // B covers A now, so neither the pad nor Escape may reach A's button. The two calls may run in
    // either order, which doesn't matter as both must return nothing.
    EXPECT_EQ(press() + pressKey(), "");
    Selection::Select(nullptr);
    EXPECT_FALSE(isFrameShown());
    EXPECT_EQ(button->text->color, Color::Blue());
}

// An answer by the same control that asked for it: what was held before isn't one, and neither is what another window
// takes.
TEST_F(UIFocusManagerTest, OneControlIsTappedForOneButtonAndHeldForAnother) {
    auto* held = a->first->GetComponent<JoystickBtn>();
    auto* tapped = test.Find<Button>("A/Row")->gameObject()->AddComponent<JoystickBtn>();
    // Both buttons listen to the same control, so only the length of the press can tell them
    // apart.
    tapped->Joysticktype = held->Joysticktype;
    held->press = PadPress::Hold;
    tapped->press = PadPress::Tap;
    a->first->OnClick.Add<&HearClick>();
    test.Find<Button>("A/Row")->OnClick.Add<&HearTap>();
    InputManager::Attach(pad);
    a->OnOpen({});
    // Holds the control for the given frames, with a chance to act halfway: 10 means 5 before and
    // 5 after. Whatever meanwhile runs itself comes on top.
    const auto press = [&](
                           int frames, const std::function<void()>& meanwhile = [] {}) {
        return Heard([&] {
            pad->SetControl(InputControlType::Action2, 1);
            RunFrames(frames / 2);
            meanwhile();
            RunFrames(frames / 2);
            pad->SetControl(InputControlType::Action2, 0);
            RunFrames(2);
        });
    };
    EXPECT_EQ(press(10), "tap ");
    EXPECT_EQ(press(80), "click ");
    // Row goes and returns while the control is already down, so the release that follows belongs
    // to a press it never saw begin.
    const auto appear = [&] {
        test.Find<Button>("A/Row")->gameObject()->SetActive(false);
        RunFrames();
        test.Find<Button>("A/Row")->gameObject()->SetActive(true);
    };
    EXPECT_EQ(press(10, appear), "");
}
