/*
 * Throws small objects about in a walled room with a pit and checks where they come to rest or
 * whether they are lost. A piece is placed, runs one frame, gets its force and its starting height
 * from Trigger, and then moves by itself while the test runs frames. The drawn position includes
 * the height, so the tests tell it apart from the point on the ground below. Pieces that can
 * vanish are held in a Ref, which turns false when they are destroyed.
 */
#include "world/debris/DebrisObject.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"
#include "engine/scene/Pool.h"
#include "items/BasicStatPickup.h"
#include "items/loot/LootEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "showroom/HandMadeRoom.h"
#include "world/debris/WaftingDebrisObject.h"

namespace {
// Its velocity can be watched.
class WatchedDebris : public DebrisObject {
public:
    Vector3 Velocity() const { return m_velocity; }
};
CLASS(WatchedDebris, DebrisObject);

class WatchedPaper : public WaftingDebrisObject {
public:
    Vector3 Velocity() const { return m_velocity; }
};
CLASS(WatchedPaper, WaftingDebrisObject);

// Of small pieces, in a room whose middle is a pit.
struct DebrisObjectTest : testing::Test {
    DebrisObjectTest() {
        HandMadeRoom* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        // The last row is y = 0. Floor lies at y = 1 and y = 4, the pit covers x from 4 to 8 and y
        // from 2 to 4, and the two upper rows make a wall with a face.
        room->rows = {"############", "############", "#..........#", "#...oooo...#",
                      "#...oooo...#", "#..........#", "############"};
        room->Build();
    }

    template <class T = WatchedDebris>
    static T* Place(float x, float y) {
        T* debris = GameObject::Create("Shard")->AddComponent<T>();
        debris->transform()->SetPosition({x, y, 0});
        // One frame passes before the caller gets the piece, so that it has started before Trigger
        // is called.
        RunFrames();
        return debris;
    }
};
}  // namespace

TEST_F(DebrisObjectTest, FliesBouncesAndLands) {
    WatchedDebris* shard = Place(2, 1.5f);
    // The handlers are template arguments and cannot capture, so they count in statics, which are
    // reset for a repeated run.
    static int s_bounces, s_landings;
    s_bounces = s_landings = 0;
    shard->OnBounced.Add<+[](DebrisObject*) { ++s_bounces; }>();
    shard->OnGrounded.Add<+[](DebrisObject*) { ++s_landings; }>();
    shard->Trigger({2, 0, 0}, 1);
    // This call must change nothing: the speed of 1 after the bounce is half of the first 2 and
    // has nothing of the -9.
    shard->Trigger({-9, 0, 0}, 1);  // it flies already
    EXPECT_FALSE(shard->IsStatic());
    // Height 1 is taken off the drawn y of 1.5, which puts the ground point at 0.5, inside the
    // lower wall. Moving the piece to 2.5 and initializing its position again brings the ground
    // point to 1.5, where it later lands.
    EXPECT_NEAR(shard->UnadjustedDebrisPosition().y, 0.5f, 1e-4f);
    shard->transform()->SetPosition({2, 2.5f, 0});
    shard->ForceReinitializePosition();

    // The loop stops at the first bounce, because a later one would lower the speeds again before
    // they are compared.
    for (int i = 0; i < 60 && s_bounces == 0; ++i) RunFrames();
    // The fall from 1 unit took 0.45 s and ended with 4.5 units a second; half of that is left.
    EXPECT_EQ(s_bounces, 1);
    EXPECT_NEAR(shard->Velocity().x, 1, 0.01f);
    EXPECT_NEAR(shard->Velocity().z, 2.25f, 0.15f);
    RunFrames(60);
    EXPECT_EQ(s_landings, 1);
    EXPECT_TRUE(shard->IsStatic());
    EXPECT_NEAR(shard->transform()->Position().y, 1.5f, 0.1f);

    float restingX = shard->transform()->Position().x;
    // A new push wakes a piece that already lies still, and its second landing is reported like
    // the first.
    shard->ApplyVelocity({3, 0});
    RunFrames(120);
    EXPECT_GT(shard->transform()->Position().x, restingX + 0.5f);
    EXPECT_TRUE(shard->IsStatic());
    EXPECT_EQ(s_landings, 2);
}

