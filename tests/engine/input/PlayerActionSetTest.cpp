/*
 * Drives a set of player actions with keys, mouse buttons, pads and fingers, and checks how their
 * bindings are stored, edited and learned from the player. The actions read their bindings when a
 * frame runs, so a test feeds input, runs frames and then asks the action. Many expected lists
 * depend on the default bindings of TestActions and on their order. The fixture makes fresh
 * actions and a pad for each test; the pad counts for nothing until it is attached.
 */
#include "engine/input/PlayerActionSet.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/Program.h"

namespace {
// Members are built in the order in which they are declared. Move takes the four directions in its
// constructor, so it has to stand below them. The pairs are given as negative and positive: left
// and right for X, down and up for Y.
struct TestActions : PlayerActionSet {
    PlayerAction Left{this, "Left"};
    PlayerAction Right{this, "Right"};
    PlayerAction Up{this, "Up"};
    PlayerAction Down{this, "Down"};
    PlayerTwoAxisAction Move{this, Left, Right, Down, Up};
    PlayerAction Shoot{this, "Shoot"};

    TestActions() {
        Left.AddDefaultBinding(InputControlType::LeftStickLeft);
        Right.AddDefaultBinding(InputControlType::LeftStickRight);
        Right.AddDefaultBinding(KeyCode::D);
        Up.AddDefaultBinding(KeyCode::W);
        // Shoot gets one binding of each kind, which lets a single action test them all. The tests
        // on places in the list rely on this order: Action1, mouse, keys, Button3.
        Shoot.AddDefaultBinding(InputControlType::Action1);
        Shoot.AddDefaultBinding(MouseControl::LeftButton);
        // Both keys together are one binding.
        Shoot.AddDefaultBinding(std::vector{KeyCode::LeftControl, KeyCode::F});
        Shoot.AddDefaultBinding(BindingSource::OfUnknownDevice(InputControlType::Button3));
    }
};

// Every name is followed by a comma and a space, also the last, so the expected texts end with
// them.
std::string NamesOf(const PlayerAction& action) {
    std::string text;
    for (const BindingSource& binding : action.Bindings()) text += binding.Name() + ", ";
    return text;
}
}  // namespace

CLASS(TestActions, PlayerActionSet);

class PlayerActionSetTest : public testing::Test {
protected:
    Ref<TestActions> actions = New<TestActions>();
    Ref<InputDevice> pad = New<InputDevice>("Pad");
};

TEST_F(PlayerActionSetTest, EveryKindOfBindingDrivesItsAction) {
    Ref<InputDevice> unknown = New<InputDevice>("Old pad", InputDeviceKind::UnknownPad);
    InputManager::Attach(pad);
    InputManager::Attach(unknown);
    // Each entry has the kind of binding and a function that presses or releases its input, so
    // that one loop can treat all kinds alike.
    struct {
        BindingSourceType type;
        std::function<void(bool)> press;
    } cases[] = {
        {BindingSourceType::DeviceBindingSource, [&](bool isOn) { pad->SetControl(InputControlType::Action1, isOn); }},
        {BindingSourceType::MouseBindingSource, [&](bool isOn) { InputFeed::MouseButton(0, isOn); }},
        {BindingSourceType::KeyBindingSource,
         [&](bool isOn) {
             InputFeed::Key(KeyCode::LeftControl, isOn);
             InputFeed::Key(KeyCode::F, isOn);
         }},
        {BindingSourceType::UnknownDeviceBindingSource,
         [&](bool isOn) { unknown->SetControl(InputControlType::Button3, isOn); }},
    };
    for (auto& [type, press] : cases) {
        SCOPED_TRACE(ToText(type));
        press(true);
        RunFrames();
        EXPECT_TRUE(actions->Shoot.WasPressed());
        EXPECT_EQ(actions->LastInputType(), type);
        RunFrames(2);
        EXPECT_TRUE(actions->Shoot.IsPressed() && !actions->Shoot.WasPressed());
        // The time starts at 0 in the frame of the press and has grown by the two frames after it.
        EXPECT_NEAR(actions->Shoot.PressedDuration(), 2 / 60.0, 0.001);
        press(false);
        RunFrames();
        EXPECT_TRUE(actions->Shoot.WasReleased());

        // Down and up arrive between the same two frames. The press must show for one frame and be
        // over in the next.
        press(true);
        press(false);
        RunFrames();
        EXPECT_TRUE(actions->Shoot.WasPressed()) << "too short a press was lost";
        RunFrames();
        EXPECT_FALSE(actions->Shoot.IsPressed());

        // This stays in force for the rest of the test. The following rounds use other kinds and
        // aren't touched by it.
        actions->Shoot.IgnoreBindingsOfType(type);
        press(true);
        RunFrames();
        EXPECT_FALSE(actions->Shoot.IsPressed());
        press(false);
        RunFrames();
    }
    // The key goes down while the set is disabled and stays down. Once the set is enabled again,
    // this counts as a new press.
    InputFeed::Key(KeyCode::W, true);
    actions->SetForceDisabled(true);
    RunFrames();
    EXPECT_FALSE(actions->Up.IsPressed());
    actions->SetForceDisabled(false);
    RunFrames();
    EXPECT_TRUE(actions->Up.WasPressed());
}

