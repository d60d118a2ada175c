/*
 * Drives the game's input with fed keys, mouse buttons and pads and checks which presses the game
 * gets to see. A tap is kept until somebody consumes it or it grows too old, and a hold counts
 * only once its press was consumed. The rest concerns who gets the input: a line being written,
 * the system, a partner, or the device used last. Fed input is seen when a frame runs, which is
 * why frames stand between the steps.
 */
#include "input/OrvikInput.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/ScreenKeyboard.h"
#include "input/AimDevice.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

namespace {
constexpr auto kRoll = TombrelActionsTombrelActionType::Brindlecrest;
constexpr auto kShoot = TombrelActionsTombrelActionType::Shoot;

class OrvikInputTest : public testing::Test {
protected:
    OrvikInputTest() {
        GameManager::EnsureExistence();
        input = OrvikInput::GetInstanceForPlayer(0);
        RunFrames(2);
        // The X key fires too, so that tests can hold and release the shot without the mouse.
        input->ActiveActions()->ShootAction.AddBinding(KeyCode::X);
    }

    static void Press(KeyCode key) {
        InputFeed::Key(key, true);
        RunFrames();
        InputFeed::Key(key, false);
        RunFrames();
    }
    static void PressRoll() {
        InputFeed::MouseButton(1, true);
        RunFrames();
        InputFeed::MouseButton(1, false);
        RunFrames();
    }

