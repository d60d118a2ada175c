/*
 * Lets an automatic player walk and fight in the test level through a virtual pad, and checks that
 * he finds his way, wins, keeps out of pits and reports failures. Walks are driven by PlaytestWay
 * alone, frame by frame; the other tests run a whole Playtester, whose Advance is called before
 * each frame and returns false when he is done. Maps are drawn as rows of text with the lowest
 * row, y = 0, at the bottom, and 60 frames make a second.
 */
#include "playtest/Playtester.h"

#include <gmock/gmock.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/content/Resources.h"
#include "engine/core/Value.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestPad.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/breakables/FlippableCover.h"

// Somebody with a pad in the test level.
class PlaytesterTest : public testing::Test {
protected:
    // The text is added to the template of the level, so a test can give it another floor without
    // a file of its own.
    void Enter(const std::string& changes = "") {
        GameObject::Instantiate(LoadTemplate("from: orvik_resources_001:TestLevel/Level\n" + changes));
        RunFrames(3);
    }
    static PlayerController& Hero() { return *GameManager::Instance()->PrimaryPlayer(); }

    // Until he says that it's over; false when it isn't after these frames.
    static bool PlayToTheEnd(Playtester& tester, int frames) {
        // Asked before each frame, so with one frame left he still gets one chance to say that it
        // is over.
        for (; frames > 0; --frames) {
            if (!tester.Advance()) return true;
            RunFrames();
        }
        return false;
    }

    // False when he isn't there after fifteen seconds.
    bool WalkTo(Vector2 goal) {
        PlaytestWay way;
        for (int frame = 0; frame < 900; ++frame) {
            const PlaytestSight sight = PlaytestSight::Look();
            // Checked on every frame, as a way that merely ends in the right place could still
            // lead across a pit.
            EXPECT_FALSE(sight.floor->isPit(sight.cell.x, sight.cell.y)) << sight.cell.ToString();
            // The way presses its buttons between the two calls, and the frame after them lets the
            // game see what was pressed.
            m_pad.BeginFrame();
            const bool hasArrived = way.Walk(sight, m_pad, goal);
            m_pad.EndFrame();
            RunFrames();
            if (hasArrived) return true;
        }
        return false;
    }

    static void PlaceHero(Vector2 place) {
        Hero().transform()->SetPosition(place);
        // The body has to take over the new place, or physics would go on from the old one.
        Hero().specRigidbody()->Reinitialize();
    }

private:
    PlaytestPad m_pad{"Test"};
};

TEST_F(PlaytesterTest, FindsTheWayAroundWallsAndPits) {
    Enter(R"(
components:
  - HandMadeFloor:
      rows:
        - "####################"
        - "####################"
        - "#........##........#"
        - "#........##........#"
        - "#........##........#"
        - "#........##........#"
        - "#........oo........#"
        - "#........oo........#"
        - "#........oo........#"
        - "#..................#"
        - "####################"
)");
    // Walls fill columns 9 and 10 from y = 5 up and pits fill them from 2 to 4, so y = 1 is the
    // only way across to the goal.
    PlaceHero({3, 6});
    EXPECT_TRUE(WalkTo({15.5f, 6.5f}));
}

TEST_F(PlaytesterTest, PushesAFlippedTableOutOfItsPassage) {
    Enter(R"(
components:
  - HandMadeFloor:
      rows:
        - "####################"
        - "####################"
        - "#..................#"
        - "#..................#"
        - "#..................#"
        - "#########..#########"
        - "#########..#########"
        - "#########..#########"
        - "#..................#"
        - "#..................#"
        - "####################"
)");
    DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    auto* table =
        GameObject::Instantiate(OrvikResources::Load("Props/Table"), {9, 3, 3})->GetComponent<FlippableCover>();
    table->ConfigureOnPlacement(floor.Entrance);
    table->Flip(DungeonDataDirection::NORTH, false);
    RunFrames(60);
    // The way is found by these clearances, which don't know about the flipped table until they
    // are worked out again.
    Pathfinder::Instance()->TryRecalculateRoomClearances(floor.Entrance);
    const int y = ToIntVector2(table->specRigidbody()->UnitCenter()).y;
    // The passage is two cells wide and the table stands on both, so there is no way past it
    // without pushing.
    EXPECT_TRUE(floor.GetCellSafe(9, y)->isOccupied && floor.GetCellSafe(10, y)->isOccupied);
    PlaceHero({4, 1.5f});
    EXPECT_TRUE(WalkTo({15.5f, 7.5f}));
}

