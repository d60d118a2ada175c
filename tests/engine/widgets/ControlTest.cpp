/*
 * Feeds touches, mouse moves and direct calls to buttons and toggles, and checks the callbacks,
 * colours and states that follow. Callbacks write to s_clicks and s_changes, which outlive a test,
 * so the tests empty them before they count. InputFeed takes effect in the frames run after it.
 * Tests that open no display tap on a screen with its middle at 640, 360.
 */
#include "engine/widgets/Control.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Toggle.h"

namespace {
int s_clicks = 0;
void CountClick() { ++s_clicks; }
std::string s_changes;
struct ToggleListener : Component {
    void HandleChange(bool isOn) { s_changes += Name() + (isOn ? " on; " : " off; "); }
};
CLASS(ToggleListener, Component);

// The frame between lets the control see the finger down before it is lifted.
void Tap(Vector2 point) {
    InputFeed::TouchDown(0, point);
    RunFrames();
    InputFeed::TouchUp(0);
    RunFrames(2);
}
}  // namespace

TEST(ControlTest, ButtonsAreClickedUnlessSomethingForbidsIt) {
    s_clicks = 0;
    TestCanvas test(
        "{name: Window, components: [LayoutRect, CanvasGroup], children: [{name: Ok, components: [Image, Button]}]}");
    auto* button = test.Find<Button>("Ok");
    auto* group = test.root->gameObject()->GetComponent<CanvasGroup>();
    button->OnClick.Add<&CountClick>();
    // Tries both ways, a tap and a call to Click: 2 when the button is free, 0 when something
    // forbids it. The count from before is put back.
    auto clicks = [&] {
        int before = std::exchange(s_clicks, 0);
        Tap({640, 360});
        button->Click();
        return std::exchange(s_clicks, before);
    };
    EXPECT_EQ(clicks(), 2);
    button->SetInteractable(false);
    EXPECT_EQ(clicks(), 0);
    button->SetInteractable(true);
    group->SetInteractable(false);
    EXPECT_EQ(clicks(), 0);
    // The button's own switch is on again; the group above it is what disables it.
    EXPECT_EQ(button->State(), ControlState::Disabled);
    group->SetInteractable(true);
    button->SetEnabled(false);
    EXPECT_EQ(clicks(), 0);
}

TEST(ControlTest, TakesTheColoursOfItsStateWithAllThatLiesOnIt) {
    Display::Open({.kind = DisplayKind::Offscreen, .width = 160, .height = 90});
    TestCanvas test(R"(
name: Button
components:
  - Image: {size: [80, 40], color: [0.5, 0.5, 0.5, 1]}
  - Button: {tints: {normal: white, highlighted: yellow, pressed: red, disabled: [0, 0, 1, 1]}}
children: [{name: Icon, components: [Image: {size: [10, 10]}]}]
)");
    // The point 50, 45 lies on the button beside the icon, which covers 75 to 85; so the pair is
    // button and icon.
    auto colors = [] {
        RunFrames();
        return std::pair(RenderTarget::Screen()->Pixel(50, 45), RenderTarget::Screen()->Pixel(80, 45));
    };
    using Pair = std::pair<Color32, Color32>;
    EXPECT_EQ(colors(), Pair({128, 128, 128}, {255, 255, 255}));
    InputFeed::MoveMouse({50, 45});
    // The tint multiplies the image's own colour: yellow leaves 128, 128, 0 of the grey and 255,
    // 255, 0 of the white icon.
    EXPECT_EQ(colors(), Pair({128, 128, 0}, {255, 255, 0}));
    InputFeed::MouseButton(0, true);
    EXPECT_EQ(colors(), Pair({128, 0, 0}, {255, 0, 0}));
    // The mouse button is still down, but disabled wins over pressed.
    test.root->gameObject()->AddComponent<CanvasGroup>()->SetInteractable(false);
    EXPECT_EQ(colors(), Pair({0, 0, 128}, {0, 0, 255}));
    Display::Close();
}

TEST(ControlTest, OneToggleOfAGroupIsOn) {
    TestCanvas test(R"(
name: Tabs
components: [LayoutRect, ToggleGroup]
children:
  - {name: A, components: [Image: {size: [50, 50], anchoredPosition: [-100, 0]}, Toggle: {isOn: true, marks: [./Mark]}, ToggleListener], children: [{name: Mark}]}
  - {name: B, components: [Image: {size: [50, 50]}, Toggle: {marks: [./Mark]}, ToggleListener], children: [{name: Mark}]}
)");
    Toggle *a = test.Find<Toggle>("A"), *b = test.Find<Toggle>("B");
    auto* group = test.root->gameObject()->GetComponent<ToggleGroup>();
    for (Toggle* toggle : {a, b})
        toggle->OnValueChanged.Add<&ToggleListener::HandleChange>(toggle->GetComponent<ToggleListener>());
    Vector2 atA(540, 360), atB(640, 360);
    struct Case {
        std::function<void()> act;
        const char* changes;
        Toggle* active;
    };
    // The cases build on each other. A tap on the toggle that is on changes nothing; a tap on the
    // other turns the first off before the second on; and code, unlike a tap, may leave the group
    // with none on.
    const Case cases[] = {
        {[&] { Tap(atA); }, "", a},
        {[&] { Tap(atB); }, "A off; B on; ", b},
        {[&] { b->SetIsOn(false); }, "B off; ", nullptr},
        {[&] { a->SetIsOn(true); }, "A on; ", a},
    };
    for (const Case& one : cases) {
        s_changes.clear();
        one.act();
        EXPECT_EQ(s_changes, one.changes);
        EXPECT_EQ(group->ActiveToggle(), one.active);
        for (Toggle* toggle : {a, b})
            EXPECT_EQ(toggle->transform()->Child(0)->gameObject()->IsActive(), toggle == one.active);
    }
}
