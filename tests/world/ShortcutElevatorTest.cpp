/*
 * Drives a shortcut elevator in a test level by moving the hero about and running frames. The
 * chosen destination lives in the game options, where the elevator writes and the test reads it.
 * Plates to its right and left change that choice, and standing inside starts the ride if the
 * destination may be taken. Between two steps the test gives the doors 180 frames. The second test
 * has no destination to choose: it watches the blocker and then who still has control.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/shown/PlayerSignals.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/SecondPlayer.h"
#include "run/TombrelFlags.h"
#include "world/elevators/ShortcutElevatorController.h"
#include "world/traps/PressurePlate.h"

// From plate to plate, and away.
TEST(ShortcutElevatorTest, GoesToTheFloorsThatAreUnlocked) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager* game = GameManager::Instance();
    PlayerController* hero = game->PrimaryPlayer();
    for (TombrelFlags flag : {TombrelFlags::SHERPA_UNLOCK1_COMPLETE, TombrelFlags::SHERPA_UNLOCK3_COMPLETE,
                              TombrelFlags::SHERPA_HAS_UNLOCKED_BOSSRUSH})
        GameStatsManager::Instance()->SetFlag(flag, true);
    // Set before the elevator is made, so that it starts from a remembered destination and the
    // first check can expect "tt5" without a step on a plate.
    GameManager::Options()->lastUsedShortcutTarget = "tt5";
    auto* elevator = GameObject::Instantiate(OrvikResources::Load("Elevators/Shortcut"), Vector3(24, 11))
                         ->GetComponent<ShortcutElevatorController>();
    auto target = [] { return GameManager::Options()->lastUsedShortcutTarget; };
    auto waitUntilOpen = [&] { RunFrames(180); };
    // One whole visit to a plate: on it for two frames, off again to a spot below the elevator,
    // then the wait. Each warp is followed by one pixel of motion, so that the body has a move to
    // make in its new place.
    auto press = [&](const PressurePlate* plate) {
        hero->WarpToPoint(Vector2(plate->transform()->Position()) + Vector2(0.5f, 0.5f));
        hero->specRigidbody()->ImpartedPixelsToMove = {1, 0};
        RunFrames(2);
        hero->WarpToPoint({27, 4});
        hero->specRigidbody()->ImpartedPixelsToMove = {1, 0};
        waitUntilOpen();
    };
    waitUntilOpen();
    EXPECT_EQ(target(), "tt5") << "the last one";
    press(elevator->RotateRightPlate);
    EXPECT_EQ(target(), "tt_catacombs") << "the mines are still locked";
    // Whoever stands still on a plate and then goes on has stepped on it once.
    hero->WarpToPoint(Vector2(elevator->RotateRightPlate->transform()->Position()) + Vector2(0.5f, 0.5f));
    hero->specRigidbody()->ImpartedPixelsToMove = {1, 0};
    waitUntilOpen();
    // Moves him while he is still on the plate. A second step counted here would carry the choice
    // past "tt_castle", and the check below would fail.
    hero->specRigidbody()->ImpartedPixelsToMove = {1, 0};
    RunFrames(2);
    hero->WarpToPoint({27, 4});
    waitUntilOpen();
    EXPECT_EQ(target(), "tt_castle");

    // Two and a half units right of the elevator's position and a little below it.
    const Vector2 kInside(26.5f, 10.2f);
    hero->WarpToPoint(kInside);
    RunFrames(30);
    EXPECT_TRUE(hero->AcceptingAnyInput()) << "the boss rush costs something";
    hero->WarpToPoint({27, 4});
    press(elevator->RotateLeftPlate);
    hero->WarpToPoint(kInside);
    // Control goes within five frames, while the level is asked for later, hence the further 80
    // before the loading is checked.
    RunFrames(5);
    EXPECT_FALSE(hero->AcceptingAnyInput());
    RunFrames(80);
    EXPECT_TRUE(game->IsLoadingLevel());
    EXPECT_EQ(game->LastShortcutFloorLoaded, 3);
    EXPECT_EQ(game->CurrentGameMode(), GameManager::GameMode::SHORTCUT);
}

// In the hall for two nobody knows yet whether they play online.
TEST(ShortcutElevatorTest, OpensForTwoOnOneDeviceAndWaitsForBoth) {
    GameStatsManager::Load(2);
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager* game = GameManager::Instance();
    auto* elevator = GameObject::Instantiate(OrvikResources::Load("Elevators/Shortcut"), Vector3(24, 11))
                         ->GetComponent<ShortcutElevatorController>();
    RunFrames(180);
    // The frames that suffice for the doors in the first test have passed here too, and still the
    // blocker stands, because the game type isn't settled.
    EXPECT_TRUE(elevator->PlayerBlocker->IsEnabled());
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    PlayerController* second = SecondPlayer::Become("PlayerCoopCultist", {27, 4});
    // Comes last: whoever hears the signal finds the game type set and the second hero in the
    // world.
    PlayerSignals::OnSecondJoined();
    RunFrames(180);
    ASSERT_FALSE(elevator->PlayerBlocker->IsEnabled());

    const Vector2 kInside(26.5f, 10.2f);
    game->PrimaryPlayer()->WarpToPoint(kInside);
    RunFrames(30);
    EXPECT_TRUE(game->PrimaryPlayer()->AcceptingAnyInput()) << "the other one is still outside";
    second->WarpToPoint(kInside);
    RunFrames(30);
    EXPECT_FALSE(second->AcceptingAnyInput());
}
