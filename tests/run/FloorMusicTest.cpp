#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

using State = DungeonFloorMusicController::DungeonMusicState;

TEST(FloorMusicTest, FollowsTheRooms) {
    Audio::LoadBank("SFX.bnk");
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    DungeonFloorMusicController* music = manager->DungeonMusicController();
    RoomHandler* room = manager->Dungeon()->data->rooms.front();
    music->ResetForNewFloor(manager->Dungeon());
    EXPECT_EQ(music->CurrentState(), State::FLOOR_INTRO);
    room->IsShop = true;
    music->NotifyEnteredNewRoom(room);
    EXPECT_EQ(music->CurrentState(), State::SHOP);
    manager->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::FORGEVREL;
    music->NotifyEnteredNewRoom(room);  // no shop music there, but the old one ends
    EXPECT_EQ(music->CurrentState(), State::CALM);

    music->SwitchToActiveMusic(State::ACTIVE_SIDE_A);
    EXPECT_EQ(music->CurrentState(), State::ACTIVE_SIDE_B);
    music->NotifyCurrentRoomEnemiesCleared();
    RunFrames(22 * 60);
    EXPECT_EQ(music->CurrentState(), State::ACTIVE_SIDE_B);
    RunFrames(60);
    EXPECT_EQ(music->CurrentState(), State::CALM);

    music->SwitchToArcadeMusic();
    music->SwitchToState(State::CALM);
    EXPECT_EQ(music->CurrentState(), State::ARCADE);
    RunFrames(8);
    music->SwitchToState(State::CALM);
    EXPECT_EQ(music->CurrentState(), State::CALM);

    music->SwitchToBossMusic("Play_MUS_Boss_Theme_01", manager->gameObject());
    music->SwitchToState(State::SECRET);
    EXPECT_EQ(music->CurrentState(), State::CALM);
    EXPECT_TRUE(music->ShouldPulseLightFX());
    music->EndBossMusic();
    EXPECT_FALSE(music->MusicOverridden());
}