TEST_F(PlayerActionSetTest, AFingerThatMovesThePointerIsNoMouse) {
    Input::SetMouseFromTouches(true);
    InputFeed::TouchDown(0, {9, 9});
    RunFrames(2);
    EXPECT_TRUE(actions->Shoot.IsPressed());
    // The finger presses Shoot by way of the left mouse button, yet the last input isn't called a
    // mouse, since the player has none in hand.
    EXPECT_EQ(actions->LastInputType(), BindingSourceType::DeviceBindingSource);
}

TEST_F(PlayerActionSetTest, SticksHaveDeadZonesUnlessReadRaw) {
    InputManager::Attach(pad);
    actions->SetDevice(pad);
    // Move counts as pressed only above 0.9, so of the three cases below just the full push does
    // it.
    actions->Move.SetStateThreshold(0.9f);
    struct {
        float pushed, value;
    } cases[] = {{0.15f, 0}, {0.55f, 0.5f}, {0.95f, 1}};
    for (auto [pushed, value] : cases) {
        SCOPED_TRACE(pushed);
        pad->SetStick(InputStick::Left, {pushed, 0});
        RunFrames();
        EXPECT_NEAR(actions->Move.X(), value, 0.001);
        EXPECT_EQ(actions->Move.IsPressed(), value > 0.9f);
        // Raw input is set for one direction alone, and X then gives the push as it came from the
        // stick.
        actions->Right.SetRawInput(true);
        RunFrames();
        EXPECT_NEAR(actions->Move.X(), pushed, 0.001);
        // Back to dead zones, or the next case would begin with a raw value.
        actions->Right.SetRawInput(false);
    }
    for (const bool isPulled : {false, true}) {
        pad->SetControl(InputControlType::RightTrigger, isPulled ? 0.5f : 0.15f);
        RunFrames();
        EXPECT_EQ(pad->Control(InputControlType::RightTrigger).IsPressed(), isPulled);
    }
    InputFeed::Key(KeyCode::W, true);
    RunFrames();
    // The stick is still pushed fully to the right from the last case. With W, both axes would be
    // 1 and the length 1.41; it is cut to 1, which leaves about 0.71 for each.
    EXPECT_NEAR(actions->Move.Value().Magnitude(), 1, 0.001);
    EXPECT_NEAR(actions->Move.X(), actions->Move.Y(), 0.001);
}

