/*
 * Pours goop on the floor and asks where it lies, how long it lasts, how fire and frost travel
 * through it and what it does to those who stand in it. Each definition has one manager, found
 * through a static lookup, and managers affect one another: goop of one kind takes the place of
 * another. Goop sits on a grid of points a quarter of a unit apart, which gives the exact counts.
 * The last test loads the real level, because it needs a player and an enemy.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/MeshRenderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "showroom/HandMadeRoom.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopDoer.h"

using Goop = DeadlyDeadlyGoopManager;

namespace {
struct GoopTest : testing::Test {
    GoopTest() {
        HandMadeRoom::Create(20, 12)->Build();
        water->SetName("Water");
        oil->SetName("Oil");
        oil->CanBeIgnited = oil->CanBeElectrified = true;
        oil->lifespanRadialReduction = 0;
    }

    // The order of these members matters, as the managers are looked up by the definitions above
    // them. They are also set up before the constructor's body runs, so the managers exist before
    // the room is built and before the flags are set.
    Ref<GoopDefinition> water = New<GoopDefinition>(), oil = New<GoopDefinition>();
    Goop* waters = Goop::GetGoopManagerForGoopType(water);
    Goop* oils = Goop::GetGoopManagerForGoopType(oil);
};
}  // namespace

TEST_F(GoopTest, LiesOnTheFloorInOneKind) {
    // Asking again must give the same manager, or one kind of goop would be spread over several.
    EXPECT_EQ(Goop::GetGoopManagerForGoopType(water), waters);
    waters->AddGoopCircle({5, 5}, 0.1f);
    EXPECT_EQ(waters->CountGoopCircle({5, 5}, 1), 1);
    // The nearest point, (7, 5), is about 0.18 away, more than the radius of 0.1, so no point is
    // covered.
    waters->AddGoopCircle({7.125f, 5.125f}, 0.1f);  // between four corners
    EXPECT_EQ(waters->CountGoopCircle({7, 5}, 1), 0);
    waters->AddGoopRect({0, 4}, {2, 5});  // half of it is wall
    // The free half is one unit square, and 4 by 4 points make 16.
    EXPECT_EQ(waters->CountGoopCircle({1, 4.5f}, 3), 16);

    waters->AddGoopRect({8, 4}, {10, 6});
    RunFrames();
    // The newer oil pushes the water out of the right half and leaves the left half as it was.
    oils->AddGoopRect({9, 4}, {10, 6});
    EXPECT_TRUE(waters->IsPositionInGoop({8.5f, 5}));
    EXPECT_FALSE(waters->IsPositionInGoop({9.5f, 5}));
    EXPECT_TRUE(oils->IsPositionInGoop({9.5f, 5}));
    waters->AddGoopCircle({9.5f, 5}, 0.5f, -1, false, 0);  // began before the oil came
    EXPECT_TRUE(oils->IsPositionInGoop({9.5f, 5}));

    // Clears the goop that lies there and keeps new goop out until the circle is given back by its
    // number. Goop poured in the meantime is lost, so it has to be poured again.
    int circle = Goop::RegisterUngoopableCircle({9, 5}, 0.6f);
    EXPECT_EQ(Goop::CountGoopsInRadius({9, 5}, 0.5f), 0);
    oils->AddGoopCircle({9, 5}, 0.5f);
    EXPECT_EQ(Goop::CountGoopsInRadius({9, 5}, 0.5f), 0);
    Goop::DeregisterUngoopableCircle(circle);
    oils->AddGoopCircle({9, 5}, 0.5f);
    EXPECT_GT(Goop::CountGoopsInRadius({9, 5}, 0.5f), 0);
    Goop::ForceClearGoopsInCell({9, 5});
    EXPECT_FALSE(oils->IsPositionInGoop({9.1f, 5.1f}));

    // The meshes follow the goop some frames later.
    RunFrames(4);
    EXPECT_EQ(oils->gameObject()->GetComponentsInChildren<MeshRenderer>().size(), 2);
    // From (10, 5) the farthest corner of the floor is about 10.8 away, so a radius of 12 takes in
    // the whole room.
    Goop::DelayedClearGoopsInRadius({10, 5}, 12);
    RunFrames(4);
    EXPECT_TRUE(oils->gameObject()->GetComponentsInChildren<MeshRenderer>().empty());
}

TEST_F(GoopTest, GrowsAndDriesUp) {
    water->lifespan = 2;
    water->fadePeriod = 1;
    water->lifespanRadialReduction = 1;
    waters->TimedAddGoopCircle({6, 6}, 2, 0.5f);
    // The circle needs half a second, or 30 frames, to reach its radius of 2. After 3 frames it is
    // small, and after 43 it is full.
    RunFrames(3);
    int early = waters->CountGoopCircle({6, 6}, 3);
    RunFrames(40);
    EXPECT_GT(early, 0);
    EXPECT_GT(waters->CountGoopCircle({6, 6}, 3), early * 3);
    EXPECT_TRUE(waters->IsPositionInGoop({6, 6}));
    RunFrames(60);
    // By now about 1.7 seconds have passed, and with a life of 2 and a fade of 1 the middle has
    // been fading since the first second. Fading goop is still counted, but no longer acts as
    // goop.
    EXPECT_FALSE(waters->IsPositionInGoop({6, 6}));  // it fades
    EXPECT_GT(waters->CountGoopCircle({6, 6}, 3), 0);
    // Even the rim, poured half a second late, is over by 2.5 seconds; this is about 3.
    RunFrames(80);
    EXPECT_EQ(waters->CountGoopCircle({6, 6}, 3), 0);
}

TEST_F(GoopTest, SpreadsFireAndFrost) {
    water->CanBeFrozen = true;
    water->freezeLifespan = 60;
    oil->ignitionChangesLifetime = true;
    oil->ignitedLifetime = 4;
    oils->AddGoopRect({4, 4}, {8, 6});
    waters->AddGoopRect({10, 4}, {14, 6});
    Goop::IgniteGoopsCircle({4.5f, 5}, 0.5f);
    Goop::FreezeGoopsCircle({10.5f, 5}, 0.5f);
    EXPECT_TRUE(oils->IsPositionOnFire({4.5f, 5}));
    EXPECT_FALSE(oils->IsPositionOnFire({7.5f, 5}));
    EXPECT_TRUE(waters->IsPositionFrozen({10.5f, 5}));
    EXPECT_FALSE(waters->IsPositionOnFire({10.5f, 5}));
    // Fire creeps from one end to the other, 3 units on. The loop ends as soon as it arrives and
    // gives up after 5 seconds.
    for (int i = 0; i < 60 * 5 && !oils->IsPositionOnFire({7.5f, 5}); ++i) RunFrames();
    EXPECT_TRUE(oils->IsPositionOnFire({7.5f, 5}));
    // Water replaces the burning oil on this spot, and the fire there goes with it.
    waters->AddGoopCircle({7.5f, 5}, 0.5f);
    EXPECT_FALSE(oils->IsPositionOnFire({7.5f, 5}));
    // Burning oil lasts 4 seconds, so it is used up. The ice lasts 60 and has meanwhile spread
    // along the water from 10.5 to 13.
    RunFrames(60 * 9);
    EXPECT_EQ(oils->CountGoopCircle({6, 5}, 4), 0);
    EXPECT_TRUE(waters->IsPositionFrozen({13, 5}));
}

TEST_F(GoopTest, IsLeftByWhatMoves) {
    GameObject* snail = GameObject::Create("Snail");
    snail->transform()->SetPosition({5, 5, 0});
    // Kept inactive while its fields are filled in, so that the doer starts with its definition
    // and timing in place.
    snail->SetActive(false);
    auto* doer = snail->AddComponent<GoopDoer>();
    doer->goopDefinition = oil;
    doer->isTimed = true;
    doer->goopTime = 0.2f;
    doer->defaultGoopRadius = 0.5f;
    auto* animator = snail->AddComponent<AIAnimator>();
    snail->SetActive(true);
    RunFrames(20);
    EXPECT_TRUE(oils->IsPositionInGoop({5, 5}));
    EXPECT_FALSE(oils->IsPositionInGoop({8, 5}));
    snail->transform()->SetPosition({8, 5, 0});
    RunFrames(20);
    EXPECT_TRUE(oils->IsPositionInGoop({8, 5}));

    // Online, the host says that it crawls.
    doer->updateTiming = GoopDoer::UpdateTiming::IfMoving;
    // A changed position alone does not count as moving here; the animator's NeedMove does.
    snail->transform()->SetPosition({11, 5, 0});
    RunFrames(20);
    EXPECT_FALSE(oils->IsPositionInGoop({11, 5}));
    animator->NeedMove = true;
    RunFrames(20);
    EXPECT_TRUE(oils->IsPositionInGoop({11, 5}));
}

TEST(GoopOnActorsTest, HurtsWhoStandsInIt) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    auto* enemy =
        GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(20, 14))->GetComponent<AIActor>();
    RunFrames(5);
    auto* oil = Goop::GetGoopManagerForGoopType(Resources::Load<GoopDefinition>("Goops/Oil"));
    auto* poison = Goop::GetGoopManagerForGoopType(Resources::Load<GoopDefinition>("Goops/Poison"));

    // The result tells whether the actor stands in this goop, and the floor is still clean.
    EXPECT_FALSE(poison->ProcessGameActor(player));
    poison->AddGoopCircle(player->specRigidbody()->UnitCenter(), 1);
    float health = player->healthHaver()->GetCurrentHealth();
    int frames = 0;
    // The test does the per-frame call itself and stops at the first loss of health. The limit of
    // 120 keeps a harmless poison from looping for ever. Harm must come with a delay, after more
    // than 10 and fewer than 60 frames.
    for (; player->healthHaver()->GetCurrentHealth() == health && frames < 120; ++frames) {
        EXPECT_TRUE(poison->ProcessGameActor(player));
        RunFrames();
    }
    EXPECT_GT(frames, 10);
    EXPECT_LT(frames, 60);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealth(), health - 0.5f);

    oil->AddGoopCircle(player->specRigidbody()->UnitCenter(), 1);
    oil->AddGoopCircle(enemy->specRigidbody()->UnitCenter(), 1);
    // The oil has taken the poison's place under the player.
    EXPECT_FALSE(poison->ProcessGameActor(player));
    health = enemy->healthHaver()->GetCurrentHealth();
    EXPECT_TRUE(oil->ProcessGameActor(enemy));
    // Oil that does not burn does no harm by itself.
    EXPECT_EQ(enemy->healthHaver()->GetCurrentHealth(), health);
    Goop::IgniteGoopsCircle(enemy->specRigidbody()->UnitCenter(), 1);
    for (int i = 0; i < 30; ++i) {
        oil->ProcessGameActor(enemy);
        RunFrames();
    }
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), health - 4);
    EXPECT_TRUE(enemy->GetEffect("fire"));
}
