/*
 * Plays the lessons scene with a real hero and checks what is left after three ways out of it: the
 * boss's death, quitting by the pause menu and going back to the hub. Each test loads the scene,
 * waits for its floor and lets 120 frames pass before it touches anything. The hero, flags and
 * saved run are all reached through global managers.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/GameWindows.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Preferences.h"
#include "engine/scene/Scene.h"
#include "guikit/qvButton.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

// The last lesson is a fight with a boss, who pays once.
TEST(LessonTest, EndsWithABoss) {
    Scenes::Load("lessons");
    WaitForFloor();
    RunFrames(120);
    GameManager* game = GameManager::Instance();
    GameStatsManager* stats = GameStatsManager::Instance();
    PlayerController* hero = game->PrimaryPlayer();
    // Frames go by between his arrival and the boss's death, and a hero who could be hurt might
    // fall in them.
    hero->healthHaver()->SetIsVulnerable(false, "test");
    // If no room has this name he stays where he is, and the ASSERT below ends the test before an
    // enemy is looked for.
    for (RoomHandler* room : game->Dungeon()->data->rooms)
        if (room->GetRoomName() == "Knight") hero->WarpToPoint(room->GetCenterCell().ToCenterVector2());
    RunFrames(30);
    ASSERT_EQ(hero->CurrentRoom()->GetRoomName(), "Knight");
    AIActor* knight = hero->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).at(0);
    EXPECT_TRUE(knight->healthHaver()->HasHealthBar());
    Preferences::SetInt("Wir_Tut_1", 0);  // scenes as this one explain nothing
    knight->healthHaver()->ApplyDamage(10000, Vector2::Zero(), "test");
    // The reward and the window come some time after the blow, so the flags are read only after
    // these frames.
    RunFrames(400);
    EXPECT_TRUE(stats->GetFlag(TombrelFlags::TUTORIAL_COMPLETED));
    EXPECT_TRUE(stats->GetFlag(TombrelFlags::TUTORIAL_RECEIVED_META_CURRENCY));
    EXPECT_TRUE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::Tutorial));
}

TEST(LessonTest, LeavesTheRunAloneThatWasPutOnIce) {
    Scenes::Load("lessons");
    WaitForFloor();
    RunFrames(120);
    GameManager* game = GameManager::Instance();
    GameManager::DoMidgameSave(GlobalDungeonDataValidTilesets::MINEVREL);
    // Without a saved run to begin with, the same check at the end would say nothing about leaving
    // the lessons.
    ASSERT_TRUE(GameManager::HasValidMidGameSave());
    game->Pause();
    RunFrames(60);
    MenuPages::PauseMenu()->ExitToMainMenuButton->DoClick();
    RunFrames(30);
    // The exit button only asks; it is this answer that leaves.
    GameUIRoot::Instance()->SelectAreYouSureOption(true);
    RunFrames(60);
    EXPECT_TRUE(GameManager::Instance()->IsFoyer());
    EXPECT_TRUE(GameManager::HasValidMidGameSave());
}

TEST(LessonTest, LeadsBackInTheSameClothes) {
    Scenes::Load("lessons");
    WaitForFloor();
    RunFrames(120);
    GameManager* game = GameManager::Instance();
    GameManager::LastUsedPlayerPrefab = OrvikResources::Load("PlayerRogue");
    game->PrimaryPlayer()->SwapToAlternateCostume(1);
    // Makes sure that the change took place. Otherwise a hero who had kept costume 0 would fail
    // further down and look like a fault of the way back.
    ASSERT_EQ(game->PrimaryPlayer()->CostumeId, 1);
    game->PrimaryPlayer()->UsingAlternateStartingGuns = true;
    game->ReturnToFoyer();
    WaitForFloor();
    RunFrames(60);
    ASSERT_TRUE(game->IsFoyer());
    // The hero is asked for again after the change of scene and not kept from before, since the
    // one in the hub may be another object.
    ASSERT_TRUE(game->PrimaryPlayer());
    EXPECT_EQ(game->PrimaryPlayer()->CostumeId, 1);
    EXPECT_TRUE(game->PrimaryPlayer()->UsingAlternateStartingGuns);
    EXPECT_FALSE(GameWindows::IsOpen(UIWindowId::Battle));  // whose buttons are a run's
}