TEST_F(PlayerActionSetTest, HeldDirectionsRepeat) {
    InputFeed::Key(KeyCode::W, true);
    auto countPresses = [&](int frames) {
        int count = 0;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            count += actions->Up.WasPressedAsDpadRepeating();
        }
        return count;
    };
    // The press itself counts at once, and then nothing comes for almost half a second.
    EXPECT_EQ(countPresses(29), 1);
    // Four repeats in 22 frames mean one about every six frames, a tenth of a second.
    EXPECT_EQ(countPresses(22), 4);
    actions->Up.ClearRepeat();
    // After ClearRepeat the key is still held but has to wait anew, and it doesn't count as a
    // first press again.
    EXPECT_EQ(countPresses(28), 0);
}

TEST_F(PlayerActionSetTest, BindingsOutliveTheProgramAsText) {
    std::string defaults = actions->Save();
    actions->Shoot.ClearBindings();
    actions->Up.SetBindings({KeyCode::Space});
    std::string changed = actions->Save();
    // The changed text was saved before this, so loading it below has something to restore.
    actions->ResetBindings();
    EXPECT_EQ(actions->Save(), defaults);
    EXPECT_TRUE(actions->Load(changed));
    EXPECT_EQ(actions->Save(), changed);
    for (const char* unreadable : {"", "[]", "{\"Up\": [", "nonsense"}) {
        EXPECT_FALSE(actions->Load(unreadable)) << unreadable;
        // A text that can't be read changes nothing, not even in part.
        EXPECT_EQ(actions->Save(), changed);
    }
    // The text as a whole is readable, so Load succeeds and passes over what it doesn't know: a
    // key without meaning, a number and an action that isn't there. Shoot isn't named and stays
    // without bindings.
    EXPECT_TRUE(actions->Load(R"({"Up": ["key Nowhere", "key W", 7], "Fly": ["key F"]})"));
    EXPECT_EQ(NamesOf(actions->Up), "W, ");
    EXPECT_EQ(NamesOf(actions->Shoot), "");
}

TEST_F(PlayerActionSetTest, BindingsHavePlacesWithinTheirFamily) {
    using enum BindingSourceType;
    PlayerAction& shoot = actions->Shoot;
    // The number is a place within the family and not in the whole list. Keys and mouse form one
    // family, in which the mouse is 0 and the two keys are 1, so Q replaces these. The edited
    // family then moves to the end of the list.
    shoot.SetBindingOfTypeByNumber(KeyCode::Q, KeyBindingSource, 1);
    EXPECT_EQ(NamesOf(shoot), "Action1, Button3, Mouse Left Button, Q, ");
    // The pads' family has two bindings, so place 5 is past its end and the new one is appended.
    shoot.SetBindingOfTypeByNumber(InputControlType::Action2, DeviceBindingSource, 5);
    EXPECT_EQ(NamesOf(shoot), "Mouse Left Button, Q, Action1, Button3, Action2, ");
    shoot.ClearSpecificBindingByType(1, {KeyBindingSource, MouseBindingSource});
    // Counted among the named kinds alone: Button3 belongs to an unknown device and is skipped, so
    // 1 is Action2.
    shoot.ClearSpecificBindingByType(1, {DeviceBindingSource});
    // A place that doesn't exist removes nothing.
    shoot.ClearSpecificBindingByType(7, {DeviceBindingSource});
    EXPECT_EQ(NamesOf(shoot), "Mouse Left Button, Action1, Button3, ");
}

