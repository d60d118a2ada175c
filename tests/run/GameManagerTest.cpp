/*
 * Puts real scene objects in place and checks what GameManager makes of them. The first test lets
 * bare managers compete for Instance; the rest share a fixture that loads a level, runs frames and
 * then takes the manager and the primary player from it. Players, pauses and room numbers are
 * checked against that level. Many effects need frames to pass: a destroyed object, a pause that
 * was waiting or a fading picture is looked at after RunFrames, while checks without it show what
 * has to hold at once.
 */
#include "run/GameManager.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/PictureShade.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/platform/Program.h"
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "run/GameLevelDefinition.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

using GameType = GameManager::GameType;

TEST(GameManagerTest, OfSeveralManagersTheOneWithMostFloorsGoesOn) {
    auto makeManager = [](const char* name, int floorCount) {
        GameObject* object = GameObject::Create(name);
        // The object stays off while its floors are filled in, so the manager wakes with its final
        // count. Switched on earlier, it would be compared with no floors at all.
        object->SetActive(false);
        auto* manager = object->AddComponent<GameManager>();
        for (int i = 0; i < floorCount; ++i) manager->dungeonFloors.push_back(New<GameLevelDefinition>());
        object->SetActive(true);
        // A Ref, because the newcomer may already have lost when SetActive returns: for "Two" the
        // result is empty, where a plain pointer would dangle.
        return Ref<GameManager>(manager);
    };
    // No manager was set up here, yet Instance gives one. It yields to the first manager with
    // floors.
    Ref<GameManager> temporary = GameManager::Instance();
    EXPECT_EQ(GameManager::Instance(), temporary);

    Ref<GameManager> three = makeManager("Three", 3);
    EXPECT_FALSE(temporary);
    EXPECT_EQ(GameManager::Instance(), three);
    // 7 beats 3, so the older one goes; 2 loses to 7, so the newer one goes. Neither age nor order
    // decides.
    Ref<GameManager> seven = makeManager("Seven", 7);
    EXPECT_FALSE(three);
    Ref<GameManager> two = makeManager("Two", 2);
    EXPECT_FALSE(two);
    EXPECT_EQ(GameManager::Instance(), seven);
    EXPECT_EQ(FindAll<GameManager>().size(), 1u);
}

// In a scene that can be played.
class GameManagerInLevelTest : public testing::Test {
protected:
    // Frames run before anything is fetched, so that the level has started and there is a primary
    // player to ask for.
    GameManagerInLevelTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        manager = GameManager::Instance();
        player = manager->PrimaryPlayer();
    }

    // Brings in a second hero at the given distance from the first. RefreshAllPlayers comes last,
    // when index, identity and game type are all set, so that the manager's list is built from the
    // finished state.
    PlayerController* AddSecondPlayer(Vector2 distance) {
        Vector3 position = player->transform()->Position() + Vector3(distance);
        auto* second =
            GameObject::Instantiate(OrvikResources::Load("PlayerRogue"), position)->GetComponent<PlayerController>();
        second->PlayerIDX = 1;
        second->characterIdentity = PlayableCharacters::CoopCultist;
        manager->SetCurrentGameType(GameType::COOP_2_PLAYER);
        RunFrames();
        manager->RefreshAllPlayers();
        return second;
    }

    GameManager* manager;
    PlayerController* player;
};

TEST_F(GameManagerInLevelTest, KnowsItsPlayers) {
    EXPECT_EQ(manager->GetOtherPlayer(player), nullptr);
    PlayerController* second = AddSecondPlayer({4, 0});
    // With the source list turned round, the first player can only come first again if refreshing
    // puts him there.
    std::ranges::reverse(PlayerController::alivePlayerControllers);
    manager->RefreshAllPlayers();
    EXPECT_EQ(manager->AllPlayers(), (std::vector<Ref<PlayerController>>{player, second}));
    EXPECT_EQ(manager->SecondaryPlayer(), second);
    EXPECT_EQ(manager->GetOtherPlayer(second), player);

    // The two stand 4 apart, so this point is 2 from both and the tie goes to the first. Moved by
    // 0.1 it is 2.1 from him and 1.9 from the second, who then wins.
    Vector2 between = player->CenterPosition() + Vector2(2, 0);
    EXPECT_EQ(manager->GetPlayerClosestToPoint(between), player);  // as near as the other one
    EXPECT_EQ(manager->GetPlayerClosestToPoint(between + Vector2(0.1f, 0)), second);
    // A ghost no longer counts as active or living, even when the point asked about is his own
    // centre.
    player->IsGhost = true;
    EXPECT_EQ(manager->BestActivePlayer(), second);
    EXPECT_EQ(manager->GetActivePlayerClosestToPoint(player->CenterPosition()), second);
    EXPECT_EQ(manager->NumberOfLivingPlayers(), 1);

    // Neither a frame nor a refresh follows, so the manager has to leave out the destroyed player
    // by itself.
    second->gameObject()->DestroyNow();
    EXPECT_EQ(manager->AllPlayers().size(), 1u);
    EXPECT_EQ(manager->SecondaryPlayer(), nullptr);
    EXPECT_EQ(manager->PrimaryPlayer(), player);
}