// Of which no cell tells.
TEST_F(PlaytesterTest, StepsAsideBetweenAThroneAndAPedestal) {
    Enter();
    GameObject::Instantiate(LoadTemplate(R"(
name: Throne
components:
  - SpeculativeRigidbody:
      PixelColliders: [{CollisionLayer: LowObstacle, ColliderGenerationMode: Manual, ManualWidth: 44, ManualHeight: 18}]
)"),
                            {10, 12.75f, 0});
    // Stands for the pedestal: these cells end at y = 12 and the throne begins at 12.75, so he
    // starts in the narrow gap between them and has to go around the throne to reach 15.5.
    for (const int x : {10, 11, 12}) GameManager::Instance()->Dungeon()->data->GetCellSafe(x, 11)->isOccupied = true;
    PlaceHero({11, 12.1f});
    EXPECT_TRUE(WalkTo({11.5f, 15.5f}));
}

TEST_F(PlaytesterTest, BeatsAnEnemyAndLivesOn) {
    Enter();
    AIActor* enemy = AIActor::Spawn(
        Resources::Load<GameObject>("orvik_resources_001:Enemies/Wick")->GetComponent<AIActor>(),
        Hero().specRigidbody()->UnitCenter() + Vector2(7, 0), GameManager::Instance()->Dungeon()->data->Entrance);
    enemy->OnEngaged();
    // The enemy may be destroyed after his death; the Ref then tests false, where a plain pointer
    // would dangle.
    const Ref<AIActor> held = enemy;
    auto tester = New<Playtester>();
    tester->Begin("show", 1);
    // He has a minute to win, and must not call the playtest over before that.
    for (int frame = 0; frame < 3600 && held && held->healthHaver()->IsAlive(); ++frame) {
        ASSERT_TRUE(tester->Advance());
        RunFrames();
    }
    EXPECT_FALSE(held && held->healthHaver()->IsAlive());
    EXPECT_TRUE(Hero().healthHaver()->IsAlive());
}

// Nor after anybody who is out of reach above one.
TEST_F(PlaytesterTest, LeapsIntoNoPits) {
    Enter(R"(
components:
  - HandMadeFloor:
      rows:
        - "########################################"
        - "########################################"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "#...............ooooooooooooooooooooooo#"
        - "########################################"
)");
    // The ground ends at column 15 and the rest is pit, with the enemy far out at 34.
    PlaceHero({8, 3});
    AIActor* enemy =
        AIActor::Spawn(Resources::Load<GameObject>("orvik_resources_001:Enemies/Wick")->GetComponent<AIActor>(),
                       Vector2(34, 4), GameManager::Instance()->Dungeon()->data->Entrance);
    // Keeps the enemy up above the pit, where he stays a target that can't be walked to.
    enemy->FallingProhibited = true;
    enemy->OnEngaged();
    auto tester = New<Playtester>();
    tester->Begin("show", 1);
    for (int frame = 0; frame < 1200; ++frame) {
        ASSERT_TRUE(tester->Advance());
        RunFrames();
        // Stops at the first frame of a fall and names it.
        ASSERT_FALSE(Hero().IsFalling()) << frame;
    }
}

TEST_F(PlaytesterTest, FailsForWhatMustNotHappen) {
    Enter();
    auto stuck = New<Playtester>();
    stuck->Begin("", 1);
    // Announced before he plays, since the test level has no way out and he must give up within a
    // minute.
    ExpectError("The playtest failed: the floor can't be left");
    EXPECT_TRUE(PlayToTheEnd(*stuck, 3600));

    auto warned = New<Playtester>();
    warned->Begin("show", 1);
    // Shows that this order goes on by itself, so that the end below is due to the noted error.
    EXPECT_FALSE(PlayToTheEnd(*warned, 60));
    warned->NoteError("something is broken");  // it stands in the log already
    EXPECT_TRUE(PlayToTheEnd(*warned, 1));
}

TEST_F(PlaytesterTest, UnderstandsItsOrder) {
    const PlaytestOrder order = PlaytestOrder::Parse("from=tt5 floors=2 hero=Marine mortal", 7);
    EXPECT_EQ(std::tie(order.from, order.floors, order.hero, order.isMortal, order.isChaos, order.seed),
              std::make_tuple("tt5", 2, "Marine", true, false, 7));
    // A misspelt key has to be refused, or the order would quietly play something else.
    EXPECT_THROW(PlaytestOrder::Parse("floor=2", 7), DataError);
}
