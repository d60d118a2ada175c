/*
 * The hero is led through doors, archways, portals and teleporters in a test level, and his place
 * is checked after a number of frames. Each test sets the two ends far apart in x, so that one
 * comparison of x tells on which side he is. Walking is done by holding keys in InputFeed or by
 * ForceMoveToPoint, while WarpToPoint puts him straight to a starting place.
 * WarpPointHandler::m_justWarped is static, shared by all doors, so the tests check that it is
 * cleared after a journey.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/elevators/TeleporterController.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/elevators/WarpWingPortalController.h"

namespace {
class WarpTest : public testing::Test {
protected:
    WarpTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        hero = GameManager::Instance()->PrimaryPlayer();
        room = GameManager::Instance()->Dungeon()->data->Entrance;
    }

    // The trigger is 16 by 16 pixels, one unit square. Doors made here share the target WARP_C,
    // and by that two of them find each other without SetTarget.
    WarpPointHandler* PlaceDoor(Vector2 place) {
        const Ref<GameObject> original = LoadTemplate(R"(
            components:
              - SpeculativeRigidbody:
                  ForceAlwaysUpdate: true
                  PixelColliders: [{CollisionLayer: PlayerBlocker, IsTrigger: true, ColliderGenerationMode: Manual, ManualWidth: 16, ManualHeight: 16}]
              - WarpPointHandler: {warpTarget: WARP_C}
        )");
        return GameObject::Instantiate(original, place)->GetComponent<WarpPointHandler>();
    }
    // Three wide.
    static void PlaceWall(Vector2 place) {
        const Ref<GameObject> original = LoadTemplate(R"(
            components:
              - SpeculativeRigidbody:
                  PixelColliders: [{CollisionLayer: HighObstacle, ColliderGenerationMode: Manual, ManualWidth: 48, ManualHeight: 16}]
        )");
        GameObject::Instantiate(original, place);
    }
    Vector2 HeroPlace() const { return hero->transform()->Position(); }

    PlayerController* hero;
    RoomHandler* room;
};
}  // namespace

TEST_F(WarpTest, DoorsLeadToEachOther) {
    WarpPointHandler *left = PlaceDoor({4, 3}), *right = PlaceDoor({30, 3});
    // The hero arrives within the square of this door, and being a mere receiver it must not send
    // him back.
    right->OnlyReceiver = true;
    RunFrames(3);
    hero->WarpToPoint({3.75f, 3.25f});
    RunFrames(4);
    // Four frames are too few to finish the journey, so one of the two signs of being under way
    // must still be there.
    EXPECT_TRUE(hero->IsInputOverridden() || WarpPointHandler::m_justWarped);
    RunFrames(30);
    // Half a unit above the door's own place at y 3; after SetTarget below, it is an eighth under
    // it instead.
    EXPECT_EQ(HeroPlace(), Vector2(30, 3.5f));
    EXPECT_FALSE(WarpPointHandler::m_justWarped) << "and he stays there";
    EXPECT_FALSE(hero->IsInputOverridden());

    // Doors that were joined by hand lead to the foot of the other one.
    left->SetTarget(right);
    hero->WarpToPoint({3.75f, 3.25f});
    RunFrames(30);
    EXPECT_EQ(HeroPlace(), Vector2(30, 2.875f));
}

// The walls stand just above the doors, and the spawn offset sets the hero down 1.5 lower. With W
// still held he walks up into the door he came from, which must not take him again.
TEST_F(WarpTest, WhoWalksOnStaysWhereTheDoorHasBroughtHim) {
    for (const float x : {4.0f, 30.0f}) {
        PlaceDoor({x, 6})->AdditionalSpawnOffset = {0, -1.5f};
        PlaceWall({x - 1, 6.75f});
    }
    RunFrames(3);
    // The doors stand at 4 and 30, so 15 parts the two sides.
    const auto isRight = [&] { return HeroPlace().x > 15; };
    for (const float x : {4.0f, 30.0f}) {  // there and back again
        hero->WarpToPoint({x, 4});
        const bool wasRight = isRight();
        int ways = 0;
        InputFeed::Key(KeyCode::W, true);
        for (int i = 0; i < 120; ++i) {
            const bool before = isRight();
            RunFrames(1);
            // Changes of side are counted frame by frame, because comparing only start and end
            // would let three journeys pass for one.
            ways += int(isRight() != before);
        }
        InputFeed::Key(KeyCode::W, false);
        RunFrames(5);
        EXPECT_EQ(ways, 1);
        EXPECT_NE(isRight(), wasRight);
        EXPECT_FALSE(WarpPointHandler::m_justWarped);
    }
}

TEST_F(WarpTest, ArchwaysTakeNobodyWhoPassesThemAlongTheWall) {
    // Three walls at 18, 21 and 24 make one from 18 to 27, with the first archway in front of it
    // at 22.
    for (float x = 18; x < 27; x += 3) PlaceWall({x, 6.5f});
    for (const float x : {22.0f, 34.0f}) GameObject::Instantiate(OrvikResources::Load("Props/Archway"), {x, 6, 6});
    RunFrames(3);
    hero->WarpToPoint({19, 4});
    const auto walk = [](KeyCode key, int frames) {
        InputFeed::Key(key, true);
        RunFrames(frames);
        InputFeed::Key(key, false);
        RunFrames(2);
    };
    // First up against the wall, then along it to the right past the archway. Ending between 23
    // and 30 means that he got by and was not taken to the other one at 34.
    walk(KeyCode::W, 40);
    walk(KeyCode::D, 60);
    EXPECT_GT(HeroPlace().x, 23);
    EXPECT_LT(HeroPlace().x, 30);
    while (HeroPlace().x > 21.6f) walk(KeyCode::A, 1);
    EXPECT_LT(HeroPlace().x, 30);
    // Now he stands before the archway, at 21.6 or less, and walks straight up into it, which must
    // take him.
    walk(KeyCode::W, 40);
    EXPECT_GT(HeroPlace().x, 30);
}

TEST_F(WarpTest, DoorsInAWallAlsoTakeWhoStandsCloseBelowIt) {
    constexpr float kWall = 16, kLeft = 12.5f, kRight = 34.5f;
    std::vector<WarpPointHandler*> doors;
    for (const float x : {kLeft, kRight})
        doors.push_back(GameObject::Instantiate(OrvikResources::Load("Props/WallDoor"), {x, kWall + 0.1f, kWall})
                            ->GetComponent<WarpPointHandler>());
    doors[0]->SetTarget(doors[1]);
    doors[1]->SetTarget(doors[0]);
    RunFrames(3);
    const auto walkUp = [](int frames) {
        InputFeed::Key(KeyCode::W, true);
        RunFrames(frames);
        InputFeed::Key(KeyCode::W, false);
        RunFrames(3);
    };
    hero->WarpToPoint({kLeft - 3, kWall - 2});
    // This walk beside the door finds how high the wall lets him stand; the next warp reuses that
    // y right below the door.
    walkUp(40);
    hero->WarpToPoint({kLeft - 0.5f, HeroPlace().y});  // as if he had come along the wall
    RunFrames(10);
    // Standing there for ten frames without pressing up must not take him. The doors are at 12.5
    // and 34.5, so 20 lies between them.
    EXPECT_LT(HeroPlace().x, 20);
    // The 90 frames last beyond the journey, so he goes on pushing at the second door and would be
    // sent back if it took him too.
    walkUp(90);
    EXPECT_GT(HeroPlace().x, 20) << "once, though he pushes on";
}

TEST_F(WarpTest, WhoArrivesInAChestWalksOutOfIt) {
    PlaceDoor({4, 3});
    PlaceDoor({30, 3})->OnlyReceiver = true;
    RunFrames(3);
    // The block is 3 by 3 units from (29, 2.5) to (32, 5.5) and so covers the point of arrival,
    // (30, 3.5). It comes after the doors have had their frames.
    GameObject::Instantiate(LoadTemplate(R"(
        components:
          - SpeculativeRigidbody:
              PixelColliders: [{CollisionLayer: HighObstacle, ColliderGenerationMode: Manual, ManualWidth: 48, ManualHeight: 48}]
    )"),
                            {29, 2.5f, 0});
    hero->WarpToPoint({3.75f, 3.25f});
    RunFrames(34);
    // Had he not arrived inside the block, walking out of it would prove nothing, so the test
    // stops here.
    ASSERT_EQ(HeroPlace(), Vector2(30, 3.5f));
    hero->ForceMoveToPoint(hero->CenterPosition() + Vector2(0, 5), 0, 1);
    RunFrames(60);
    // The block ends at 5.5, so above 6 he has left it.
    EXPECT_GT(HeroPlace().y, 6);
}

TEST_F(WarpTest, PortalsTakeOnlyThoseWhoStepIn) {
    const auto place = [](Vector2 point) {
        GameObject* portal = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/WarpWing_Portal"), point);
        return portal->GetComponent<WarpWingPortalController>();
    };
    WarpWingPortalController *here = place({14, 5}), *there = place({30, 5});
    // Each portal needs its partner, since the hero goes both ways.
    here->pairedPortal = there;
    there->pairedPortal = here;
    // Only x counts. The portals are 16 apart, so he cannot be within 4 of both.
    const auto isAt = [&](const WarpWingPortalController* portal) {
        return std::abs(hero->CenterPosition().x - portal->transform()->Position().x) < 4;
    };
    const auto walk = [&](Vector2 way) {
        hero->ForceMoveToPoint(hero->CenterPosition() + way * 1.5f, 0, 0.5f);
        RunFrames(200);
    };
    RunFrames(5);
    hero->WarpToPoint({13.5f, 5});
    RunFrames(200);
    // In each round he steps 1.5 off the portal on which he rests, stays on that side, then steps
    // back in and is carried over. The swap makes "there" the portal where he now rests, as the
    // next round expects.
    for (const Vector2 way : {Vector2(0, 1), Vector2(1, 0), Vector2(0, -1), Vector2(-1, 0)}) {
        EXPECT_TRUE(isAt(there)) << "he rests there";
        walk(way);
        EXPECT_TRUE(isAt(there)) << "and walks away to " << way.x << "," << way.y;
        walk(way * -1);
        EXPECT_TRUE(isAt(here)) << "but can go back from " << way.x << "," << way.y;
        std::swap(here, there);
    }
}

TEST_F(WarpTest, TeleportersWakeInClearRoomsAndBringPlayersBack) {
    GameObject* enemy = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(40, 3));
    enemy->GetComponent<AIActor>()->ConfigureOnPlacement(room);
    auto* pad = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/Teleporter_Tombrel_01"), Vector3(30, 3))
                    ->GetComponent<TeleporterController>();
    pad->ConfigureOnPlacement(room);
    room->RegisterInteractable(pad);
    hero->ForceChangeRoom(room);
    RunFrames(60);
    // The enemy still counts in the room, so the pad sleeps until DeregisterEnemy below.
    EXPECT_FALSE(pad->extantActiveVFX->IsActive());
    room->DeregisterEnemy(enemy->GetComponent<AIActor>(), true);
    enemy->Destroy();
    RunFrames(60);
    EXPECT_TRUE(pad->extantActiveVFX->IsActive());
    // The point is on the pad itself, yet the distance is huge, so an awake pad does not offer
    // itself for use there.
    EXPECT_GT(pad->GetDistanceToPoint({32, 4}), 1000);

    Vector2 before = HeroPlace();
    hero->AttemptTeleportToRoom(room);
    RunFrames(150);
    EXPECT_NEAR(HeroPlace().x, 32, 1);
    EXPECT_TRUE(pad->portalVFX->gameObject()->IsActive());
    EXPECT_GT(pad->portalVFX->transform()->Position().z, hero->sprite()->transform()->Position().z) << "behind him";
    const auto pressUse = [] {
        InputFeed::Key(KeyCode::E, true);
        RunFrames(2);
        InputFeed::Key(KeyCode::E, false);
        RunFrames(150);
    };
    pressUse();
    EXPECT_NEAR(HeroPlace().x, 32, 1) << "not before he has stepped off";
    const Vector2 onPad = HeroPlace();
    // Use works only after he has left the pad, so he is put 4 units to the right and back again
    // before the key is pressed.
    const auto comeBack = [&] {
        for (const Vector2 place : {onPad + Vector2(4, 0), onPad}) {
            hero->WarpToPoint(place);
            RunFrames(5);
        }
        pressUse();
    };
    comeBack();
    // The way back leads to the very spot from which he was teleported, not to the pad or the
    // room's entrance.
    EXPECT_EQ(HeroPlace(), before);
    EXPECT_FALSE(pad->portalVFX->gameObject()->IsActive());

    hero->AttemptTeleportToRoom(room);
    RunFrames(150);
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    const IntVector2 cell(static_cast<int>(before.x), static_cast<int>(before.y));
    // The nine cells round his old place become pits only now, while he is away; earlier he would
    // have stood over them himself.
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y) floor.data->GetCellSafe(cell.x + x, cell.y + y)->type = CellType::PIT;
    const float health = hero->healthHaver()->GetCurrentHealth();
    comeBack();
    RunFrames(120);
    // Equal health shows that he was not dropped into the pit and hurt; he must be set down on
    // firm ground within 5 units of the old place.
    EXPECT_EQ(hero->healthHaver()->GetCurrentHealth(), health);
    EXPECT_LT(Vector2::Distance(HeroPlace(), before), 5);
    EXPECT_FALSE(floor.CellSupportsFalling(HeroPlace())) << "the ferry on which he stood has left";
}