    OrvikInput* input;
};

TEST_F(OrvikInputTest, KeepsPressesForAWhile) {
    PressRoll();
    PressRoll();
    // Takes the older press only; the two were queued one by one, not merged.
    input->ConsumeButtonDown(kRoll);
    EXPECT_TRUE(input->GetButtonDown(kRoll));  // the second one
    RunFrames(14);                             // of 18
    EXPECT_TRUE(input->GetButtonDown(kRoll));
    // The second press is now 1 + 14 + 4 = 19 frames old and past the 18.
    RunFrames(4);
    EXPECT_FALSE(input->GetButtonDown(kRoll));
    // Nothing is left to consume, which is reported as an error; the test announces it before the
    // call.
    ExpectError("No action for Brindlecrest was found");
    input->ConsumeButtonDown(kRoll);
}

TEST_F(OrvikInputTest, FollowsAHoldFromItsPressToItsRelease) {
    InputFeed::Key(KeyCode::X, true);
    RunFrames(40);
    // 40 frames exceed the 18 of a tap, but a press whose key is still down doesn't expire.
    EXPECT_TRUE(input->GetButtonDown(kShoot));
    EXPECT_FALSE(input->GetButton(kShoot));
    input->ConsumeButtonDown(kShoot);
    EXPECT_FALSE(input->GetButtonDown(kShoot));
    EXPECT_TRUE(input->GetButton(kShoot));
    input->ConsumeAll(kShoot);  // leaves those that somebody acts on
    InputFeed::Key(KeyCode::X, false);
    RunFrames(40);
    EXPECT_FALSE(input->GetButton(kShoot));
    // A release whose press was consumed waits to be consumed itself, here for 40 frames.
    EXPECT_TRUE(input->GetButtonUp(kShoot));
    input->ConsumeButtonUp(kShoot);
    EXPECT_FALSE(input->GetButtonUp(kShoot));

    Press(KeyCode::X);
    EXPECT_TRUE(input->GetButtonDown(kShoot));  // nobody saw it yet
    // Nobody has consumed this tap and its key is up, so it ages away as the roll did.
    RunFrames(20);
    EXPECT_FALSE(input->GetButtonDown(kShoot));
}

TEST_F(OrvikInputTest, KeysThatWriteDoNothingElseUntilTheyAreLetGo) {
    const TombrelActions& actions = *input->ActiveActions();
    const Ref<ScreenKeyboard> line = ScreenKeyboard::Open("", {});
    InputFeed::Key(KeyCode::I, true);
    RunFrames();
    EXPECT_FALSE(actions.EquipmentMenuAction.WasPressed());
    InputFeed::Key(KeyCode::Escape, true);
    RunFrames();
    EXPECT_EQ(line->Status(), ScreenKeyboardStatus::Canceled);
    // Both keys are still down from the time of writing. The first check falls in the very frame
    // in which the line was cancelled.
    for (int frame = 0; frame < 3; ++frame, RunFrames())
        EXPECT_FALSE(actions.PauseAction.WasPressed() || actions.EquipmentMenuAction.WasPressed());
    InputFeed::Key(KeyCode::Escape, false);
    RunFrames();
    InputFeed::Key(KeyCode::Escape, true);
    RunFrames();
    EXPECT_TRUE(actions.PauseAction.WasPressed());
}

TEST_F(OrvikInputTest, WhatIsMeantForTheSystemSkipsNothing) {
    const auto isAnything = [] { return Presses::OfAll(OverlayPlace::Cover).HasAnything(); };
    // Alt alone and Alt with Return count as nothing. After the release a frame must pass, or the
    // second Return would be no new press.
    InputFeed::Key(KeyCode::LeftAlt, true);
    RunFrames();
    EXPECT_FALSE(isAnything());
    InputFeed::Key(KeyCode::Return, true);
    RunFrames();
    EXPECT_FALSE(isAnything());
    InputFeed::ReleaseAll();
    RunFrames();
    InputFeed::Key(KeyCode::Return, true);
    RunFrames();
    EXPECT_TRUE(isAnything());
}

TEST_F(OrvikInputTest, TheMouseIsNotForThePartnerWhoPlaysElsewhere) {
    const OrvikInput* partners = OrvikInput::GetInstanceForPlayer(1);  // which his copy asks for
    RunFrames(2);
    InputFeed::MoveMouse({200, 300});
    RunFrames(2);
    EXPECT_TRUE(AimDevice::IsMouse(*input));
    EXPECT_FALSE(AimDevice::IsMouse(*partners));
}

// What is written on the screen names the keys then, and the first click goes where the mouse is.
TEST_F(OrvikInputTest, WhoPressesKeysOrMovesTheMouseHasLaidThePadAside) {
    const Ref<InputDevice> pad = New<InputDevice>("pad");
    InputManager::Attach(pad);
    auto press = [&] {
        pad->SetControl(InputControlType::Action3, 1);
        RunFrames(2);
        pad->SetControl(InputControlType::Action3, 0);
        RunFrames();
        EXPECT_TRUE(AimDevice::IsPad(*input));
    };
    press();
    InputFeed::Key(KeyCode::D, true);
    RunFrames(2);
    EXPECT_FALSE(AimDevice::IsPad(*input));
    press();
    InputFeed::MoveMouse({200, 300});
    RunFrames();
    EXPECT_TRUE(AimDevice::IsMouse(*input));
    // Also shows that the pad takes over from the mouse, not just from the keys.
    press();
    InputManager::Detach(pad);
}

TEST_F(OrvikInputTest, PadThatIsLaidAsideFallsStill) {
    struct Pad : InputDevice {
        using InputDevice::InputDevice;
        // Keeps the last strength sent, so a 0 in first after it has shaken means that it was told
        // to stop, not merely left alone.
        void Vibrate(float largeMotor, float) override { strength = largeMotor; }
        float strength = 0;
    };
    const Ref<Pad> first = New<Pad>("first"), second = New<Pad>("second");
    auto use = [](Pad* pad) {
        pad->SetControl(InputControlType::Action3, 1);
        RunFrames();
        pad->SetControl(InputControlType::Action3, 0);
        RunFrames(2);
    };
    for (Pad* pad : {first.Get(), second.Get()}) InputManager::Attach(pad);
    use(first);
    input->DoVibration(5.0f, Vibration::Strength::Hard);
    RunFrames();
    EXPECT_GT(first->strength, 0);
    use(second);
    EXPECT_GT(second->strength, 0);
    EXPECT_EQ(first->strength, 0);
}

TEST_F(OrvikInputTest, BindingsSurviveInTheOptionsAndBadOnesDoNoHarm) {
    GameOptions* options = GameManager::Options();
    input->ActiveActions()->ReloadAction.SetBindings({KeyCode::L});
    options->playerOneBindingDataVTap3 = input->ActiveActions()->Save();
    OrvikInput::ReassignPlayerPort(0, 0);  // makes the actions anew
    RunFrames();
    EXPECT_TRUE(input->ActiveActions()->ReloadAction.HasBinding(KeyCode::L));

    options->playerOneBindingDataVTap3 = "\x01 nonsense";
    options->additionalBlankControl = GameOptions::ControllerBlankControl::L1;
    OrvikInput::ReassignPlayerPort(0, 0);
    RunFrames();
    // Fetched after the reassignment, because that makes new actions.
    const TombrelActions& actions = *input->ActiveActions();
    // The unreadable text yields the usual R rather than the L set before.
    EXPECT_TRUE(actions.ReloadAction.HasBinding(KeyCode::R));
    // The option moves the left bumper from the roll to the blank and is then cleared, so that it
    // is carried out once and not at each start.
    EXPECT_FALSE(actions.BrindlecrestAction.HasBinding(InputControlType::LeftBumper));
    EXPECT_TRUE(actions.BlankAction.HasBinding(InputControlType::LeftBumper));
    EXPECT_EQ(options->additionalBlankControl, GameOptions::ControllerBlankControl::NONE);
    GameManager::SetOptions(nullptr);
}
}  // namespace