TEST_F(DebrisObjectTest, MeetsWallsAndPits) {
    struct Case {
        const char* what;
        Vector2 from;
        Vector3 force;
        float height;
        bool isLost;
        Vector2 least, most;  // where it ends otherwise
    };
    const Case cases[] = {
        {"comes back from a side wall", {2, 1.5f}, {-6, 0, 2}, 0.5f, false, {1, 1}, {4, 2}},
        {"comes back from the face of a wall", {2, 4.5f}, {0, 6, 0}, 0.5f, false, {1, 1}, {3, 5}},
        {"falls into the pit", {6, 3}, {0, 0, 0}, 0.5f, true, {}, {}},
        {"flies over the pit", {3.5f, 3}, {9, 0, 5}, 0.5f, false, {8, 2}, {11, 4}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // The table gives ground points, so the height is added to y: from 1.5 with height 0.5 the
        // piece is drawn at 2.
        Ref<WatchedDebris> shard = Place(c.from.x, c.from.y + c.height);
        shard->Trigger(c.force, c.height);
        RunFrames(150);
        EXPECT_EQ(!shard, c.isLost);
        // A lost piece has no position left to read, and its bounds in the table are empty.
        if (!shard) continue;
        EXPECT_TRUE(shard->IsStatic());
        Vector3 place = shard->UnadjustedDebrisPosition();
        EXPECT_TRUE(place.x >= c.least.x && place.y >= c.least.y) << place.x << ", " << place.y;
        EXPECT_TRUE(place.x <= c.most.x && place.y <= c.most.y) << place.x << ", " << place.y;
    }
}

TEST_F(DebrisObjectTest, FallsIntoBodiesThatStandForPits) {
    GameObject* hole = GameObject::Instantiate(LoadTemplate(R"(
        components:
          - SpeculativeRigidbody:
              PixelColliders: [{CollisionLayer: LowObstacle, ColliderGenerationMode: Manual, ManualWidth: 16, ManualHeight: 16}]
          - DebrisRigidbodyInterface: {IsPit: true})"));
    // At 16 pixels to a unit the body covers x from 2 to 3 and y from 1 to 2. The ground point of
    // the first piece, 2.5 and 1.5, is inside it; that of the second is on plain floor.
    hole->transform()->SetPosition({2, 1, 0});
    Ref<WatchedDebris> lost = Place(2.5f, 2), kept = Place(8.5f, 2);
    lost->Trigger({}, 0.5f);
    kept->Trigger({}, 0.5f);
    RunFrames(150);
    EXPECT_FALSE(lost);
    EXPECT_TRUE(kept);
}

TEST_F(DebrisObjectTest, PickupsStayOutOfPitsAndApart) {
    auto place = [](float x, float y) {
        GameObject* item = GameObject::Create("Item");
        item->AddComponent<BasicStatPickup>();
        item->transform()->SetPosition({x, y, 0});
        return item->AddComponent<DebrisObject>();
    };
    // The first item starts one unit left of the pit and is thrown towards it. The other two lie
    // one unit apart and have to move until about 1.5 units separate them.
    Ref<DebrisObject> thrown = place(3, 3.5f), first = place(2, 1.5f), second = place(3, 1.5f);
    RunFrames();
    EXPECT_TRUE(thrown->IsPickupObject());
    thrown->Trigger({5, 0, 1}, 0.5f);
    first->Trigger({}, 0.1f);
    second->Trigger({}, 0.1f);
    RunFrames(300);
    ASSERT_TRUE(thrown);
    // The left edge of the pit is at x = 4, so the item was stopped or turned back before it.
    EXPECT_LT(thrown->UnadjustedDebrisPosition().x, 4);
    EXPECT_GE(second->transform()->Position().x - first->transform()->Position().x, 1.49f);
}

// The pit is 4 to 8, 2 to 4, and what he drops begins at his belt.
TEST_F(DebrisObjectTest, NobodyLosesWhatHeDropsBesideAPit) {
    GameObject* lantern = OrvikResources::Load("Items/DeadLantern");
    // The feet are just outside each edge of the pit. From the two points below it, the added 0.65
    // puts the start over the pit: 1.6 becomes 2.25, and the pit begins at 2.
    for (const Vector2 feet :
         {Vector2(3.9f, 3), Vector2(8.1f, 3), Vector2(6, 4.1f), Vector2(6, 1.9f), Vector2(6, 1.6f)})
        for (const Vector2 way : {Vector2(0, 1), Vector2(1, 0), Vector2(0, -1), Vector2(-1, 0)}) {
            const Ref<DebrisObject> dropped =
                LootEngine::SpawnItem(lantern, feet + Vector2(0, 0.65f), way, 4, true, false, false);
            RunFrames(150);
            ASSERT_TRUE(dropped) << feet.x << "," << feet.y << " to " << way.x << "," << way.y;
            // The drop is removed at once, so that the next one starts without another pickup
            // lying near it.
            dropped->gameObject()->DestroyNow();
        }
}

// Whoever took it would hold something that is gone in a moment, and the next change of his things ended the game.
TEST_F(DebrisObjectTest, NobodyTakesWhatSinksInAPit) {
    GameObject* item = GameObject::Create("Item");
    const Ref<BasicStatPickup> pickup = item->AddComponent<BasicStatPickup>();
    item->transform()->SetPosition({6, 3, 0});
    auto* debris = item->AddComponent<DebrisObject>();
    RoomHandler::unassignedInteractableObjects.emplace_back(pickup.Get());
    RunFrames();
    debris->Trigger({}, 0.1f);
    // Waiting ends in the frame in which the list becomes empty. The pickup has to exist still at
    // that moment, which shows that it leaves the list before it is destroyed.
    for (int i = 0; i < 60 && !RoomHandler::unassignedInteractableObjects.empty(); ++i) RunFrames();
    EXPECT_TRUE(RoomHandler::unassignedInteractableObjects.empty());
    EXPECT_TRUE(pickup) << "it still sinks";
    RunFrames(60);
    EXPECT_FALSE(pickup);
}

TEST_F(DebrisObjectTest, FerriesTakeAlongWhatIsPushedOnThem) {
    auto* ferry = GameObject::Create("Ferry")->AddComponent<SpeculativeRigidbody>();
    ferry->transform()->SetPosition({4, 2});
    ferry->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::MovingPlatform, 0, 0, 32, 32)};
    ferry->Initialize();
    // Each cell of the pit names the ferry, so the lookup finds it both before and after it moves
    // by two units.
    for (int x = 4; x < 8; ++x)
        for (int y = 2; y < 4; ++y) GameManager::Instance()->Dungeon()->data->GetCellSafe(x, y)->platforms = {ferry};
    GameObject* item = GameObject::Create("Item");
    item->AddComponent<BasicStatPickup>();
    item->transform()->SetPosition({5, 3, 0});
    const Ref<DebrisObject> debris = item->AddComponent<DebrisObject>();
    RunFrames();
    debris->Trigger({}, 0.1f);
    RunFrames(60);
    ferry->transform()->SetPosition({6, 2});
    ferry->Reinitialize();
    RunFrames(2);
    // A small push after the ferry has moved must not cost the item its hold. It started at x = 5
    // and is expected at 5 + 2 = 7.
    debris->ApplyFrameVelocity({0, 0.1f});
    RunFrames(60);
    ASSERT_TRUE(debris);
    EXPECT_NEAR(debris->transform()->Position().x, 7, 0.2f);
}

