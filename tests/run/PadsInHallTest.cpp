/*
 * Feeds pads, keys and mouse clicks into the foyer and checks whether a pad's stick moves the
 * first player, in a story for two and in one for a single player. A test attaches its pads and
 * calls ChooseHero, which loads the hub, sets the mode and runs the test's own way of picking a
 * hero. What was used for that pick decides what Moves answers afterwards. Tests in which both
 * have already played go on through ChooseAnew, which lets the second one join and returns to the
 * choice of heroes. Input takes effect while frames run, so the helpers hold and release it over
 * several of them.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "core/shown/Notices.h"
#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/scene/Scene.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"
#include "run/PlayerPrefs.h"
#include "run/SecondPlayer.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

// Whose pads are heard in the hall until a second player joins.
namespace {
class PadsInHallTest : public testing::Test {
protected:
    // Asks before it runs a frame, so a state that is there already costs nothing, and gives up
    // after 1500 rounds, so one that never comes fails instead of hanging. The assertion ends this
    // helper, not the test that called it.
    static void RunUntil(const std::function<bool()>& isReady) {
        for (int i = 0; i < 1500 && !isReady(); ++i) RunFrames();
        ASSERT_TRUE(isReady());
    }
    // A second call with the same name makes a new device, which the end of the first test relies
    // on.
    static InputDevice* Attach(const char* name) {
        const Ref<InputDevice> pad = New<InputDevice>(name);
        InputManager::Attach(pad);
        return pad;
    }
    // Press and release get two frames each, so the next press starts from a released button.
    static void Press(InputDevice* pad, InputControlType button = InputControlType::Action1) {
        pad->SetControl(button, 1);
        RunFrames(2);
        pad->SetControl(button, 0);
        RunFrames(2);
    }
    static void PressKey(KeyCode key) {
        InputFeed::Key(key, true);
        RunFrames(2);
        InputFeed::Key(key, false);
        RunFrames(2);
    }

    // The mode is set when the foyer already waits for a choice, but before choose runs, so the
    // hero is picked under it. The hall counts as ready once the first player exists.
    static void ChooseHero(NetGameModeEnum mode, const std::function<void()>& choose) {
        KeysLesson::NoteRead();
        Scenes::Load("hub");
        RunUntil([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; });
        GameEntry::DataCenter()->SetNetGameMode(mode);
        RunFrames(30);
        choose();
        RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
        RunFrames(60);
    }

    // The sprite's centre is taken through the main camera, so the click lands on the hero
    // wherever the camera stands.
    static void ClickOnHero() {
        const auto* hero = Foyer::Instance()->CurrentSelectedCharacterFlag->sprite();
        InputFeed::MoveMouse(
            GameManager::Instance()->MainCameraController()->Camera()->WorldToScreen(Vector3(hero->WorldCenter())));
        for (int click = 0; click < 2; ++click) {
            InputFeed::MouseButton(0, true);
            RunFrames(2);
            InputFeed::MouseButton(0, false);
            RunFrames(10);
        }
    }

    // Both have played, and the first one chooses another hero.
    static void ChooseAnew(InputDevice* own, const std::function<void()>& play = [] {}) {
        GameManager* game = GameManager::Instance();
        game->StartRoutine(game, SecondPlayer::Join("PlayerCoopCultist", {30, 23}, own));
        RunFrames(100);
        // A test may change the pads here, while both still play.
        play();
        game->DelayedLoadCharacterSelect(0.1f, true, false);
        // The load is put off by 0.1, so frames pass first; the wait below could otherwise be met
        // too early.
        RunFrames(60);
        RunUntil([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; });
        RunFrames(70);
    }

    // Whichever pad is pushed, the answer is about player 0. The stick is centred again before
    // returning, so that one call can't answer for the next. A push may have effects of its own,
    // such as a notice or taking up the pad.
    static bool Moves(InputDevice* pad) {
        pad->SetStick(InputStick::Left, {1, 0});
        RunFrames(2);
        const bool moves = OrvikInput::GetInstanceForPlayer(0)->ActiveActions()->Move.Value() != Vector2();
        pad->SetStick(InputStick::Left, {});
        RunFrames(2);
        return moves;
    }
};
}  // namespace

TEST_F(PadsInHallTest, OnlyTheFirstOnesPadMovesHimUntilSomebodyJoins) {
    const Ref<InputDevice> own = Attach("One"), other = Attach("Two");
    ChooseHero(NetGameModeEnum::DoubleStory, [&] {
        // The other pad only shifts the choice and his own confirms it: the confirming pad becomes
        // his.
        Press(other, InputControlType::DPadRight);  // both have used theirs
        Press(own);
    });
    const auto isTold = [] { return Notices::Instance()->IsDoingNotification(); };
    EXPECT_TRUE(Moves(own));
    EXPECT_FALSE(isTold());
    EXPECT_FALSE(Moves(other));
    EXPECT_TRUE(isTold()) << "he reads how to join";
    // The old notice has to go first, or the key press below would prove nothing.
    RunUntil([&] { return !isTold(); });
    PressKey(KeyCode::D);
    EXPECT_TRUE(isTold()) << "it may be the second player";
    Press(other, InputControlType::RightCommand);
    EXPECT_FALSE(GameManager::Instance()->IsPaused());
    EXPECT_FALSE(Moves(Attach("Three")));

    // His own pad is handed to Join and stays with player 0, while player 1 gets the other one,
    // although a third is attached as well.
    GameManager::Instance()->StartRoutine(GameManager::Instance(),
                                          SecondPlayer::Join("PlayerCoopCultist", {30, 23}, own));
    RunFrames(10);
    Press(other);
    EXPECT_TRUE(Moves(own));
    EXPECT_FALSE(Moves(other));
    EXPECT_EQ(OrvikInput::GetInstanceForPlayer(1)->ActiveActions()->Device(), other);
    SecondPlayer::Leave();
    RunFrames(5);
    EXPECT_FALSE(Moves(other));
    EXPECT_TRUE(Moves(own));

    InputManager::Detach(own);  // its battery is empty
    RunFrames(5);
    // Losing the pad may have paused the game, so it goes on before the sticks are tried.
    if (GameManager::Instance()->IsPaused()) GameManager::Instance()->Unpause();
    EXPECT_TRUE(Moves(other));
    EXPECT_TRUE(Moves(Attach("One"))) << "it is back, and the system takes it for another one";
}

TEST_F(PadsInHallTest, WhoComesFromHisLessonStillHasHisPad) {
    const Ref<InputDevice> own = Attach("One"), other = Attach("Two");
    ChooseHero(NetGameModeEnum::DoubleStory, [&] { Press(own); });
    // Without the main menu the way back leads into the hall with a hero in it, so the wait below
    // asks for the player and not for a choice.
    Foyer::SetDoMainMenu(false);
    GameManager::Instance()->DelayedReturnToFoyer(0.1f);
    RunFrames(60);
    RunUntil([] { return Foyer::FoyerExist() && GameManager::Instance()->PrimaryPlayer(); });
    RunFrames(60);
    EXPECT_FALSE(Moves(other));
    EXPECT_TRUE(Moves(own));
}

TEST_F(PadsInHallTest, WhoLeavesForTheTitleHasAllPadsThere) {
    const Ref<InputDevice> own = Attach("One"), other = Attach("Two");
    ChooseHero(NetGameModeEnum::DoubleStory, [&] { Press(own); });
    ChooseAnew(own);
    // Checked before leaving, so that the change further down must come from the leaving.
    EXPECT_FALSE(Moves(other));
    GameManager::LeaveToModeSelect(false, true, false);
    RunFrames(60);
    RunUntil([] { return Foyer::FoyerExist() && Foyer::DoMainMenu(); });
    RunFrames(60);
    EXPECT_TRUE(Moves(other));
    PlayerPrefs::SetInt("ProtoReaded", 1);
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    GameManager::Instance()->EnterMainScene(true);
    RunUntil([] { return Foyer::Instance()->IsWaitingSelect; });
    EXPECT_TRUE(Moves(other)) << "he plays alone now, with any of them";
}

TEST_F(PadsInHallTest, TheFirstOneChoosesAloneWhenBothComeBack) {
    const Ref<InputDevice> own = Attach("One"), other = Attach("Two");
    ChooseHero(NetGameModeEnum::DoubleStory, [&] { Press(own); });
    ChooseAnew(own);
    const auto chosen = [] { return Foyer::Instance()->CurrentSelectedCharacterFlag.Get(); };
    const auto* before = chosen();
    Press(other, InputControlType::DPadRight);
    EXPECT_EQ(chosen(), before);
    Press(own, InputControlType::DPadRight);
    EXPECT_NE(chosen(), before);
    RunFrames(70);
    Press(own);
    // One press brings both back: the second player appears without a press on his own pad.
    RunUntil([] { return GameManager::Instance()->SecondaryPlayer() != nullptr; });
    RunFrames(100);
    EXPECT_TRUE(Moves(own));
    EXPECT_FALSE(Moves(other));
    EXPECT_EQ(OrvikInput::GetInstanceForPlayer(1)->ActiveActions()->Device(), other);
}

TEST_F(PadsInHallTest, TheOtherPadChoosesForWhoeversIsEmpty) {
    const Ref<InputDevice> own = Attach("One"), other = Attach("Two");
    ChooseHero(NetGameModeEnum::DoubleStory, [&] { Press(own); });
    // The pad is lost before the heroes are chosen anew, so the one that remains has to serve
    // player 0.
    ChooseAnew(own, [&] {
        InputManager::Detach(own);
        RunFrames(5);
    });
    EXPECT_TRUE(Moves(other));
}

TEST_F(PadsInHallTest, WhoPlaysWithKeysLeavesThePadToTheOther) {
    const Ref<InputDevice> pad = Attach("One");
    ChooseHero(NetGameModeEnum::DoubleStory, [] { PressKey(KeyCode::Return); });
    PressKey(KeyCode::D);  // his first step
    // Return confirmed the hero, so neither the pad that was there at the time nor a later one is
    // his.
    EXPECT_FALSE(Moves(pad));
    EXPECT_FALSE(Moves(Attach("Two")));
}

TEST_F(PadsInHallTest, WhoHasClickedOnHisHeroTakesUpOneOfTwoPads) {
    const Ref<InputDevice> pads[] = {Attach("One"), Attach("Two")};
    ChooseHero(NetGameModeEnum::DoubleStory, ClickOnHero);
    // A click names no pad, so the first one pushed becomes his; the order of these two checks
    // matters.
    EXPECT_TRUE(Moves(pads[1]));
    EXPECT_FALSE(Moves(pads[0])) << "that one is for the second player";
}

TEST_F(PadsInHallTest, WhoHasClickedOnHisHeroTakesUpTheOnlyPad) {
    ChooseHero(NetGameModeEnum::DoubleStory, ClickOnHero);
    const Ref<InputDevice> pad = Attach("One");
    EXPECT_TRUE(Moves(pad));
    // A key pressed later doesn't cost him the pad, unlike a hero confirmed by key.
    PressKey(KeyCode::D);
    EXPECT_TRUE(Moves(pad));
}

TEST_F(PadsInHallTest, WhoPlaysAloneHasAllPads) {
    const Ref<InputDevice> pads[] = {Attach("One"), Attach("Two")};
    // The choice is made with pads[0], yet pads[1] must move him too.
    ChooseHero(NetGameModeEnum::SingleStory, [&] { Press(pads[0]); });
    for (InputDevice* pad : pads) EXPECT_TRUE(Moves(pad));
}
