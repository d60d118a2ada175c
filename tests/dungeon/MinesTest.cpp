/*
 * Tries parts of the mines in three ways: rocks that fall in a loaded scene, layouts that are
 * generated without one, and a bullet pattern in the arena. The first and the last run the game
 * for a number of frames between the steps and then look at which objects are left. References to
 * objects turn false once these are destroyed, and the checks rely on that.
 */
#include <gtest/gtest.h>

#include "../combat/Arena.h"
#include "CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptSource.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "run/DungeonDatabase.h"
#include "run/GameStatsManager.h"
#include "world/breakables/HangingObjectController.h"
#include "world/breakables/MajorBreakable.h"

TEST(MinesTest, RocksFallOnWhoeverWalksBelow) {
    Scenes::Load("cavein");
    WaitForFloor();
    RunFrames(60);  // he is taken to the room
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    auto rocks = player->CurrentRoom()->GetComponentsInRoom<HangingObjectController>();
    ASSERT_EQ(rocks.size(), 3u);
    Ref<HangingObjectController> hanging = rocks[0];
    RunFrames(200);
    ASSERT_TRUE(hanging) << "nobody has touched it";

    for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandlerActiveEnemyType::All))
        enemy->gameObject()->Destroy();  // a shot of theirs would break the rocks

    // Half a cell to the side and one and a half up is the middle of that cell: rocks at 10,20
    // give 10.5,21.5.
    Vector2 below = Vector2(hanging->transform()->Position()) + Vector2(0.5f, 1.5f);  // the cell north of it
    player->WarpToPoint(below);
    RunFrames(60);
    EXPECT_TRUE(hanging) << "there is time to get away";
    // That makes 150 frames since he stepped below, and by now the rocks have to be down.
    RunFrames(90);
    Ref<MajorBreakable> remainder = hanging->gameObject()->GetComponentInChildren<MajorBreakable>();
    ASSERT_TRUE(remainder && remainder->IsEnabled()) << "they lie in the way";
    remainder->Break({0, 1});
    // The broken remainder gets a moment to be removed, after which the reference has to be false.
    RunFrames(2);
    EXPECT_FALSE(remainder);
}

// A plan with a ring: where its last room doesn't meet the first, a hallway that nobody drew joins them.
TEST(MinesTest, RingsAreClosedByHallways) {
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    GameManager::Instance()->SetIsLoadingLevel(true);
    Dungeon* floor = DungeonDatabase::GetOrLoadByName("Base_Mines");
    GameManager::Instance()->CurrentlyGeneratingDungeonPrefab = floor;
    int hallways = 0;
    for (int seed = 1; seed <= 10; ++seed) {
        auto generator = New<LoopDungeonGenerator>(floor, seed, true);
        generator->AssignFlow(FlowDatabase::GetOrLoadByName("MinesRing"));
        Ref<DungeonData> data = generator->GenerateDungeonLayout();
        ASSERT_TRUE(data) << seed;
        // A hallway isn't certain on a floor, as the ends of the ring may meet by themselves. So
        // they are counted over ten seeds, and half as many are enough.
        hallways += static_cast<int>(
            std::ranges::count_if(data->rooms, [](const RoomHandler* room) { return room->area->IsProceduralRoom; }));
    }
    EXPECT_GE(hallways, 5);
}

using MinersTest = Arena;

TEST_F(MinersTest, ShotsBurstThoughTheGrubIsGone) {
    MakeEnemy({-6, 0});  // with whom the fight goes on
    AIActor* grub =
        AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Grub"), center + Vector2(5, 0), player->CurrentRoom());
    // With its behavior off, the grub doesn't attack by itself, so the five shots counted below
    // come from the pattern alone.
    grub->behaviorSpeculator()->SetEnabled(false);
    RunFrames(2);
    BulletScriptSelector pattern;
    pattern.scriptTypeName = "GungrubManAttack1";
    BulletScriptSource::Run(grub->gameObject(), grub->bulletBank(), pattern);
    RunFrames(5);
    std::vector<Ref<Projectile>> shots;
    for (Projectile* shot : FindAll<Projectile>()) shots.push_back(shot);
    ASSERT_EQ(shots.size(), 5u);
    // The shots have to outlive the one who fired them, and what they do at their end must not
    // need it.
    grub->gameObject()->Destroy();
    RunFrames(2);
    shots[0]->DieInAir();
    RunFrames(2);
    // One of the five shots is gone and at most four are left, so nine or more means that it burst
    // into at least five new ones.
    EXPECT_GE(FindAll<Projectile>().size(), 5u + 4u);
}
