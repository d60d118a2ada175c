/*
 * Moves the hero by forced walks, teleports, falls, escapes and changes of floor, and checks that
 * he ends where he should and obeys again afterwards. Each move takes control away for a while,
 * and several may overlap, so many tests look once in the middle and once after the end. The first
 * fixture uses the small test level; the tests of shafts and arrivals load real scenes and wait
 * for their floor.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "../modes/week/BeginWeek.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "combat/guns/Gun.h"
#include "core/CoroutineComponent.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/elevators/UsableBasicWarp.h"

namespace {
class PlayerTravelTest : public testing::Test {
protected:
    PlayerTravelTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
    }
    Vector2 Center() const { return player->CenterPosition(); }

    PlayerController* player;
};

TEST_F(PlayerTravelTest, WalksWhereScenesWantIt) {
    float y = Center().y;
    player->ForceMoveInDirectionUntilThreshold({1, 0}, 40);
    player->ForceMoveInDirectionUntilThreshold({-1, 0}, 9);  // takes the place of the first
    RunFrames(50);
    // Had the first order stayed in force, he would be on his way to 40 instead.
    EXPECT_NEAR(Center().x, 9, 0.25f);
    EXPECT_NEAR(Center().y, y, 0.07f);
    EXPECT_FALSE(player->usingForcedInput);
    player->ForceMoveToPoint({9, 40}, 0, 0.5f);  // it never gets there
    // 35 frames are just more than the half second he is given, after which he must be let go
    // though he hasn't arrived.
    RunFrames(35);
    EXPECT_FALSE(player->usingForcedInput);
}

TEST_F(PlayerTravelTest, WhoStartsWithRandomItemsHasThemWhereverHisWeekBegins) {
    player->UpdateRandomStartingEquipmentCoop(true);
    ASSERT_FALSE(player->startingPassiveItemIds.empty());
    const int item = player->startingPassiveItemIds.front();
    player->RemoveAllPassiveItems();  // the change gives them at once
    // Makes this a later floor, where starting items aren't handed out. Once the week has begun,
    // the same floor counts as a start.
    GameManager::Instance()->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::MINEVREL;
    player->OrvikOnLevelWasLoaded();
    EXPECT_FALSE(player->HasPassiveItem(item)) << "it isn't the first floor";
    BeginWeek();
    player->OrvikOnLevelWasLoaded();
    EXPECT_TRUE(player->HasPassiveItem(item));
}

TEST_F(PlayerTravelTest, TeleportsBehindAFade) {
    player->TeleportToPoint({30, 5}, true);
    // Well inside the fade: he can neither act nor be hurt until it is over.
    RunFrames(20);
    EXPECT_FALSE(player->AcceptingAnyInput());
    EXPECT_FALSE(player->healthHaver()->IsVulnerable());
    RunFrames(110);
    EXPECT_EQ(Vector2(player->transform()->Position()), Vector2(30, 5));
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
    EXPECT_TRUE(player->SelfRenderer()->IsEnabled());
}

TEST_F(PlayerTravelTest, ObeysOnlyWhenTheLastOneLetsGoOfHim) {
    player->TeleportToPoint({30, 5}, true);
    // The teleport takes less than 130 frames, as the test above shows, so the fall begins during
    // it and outlasts it.
    RunFrames(70);
    player->ForceFall();
    RunFrames(60);
    ASSERT_TRUE(player->IsFalling());
    EXPECT_FALSE(player->AcceptingAnyInput()) << "though the beam is done with him";
    RunFrames(240);
    EXPECT_TRUE(player->AcceptingAnyInput());

    GameObject* claw = GameObject::Create("Claw");
    // A second hold on him while he shows the find. Neither one may free him while the other
    // remains.
    IsHelpless(*player).Hold(claw);
    player->TriggerItemAcquisition();
    RunFrames(180);
    EXPECT_FALSE(player->AcceptingAnyInput()) << "though he has put the find away";
    // The hold ends with its holder, without anybody letting go of it.
    claw->Destroy();
    RunFrames(2);
    EXPECT_TRUE(player->AcceptingAnyInput());
}

TEST_F(PlayerTravelTest, IsNeverTeleportedIntoAWall) {
    const auto isInWall = [&] {
        return PhysicsEngine::Instance()->OverlapCast(player->specRigidbody(), nullptr, true, false);
    };
    Vector2 place(30, 5);
    // Goes down by a quarter of a unit at a time until his body overlaps something, which gives a
    // place just inside the wall.
    do {
        place.y -= 0.25f;
        player->WarpToPoint(place);
    } while (!isInWall());
    player->TeleportToPoint(place, true);
    RunFrames(130);
    EXPECT_FALSE(isInWall());
    // He has to be put beside the wall, but less than one unit from where he was sent.
    EXPECT_LT(Vector2::Distance(place, player->transform()->Position()), 1);
}

TEST_F(PlayerTravelTest, HoldsHisGunAgainHoweverARollEnds) {
    const auto isGunShown = [&] { return player->CurrentGun()->renderer()->IsEnabled(); };
    // A roll hides the gun. It must come back both when an escape breaks the roll off and when the
    // roll is simply stopped.
    for (const bool isTakenAway : {true, false}) {
        player->StartBrindlecrest({1, 0});
        RunFrames(5);
        ASSERT_FALSE(isGunShown());
        if (isTakenAway)
            player->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true);
        else
            player->ForceStopBrindlecrest();
        RunFrames(400);
        EXPECT_TRUE(isGunShown()) << isTakenAway;
    }
}

TEST_F(PlayerTravelTest, EscapesWhileTheGameStandsStill) {
    GameEntry::SetCoroutine(GameObject::Create("Routines")->AddComponent<CoroutineComponent>());
    GameManager* manager = GameManager::Instance();
    using Style = PlayerController::EscapeSealedRoomStyle;
    // Takes him to 2.5, so that the 3 at the end shows that he was healed.
    player->healthHaver()->ApplyDamage(0.5f, {}, "Kin");
    player->RespawnInPreviousRoom(true, Style::ESCAPE_SPIN, true, manager->Dungeon()->data->Entrance);
    EXPECT_TRUE(manager->IsPaused());
    // The game is paused all this time, so the escape must go on without it and then set the time
    // scale and the pause back.
    RunFrames(300);
    EXPECT_FALSE(manager->IsPaused());
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(PlayerController::IsResetInLastRoom);
    EXPECT_TRUE(player->AcceptingAnyInput());
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), 3);
}
}  // namespace

// The lift that brings heroes to a floor leaves its shaft open.
namespace {
class ShaftTest : public testing::Test {
protected:
    // Loads a scene, lets the hero fall within the entrance and notes what it cost him. The fields
    // are filled in here for the test to check; it returns nothing because ASSERT needs that.
    void FallIn(const char* scene) {
        Scenes::Load(scene);
        WaitForFloor();
        RunFrames(120);
        hero = GameManager::Instance()->PrimaryPlayer();
        // The arrival may take its time; 600 frames are the limit.
        for (int i = 0; i < 600 && hero->CurrentInputState() == PlayerInputState::NoInput; ++i) RunFrames();
        entrance = GameManager::Instance()->Dungeon()->data->Entrance;
        const auto cell = entrance->GetNearestAvailableCell(entrance->GetCenterCell().ToVector2(), IntVector2(2, 2),
                                                            CellTypes::FLOOR);
        ASSERT_TRUE(cell);
        // The cell is the corner of a free square of 2 by 2, so adding one each way puts him in
        // its middle.
        hero->WarpToPoint(cell->ToVector2() + Vector2::One());
        RunFrames(30);
        ASSERT_EQ(hero->CurrentRoom(), entrance);
        const float health = hero->healthHaver()->GetCurrentHealth();
        hero->Fall();
        RunFrames(240);
        EXPECT_FALSE(hero->IsFalling());
        lostHealth = health - hero->healthHaver()->GetCurrentHealth();
    }

    PlayerController* hero = nullptr;
    RoomHandler* entrance = nullptr;
    float lostHealth = 0;
};
}  // namespace

TEST(ArrivalTest, NothingOfTheOldFloorHoldsWhoStandsOnTheNextOne) {
    Scenes::Load("castle");
    WaitForFloor();
    GameManager* game = GameManager::Instance();
    PlayerController* hero = game->PrimaryPlayer();
    // The hero is the same object on both floors, so a hold from the old one could go along with
    // him. He must be helpless before the change and free after it.
    hero->PrepareForSceneTransition();
    RunFrames(180);
    EXPECT_FALSE(hero->AcceptingAnyInput());
    game->LoadCustomLevel("tt5");
    WaitForFloor();
    ASSERT_EQ(game->PrimaryPlayer(), hero);
    RunFrames(120);
    EXPECT_TRUE(hero->AcceptingAnyInput());
}

// Here the shaft is like any pit: he is back in the entrance and has lost half a heart.
TEST_F(ShaftTest, IsAPitWhereNobodyDigs) {
    FallIn("tomb");
    EXPECT_EQ(hero->CurrentRoom(), entrance);
    EXPECT_EQ(lostHealth, 0.5f);
}

// Here the fall costs nothing and ends in the maintenance room, from which the warp leads back to
// the entrance.
TEST_F(ShaftTest, LeadsToTheLadderWhereSomebodyDigs) {
    FallIn("television");
    EXPECT_TRUE(hero->CurrentRoom()->IsMaintenanceRoom());
    EXPECT_EQ(lostHealth, 0);
    FindFirst<UsableBasicWarp>()->Interact(hero);
    RunFrames(60);
    EXPECT_EQ(hero->CurrentRoom(), entrance);
}
