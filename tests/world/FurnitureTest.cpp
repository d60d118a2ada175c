/*
 * Flips, shoots, pushes and kicks furniture in a small room built by hand, with no level and no
 * live player. Bodies from AddBody stand in for heroes and bullets: a test sets their velocity,
 * runs frames and reads where they or the furniture came to rest. Distances follow from speed and
 * time, at 60 frames a second, so a change to the room's plan or to a speed shifts the expected
 * numbers. A Ref shows whether a piece has been destroyed.
 */
#include "../physics/PhysicsKit.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/content/Resources.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

namespace {
// A room of 20 x 12 cells with a pit in its middle.
struct FurnitureTest : testing::Test {
    FurnitureTest() {
        auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        room->rows.assign(12, "#..................#");
        room->rows.front() = room->rows.back() = std::string(20, '#');
        // The pit spans x from 13 to 16. Rows are listed from the top, so indices 2 and 3 of 12
        // are y 9 and 8.
        room->rows[2] = room->rows[3] = "#............ooo...#";
        room->Build();
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        // One from an earlier test may still be there, and a second is not wanted.
        if (!SpawnManager::HasInstance()) GameObject::Create("Spawns")->AddComponent<SpawnManager>();
        RunFrames(6);  // the world rests at first
    }
    // Puts y into the third coordinate too. The component must sit on the root of the prefab,
    // since children are not searched.
    template <class T>
    static T* Place(const char* name, Vector2 place) {
        GameObject* object = GameObject::Instantiate(Resources::Load<GameObject>(name), {place.x, place.y, place.y});
        RunFrames(2);
        return object->GetComponent<T>();
    }
};
using Direction = DungeonDataDirection;
}  // namespace

TEST_F(FurnitureTest, TablesFlipAwayFromWhoFlipsThem) {
    struct {
        Vector2 place;  // of a body as large as a cell; the table covers about (9, 5.1) to (11, 5.9)
        // The wider gap decides for bodies at a corner. From (7, 3.8) the body ends at (8, 4.8),
        // which leaves 1 sideways and 0.3 upwards, so the table goes east. From (8, 2) it ends at
        // (9, 3), which leaves 0 and 2.1, so it goes north.
        Direction expected;
    } cases[] = {{{7, 5}, Direction::EAST},     {{12, 5}, Direction::WEST},   {{9.5f, 7}, Direction::SOUTH},
                 {{9.5f, 3}, Direction::NORTH}, {{7, 3.8f}, Direction::EAST}, {{8, 2}, Direction::NORTH}};
    auto* table = Place<FlippableCover>("Props/Table", {9, 5});
    for (auto [place, expected] : cases)
        EXPECT_EQ(table->GetFlipDirection(AddBody(place)), expected) << place.x << ", " << place.y;

    table->flipStyle = FlippableCover::FlipStyle::ONLY_FLIPS_UP_DOWN;
    // This push from the left would flip the table east, which the style forbids, so nothing
    // happens.
    table->Flip(AddBody({7, 5}));
    EXPECT_FALSE(table->IsFlipped());
    table->Flip(AddBody({9.5f, 3}));
    EXPECT_TRUE(table->IsFlipped());
    RunFrames(40);
    EXPECT_EQ(table->sprite()->CurrentSprite()->name, "flip_north_005");
    table->Breakable()->ApplyDamage(30, {}, false);
    EXPECT_EQ(table->sprite()->CurrentSprite()->name, "hurt_north_001");
}

TEST_F(FurnitureTest, FlippedTablesStopBulletsAndBreakLate) {
    auto* table = Place<FlippableCover>("Props/Table", {9, 5});
    // At speed 12 the ball would come from 6 to about 18 in 60 frames. Ending beyond 12 means that
    // it passed the table, and below 11 that the table stopped it.
    auto shoot = [](float y = 5.4f) {
        SpeculativeRigidbody* ball = AddBody({6, y}, CollisionLayer::Projectile, 4, 4);
        ball->Velocity = {12, 0};
        RunFrames(60);
        return ball->UnitCenter().x;
    };
    EXPECT_GT(shoot(), 12);
    table->Flip(Direction::EAST, false);
    RunFrames(30);
    for (const float y : {5.2f, 5.4f, 6.4f}) EXPECT_LT(shoot(y), 11) << "the whole board that one sees is cover";
    // The Ref turns false when the table is destroyed, where the plain pointer would dangle.
    Ref<FlippableCover> kept = table;
    table->Breakable()->ApplyDamage(1000, {1, 0}, false);
    EXPECT_FALSE(table->IsBroken());  // first one sees that it is about to
    RunFrames(40);
    // The same damage counts in full once the 40 frames of warning are over, and the object itself
    // goes within 60 more.
    table->Breakable()->ApplyDamage(1000, {1, 0}, false);
    EXPECT_TRUE(table->IsBroken());
    RunFrames(60);
    EXPECT_FALSE(kept);
}