TEST_F(DebrisObjectTest, PaperRisesAndSways) {
    auto* paper = Place<WatchedPaper>(2, 2.5f);
    paper->Trigger({1, 0, 2}, 0.5f);
    RunFrames();
    // Within one frame the sideways speed has grown from 1 to about 2.5 and the upward speed from
    // 2 to about 8.
    EXPECT_NEAR(paper->Velocity().x, 2.5f, 0.2f);
    EXPECT_NEAR(paper->Velocity().z, 8, 0.6f);
    RunFrames(30);
    EXPECT_GT(paper->UnadjustedDebrisPosition().z, 1.5f);
    // Both start at zero, so the checks below pass only if the paper moved to the left and to the
    // right while it fell.
    float least = 0, most = 0;
    for (int i = 0; i < 300 && !paper->IsStatic(); ++i) {
        RunFrames();
        least = std::min(least, paper->Velocity().x);
        most = std::max(most, paper->Velocity().x);
    }
    EXPECT_LT(least, -0.5f);
    EXPECT_GT(most, 0.5f);
}

// On the floor nobody may take a case for a bullet; the next one that flies shines again.
TEST_F(DebrisObjectTest, SpentCasesLieDark) {
    Pool* cases = Pool::Of(Resources::Load<GameObject>("Debris/Casing"));
    for (int life = 0; life < 2; ++life) {
        GameObject* spent = cases->Take({2, 2.5f, 0});
        auto* picture = spent->GetComponent<spkBaseSprite>();
        spent->GetComponent<DebrisObject>()->Trigger({0.5f, 0, 0}, 0.5f);
        EXPECT_EQ(picture->GetCurrentSpriteDef()->name, "casing") << life;
        RunFrames(120);
        EXPECT_EQ(picture->GetCurrentSpriteDef()->name, "casing_spent") << life;
        // Giving the case back lets the second round take one that has already lain dark, and its
        // picture must be bright again.
        cases->GiveBack(spent);
    }
}