TEST_F(GameManagerInLevelTest, PausesUntilThePictureIsBack) {
    manager->Pause();
    RunFrames(20);
    EXPECT_EQ(Time::TimeScale(), 0);
    manager->Unpause();
    // Unpause merely starts the way back. After 4 frames time still stands; after 12 it runs and
    // the darkness is gone.
    RunFrames(4);
    EXPECT_EQ(Time::TimeScale(), 0);
    RunFrames(8);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_EQ(PictureShade::Now().darkness, 0);

    manager->Pause();
    RunFrames(20);
    manager->Unpause();
    RunFrames(5);
    // The second pause has to call off the return that is under way, or that would set time going
    // again within these 20 frames.
    manager->Pause();  // while the picture comes back
    RunFrames(20);
    EXPECT_EQ(Time::TimeScale(), 0);
    EXPECT_EQ(PictureShade::Now().darkness, 1);
    // A second pause on top of the first. ForceUnpause ends both in one call, with no frames to
    // wait, and the camera is no longer under manual control.
    manager->PauseRaw();  // who dies online while his menu is open
    manager->ForceUnpause();
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(manager->MainCameraController()->ManualControl());
}

TEST_F(GameManagerInLevelTest, TheDarkPictureGoesWithTheMenu) {
    const auto darkness = [] { return PictureShade::Now().darkness; };
    const Ref<GameObject> scene = GameObject::Create("scene");
    // Different ways out of the open menu. Each starts from full darkness and must reach 0 within
    // 12 frames, whether or not the game itself goes on.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a fight begins", [&] { manager->LeaveMenus(); }},
        {"a boss's entrance has begun before", [&] { GamePause::Forbid(scene), manager->LeaveMenus(); }},
        {"a scene pauses at once", [&] { manager->Unpause(), manager->PauseRaw(true); }},
        {"something else has coloured the picture", [&] {
             Pixelator::Instance()->FreezeFrame();
             Pixelator::Instance()->ClearFreezeFrame();
             manager->Unpause();
         }}};
    for (const auto& [way, leave] : ways) {
        SCOPED_TRACE(way);
        manager->Pause();
        RunFrames(20);
        EXPECT_EQ(darkness(), 1);
        leave();
        RunFrames(12);
        EXPECT_EQ(darkness(), 0);
        // Some ways leave the game paused or a hold in place. All of it is lifted here, so that
        // the next way starts from a running game.
        manager->ForceUnpause();
        GamePause::Allow(scene);
        GamePause::Allow(manager);
    }
}

TEST_F(GameManagerInLevelTest, PausesAfterASceneThatNobodyWatched) {
    Ref<GameObject> scene = GameObject::Create("scene"), other = GameObject::Create("other");
    // A hold that comes and goes with no pause asked for leaves nothing behind to be made up for
    // later.
    GamePause::Forbid(scene);
    GamePause::Allow(scene);
    EXPECT_FALSE(manager->IsPaused());
    GamePause::Forbid(scene);
    // Two holds at once: the pause asked for below has to wait for both, so releasing one of them
    // changes nothing.
    GamePause::Forbid(other);
    manager->WhenFocused(false);
    manager->Pause();
    GamePause::Allow(other);
    EXPECT_FALSE(manager->IsPaused());
    // The scene never calls Allow. Its hold ends with the object, and the waiting pause then takes
    // effect without being asked for again.
    scene->Destroy();  // whoever is gone holds nobody up
    RunFrames(2);
    EXPECT_TRUE(manager->IsPaused());
    manager->ForceUnpause();
}

TEST_F(GameManagerInLevelTest, PausesWhenSomethingElseTakesTheScreen) {
    manager->WhenFocused(false);
    EXPECT_TRUE(manager->IsPaused());
    manager->WhenFocused(true);
    EXPECT_TRUE(manager->IsPaused()) << "the player goes on when he is ready";
    manager->ForceUnpause();
}

TEST_F(GameManagerInLevelTest, SavesTheAccountBeforeTheSystemEndsIt) {
    GameStatsManager::Load(1);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::TUTORIAL_COMPLETED, true);
    // Nothing here calls Save. The second Load replaces what is in memory, so the flag can only
    // come from what SetPaused wrote.
    Program::SetPaused(true);
    GameStatsManager::Load(1);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::TUTORIAL_COMPLETED));
}

TEST_F(GameManagerInLevelTest, NumbersRoomsByTheirPlaces) {
    // A reference to the level's own list, so the manager works on the rooms put in below.
    std::vector<Ref<RoomHandler>>& rooms = manager->Dungeon()->data->rooms;
    rooms.clear();
    for (IntVector2 corner : {IntVector2(5, 2), IntVector2(1, 9), IntVector2(1, 3)}) {
        rooms.push_back(New<RoomHandler>(New<CellArea>(corner, IntVector2(2, 2), 0)));
        rooms.back()->NetGuid = corner.ToString();
    }
    // Sorted by x, then by y: (1,3), (1,9), (5,2). The room added first therefore has index 2, and
    // index 3 is past the end and gives null.
    EXPECT_EQ(manager->SortRoomHandler(), (std::vector<RoomHandler*>{rooms[2], rooms[1], rooms[0]}));
    EXPECT_EQ(manager->GetTargetRoomIndex(rooms[0]), 2);
    EXPECT_EQ(manager->GetRoomFromIndex(3), nullptr);
    // The whole text must match; "1" is the start of two names and finds neither.
    EXPECT_EQ(GameManager::GetRoomForNetID("1,9"), rooms[1]);
    EXPECT_EQ(GameManager::GetRoomForNetID("1"), nullptr);
}