TEST_F(FurnitureTest, HeroesPushFlippedTablesIntoPits) {
    // The prefab is not placed in the room. It lends its push settings, so the test follows the
    // real hero's values.
    const auto* hero = Resources::Load<GameObject>("PlayerRogue")->GetComponent<SpeculativeRigidbody>();
    Ref<FlippableCover> table = Place<FlippableCover>("Props/Table", {9, 8});
    SpeculativeRigidbody* pusher = AddBody({7, 8.2f});
    pusher->CanPush = hero->CanPush;
    pusher->PushSpeedModifier = hero->PushSpeedModifier;
    // The velocity is set anew each frame because a collision may have taken it away. Unhindered,
    // 240 frames at 6 would cover 24 units, more than the room's width.
    auto push = [&] {
        for (int i = 0; i < 240; ++i) {
            pusher->Velocity = {6, 0};
            RunFrames();
        }
    };
    push();
    ASSERT_TRUE(table);
    EXPECT_LT(pusher->UnitRight(), 10);  // it stands fast
    table->Flip(Direction::EAST, false);
    push();
    EXPECT_FALSE(table);
    EXPECT_GT(pusher->UnitLeft(), 12);

    table = Place<FlippableCover>("Props/Table", {5, 10});  // at the wall
    pusher->transform()->SetPosition({3, 10});
    // Moving the transform alone does not bring the body along.
    pusher->Reinitialize();
    table->Flip(Direction::EAST, false);
    const float start = table->specRigidbody()->UnitLeft();
    push();
    // A table that touches the wall must slide along it and not get stuck.
    EXPECT_GT(table->specRigidbody()->UnitLeft(), start + 2);
    table->gameObject()->Destroy();

    table = Place<FlippableCover>("Props/Table", {5, 8});
    table->Flip(Direction::EAST, false);
    table->MoveTo({14.5f, 8.8f});  // pushed by the partner
    RunFrames(60);
    EXPECT_FALSE(table);
}

// Elsewhere one can go round them, or shoot them from afar.
TEST_F(FurnitureTest, FlippedTablesBreakWhereTheyWouldStopUpAPassage) {
    for (const bool isPassage : {false, true}) {
        Ref<FlippableCover> table = Place<FlippableCover>("Props/Table", {15, 8});
        SpeculativeRigidbody* pusher = AddBody({13, 8.2f});
        pusher->CanPush = true;
        table->Flip(Direction::EAST, false);
        // The marks on these cells are the one thing that differs between the rounds; the second
        // round writes over the first.
        for (int x = 15; x < 19; ++x)
            GameManager::Instance()->Dungeon()->data->GetCellSafe(x, 8)->isExitCell = isPassage;
        auto push = [&](int frames) {
            for (int i = 0; i < frames; ++i) {
                pusher->Velocity = {6, 0};
                RunFrames();
            }
        };
        Ref shot = GameObject::Instantiate(Resources::Load<GameObject>("Projectiles/Ember"), Vector2(17.5f, 9));
        // At speed 0 the shot hangs in the table's way. It is used up within 36 frames and must
        // not count as something that blocks the table for good.
        shot->GetComponent<Projectile>()->baseData.speed = 0;
        push(36);
        EXPECT_FALSE(shot);
        EXPECT_TRUE(table && !table->IsBroken()) << "a shot is soon gone";
        push(240);
        EXPECT_EQ(!table, isPassage);
        if (table) table->gameObject()->Destroy();
        pusher->gameObject()->Destroy();
    }
}

TEST_F(FurnitureTest, BarrelsRollUntilSomethingStopsThem) {
    auto* barrel = Place<KickableObject>("Props/Barrel", {10, 6});
    auto* pot = Place<MinorBreakable>("Props/Pot", {12, 6});
    Ref<MinorBreakable> kept = pot;
    barrel->Kick_Net({1, 0}, 1);
    EXPECT_EQ(barrel->specRigidbody()->Velocity, Vector2(6, 0));
    RunFrames(60);
    // The Ref is asked first, because a pot that is already gone cannot be asked whether it is
    // broken.
    EXPECT_TRUE(!kept || kept->IsBroken());
    float farthest = 0;
    for (int i = 0; i < 120; ++i) {
        RunFrames();
        farthest = std::max(farthest, barrel->specRigidbody()->UnitRight());
    }
    EXPECT_NEAR(farthest, 19, 0.1f);  // the wall
    // It touched the wall at 19 and came to rest 1.5 back from it, so it rebounds before it stops.
    EXPECT_NEAR(barrel->specRigidbody()->UnitRight(), 17.5f, 0.3f);
    EXPECT_EQ(barrel->specRigidbody()->Velocity, Vector2());
}

TEST_F(FurnitureTest, BarrelsTurnBackBeforePits) {
    // This row runs into the pit, whose edge at 13 the barrel reaches but does not cross.
    auto* barrel = Place<KickableObject>("Props/Barrel", {10, 9});
    barrel->Kick_Net({1, 0}, 1);
    float farthest = 0;
    for (int i = 0; i < 120; ++i) {
        RunFrames();
        farthest = std::max(farthest, barrel->specRigidbody()->UnitRight());
    }
    EXPECT_NEAR(farthest, 13, 0.1f);
    EXPECT_EQ(barrel->LastDirKicked(), IntVector2(-1, 0));
}