TEST_F(PlayerActionSetTest, ListensForANewBinding) {
    InputManager::Attach(pad);
    PlayerAction& shoot = actions->Shoot;
    shoot.ListenOptions = {.IncludeControllers = false, .IncludeMouseButtons = true};
    // Returning false refuses the binding, and the action goes on listening.
    shoot.ListenOptions.OnBindingFound = [](PlayerAction*, const BindingSource& binding) {
        return binding != KeyCode::Escape;
    };
    InputFeed::Key(KeyCode::Return, true);
    RunFrames();
    shoot.ListenForBinding();  // by the key that is still held
    InputFeed::Key(KeyCode::Escape, true);
    // Pads are left out by the options, so this button doesn't end the listening either.
    pad->SetControl(InputControlType::Action4, 1);
    RunFrames();
    EXPECT_TRUE(shoot.IsListeningForBinding());
    // A modifier alone isn't taken yet, as it may be the beginning of a combination. K completes
    // it.
    InputFeed::Key(KeyCode::LeftShift, true);
    RunFrames();
    EXPECT_TRUE(shoot.IsListeningForBinding());
    InputFeed::Key(KeyCode::K, true);
    RunFrames();
    EXPECT_FALSE(shoot.IsListeningForBinding());
    EXPECT_EQ(shoot.Bindings().back(), std::vector({KeyCode::LeftShift, KeyCode::K}));
}

TEST_F(PlayerActionSetTest, AModifierIsChosenOnceItIsLetGo) {
    PlayerAction& shoot = actions->Shoot;
    shoot.ListenOptions = {.IncludeModifiersAsFirstClassKeys = true};
    // Feeds one change of a key, runs a frame and tells whether the listening is over.
    auto isChosenBy = [&](KeyCode key, bool isDown) {
        InputFeed::Key(key, isDown);
        RunFrames();
        return !shoot.IsListeningForBinding();
    };
    // The listening begins while this key is down, so letting it go is no choice.
    InputFeed::Key(KeyCode::RightShift, true);
    RunFrames();
    shoot.ListenForBinding();
    EXPECT_FALSE(isChosenBy(KeyCode::RightShift, false)) << "held since before";

    // Switching windows sends a press and a release of Alt as well. Neither the one that leaves
    // nor the one that comes back may be taken for a choice.
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, true));
    Program::SetFocused(false);
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, false)) << "leads to another window";
    Program::SetFocused(true);
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, true));
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, false)) << "leads back";

    shoot.ListenOptions.OnBindingFound = [](PlayerAction*, const BindingSource& found) { return found != KeyCode::K; };
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, true));
    EXPECT_FALSE(isChosenBy(KeyCode::K, true)) << "refused";
    // Alt was held together with the refused K and is used up by it. It has to be pressed afresh
    // to be chosen.
    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, false)) << "went with that key";

    EXPECT_FALSE(isChosenBy(KeyCode::LeftAlt, true));
    EXPECT_TRUE(isChosenBy(KeyCode::LeftAlt, false));
    EXPECT_EQ(shoot.Bindings().back(), KeyCode::LeftAlt);
}

TEST_F(PlayerActionSetTest, FollowsTheActiveDevice) {
    Ref<InputDevice> second = New<InputDevice>("Second pad");
    InputManager::Attach(pad);
    InputManager::Attach(second);
    // Attaching a device doesn't make it active; it has to be used first.
    EXPECT_EQ(InputManager::ActiveDevice(), nullptr);
    second->SetControl(InputControlType::Action1, 1);
    RunFrames();
    EXPECT_EQ(InputManager::ActiveDevice(), second);
    EXPECT_TRUE(actions->Shoot.IsPressed());
    // A set with a device of its own no longer follows the active one, and nothing is pressed on
    // this pad.
    actions->SetDevice(pad);
    RunFrames();
    EXPECT_FALSE(actions->Shoot.IsPressed());
    // With no device given, the set follows the active one again.
    actions->SetDevice(nullptr);
    pad->SetControl(InputControlType::Action2, 1);
    RunFrames(2);
    EXPECT_EQ(InputManager::ActiveDevice(), pad) << "the other is held, as a throttle rests anywhere";
    InputManager::Detach(second);
    RunFrames();
    // The detached pad took its held button along. The one that remains holds Action2, to which
    // Shoot isn't bound.
    EXPECT_FALSE(actions->Shoot.IsPressed());
    EXPECT_EQ(Input::PadNames(), std::vector<std::string>{"Pad"});
}
