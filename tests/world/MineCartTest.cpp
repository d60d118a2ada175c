/*
 * Sends carts, a bare mover and a platform along paths and checks whom they carry, let go, hurt or
 * push. The fixture loads the level and makes a looping path, and Place sets a cart on it. A mover
 * gets its path, room and start node before its first frame, so tests run a few frames before they
 * use it. After that they steer the hero with fed keys or direct calls and compare positions some
 * frames later.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/audio/AudioRecord.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "view/camera/CameraController.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

namespace {
class MineCartTest : public testing::Test {
protected:
    MineCartTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        hero = GameManager::Instance()->PrimaryPlayer();
        // The four corners make a rectangle of 8 by 6 units, so one round is 28 units long: right,
        // up, left and down again.
        path = New<SerializedPath>(IntVector2(24, 4));
        for (IntVector2 corner : {IntVector2(32, 4), IntVector2(32, 10), IntVector2(24, 10)}) path->AddPosition(corner);
        path->wrapMode = SerializedPathWrapMode::Loop;
    }

    // The path is shared and not copied here, so carts placed in one test run on the same rails. A
    // test that wants other rails has to replace the path before it calls this.
    MineCartController* Place(int node) {
        GameObject* cart = GameObject::Instantiate(OrvikResources::Load("Props/MineCart"));
        auto* mover = cart->GetComponent<PathMover>();
        mover->Path = path;
        mover->RoomHandler = GameManager::Instance()->Dungeon()->data->Entrance;
        mover->PathStartNode = node;
        return cart->GetComponent<MineCartController>();
    }
    static Vector2 PlaceOf(const Component* component) { return component->transform()->Position(); }

    PlayerController* hero;
    Ref<SerializedPath> path;
};
}  // namespace

// Everybody who rides pushes along the rails to go, and back to brake.
TEST_F(MineCartTest, TakesItsRiderAroundTheCornersAndHurtsWhoStandsThere) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    // He stands on the second leg, which climbs from (32, 4) to (32, 10), so the cart has to take
    // the corner before it can hit him.
    GameObject* wick = GameObject::Instantiate(OrvikResources::Load("Enemies/Wick"), Vector3(31.5f, 7));
    wick->GetComponent<AIActor>()->ConfigureOnPlacement(GameManager::Instance()->Dungeon()->data->Entrance);
    Vector2 start = PlaceOf(cart);
    // This is beside the cart at the first node. A cart's position lies half a unit to the left of
    // its node, hence 23.5 here and 31.5 on the leg at 32.
    hero->WarpToPoint({23.5f, 5.5f});
    cart->Interact(hero);
    EXPECT_TRUE(hero->IsInMinecart());
    EXPECT_TRUE(hero->IsCarriedOverPits.Value());

    // The key stays down for 190 frames in all, also while the rails lead up and no longer to the
    // right.
    InputFeed::Key(KeyCode::D, true);
    RunFrames(100);
    // On the leg that climbs only the height changes, so the value across can be compared exactly.
    EXPECT_EQ(PlaceOf(cart).x, 31.5f) << "past the first corner";
    // He is held by his feet at the cart's attach point, and may lag behind it by a tenth of a
    // unit at most.
    EXPECT_LT(Vector2::Distance(hero->specRigidbody()->UnitBottomCenter(), cart->attachTransform->Position()), 0.1f);
    RunFrames(30);
    EXPECT_TRUE(!wick || wick->GetComponent<HealthHaver>()->IsDead());
    RunFrames(60);
    InputFeed::Key(KeyCode::D, false);

    InputFeed::Key(KeyCode::E, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::E, false);
    RunFrames(20);
    EXPECT_FALSE(hero->IsInMinecart());
    EXPECT_EQ(cart->occupation, MineCartController::CartOccupationState::EMPTY);
    // The ride must not have ended where it began, or the cart might as well have stood still.
    EXPECT_NE(PlaceOf(cart), start);
    EXPECT_TRUE(hero->AcceptingAnyInput());
}

TEST_F(MineCartTest, HoldsNobodyWhenItSleeps) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    hero->WarpToPoint({23.5f, 5.5f});
    cart->Interact(hero);
    ASSERT_TRUE(hero->IsInMinecart());
    const Vector2 far(10, 10);
    // He is moved without the cart being told, so that the last check can see whether letting go
    // puts him somewhere else.
    hero->transform()->SetPosition(far);
    // No frame runs after this, so the cart has to give him back while it is being switched off.
    // Otherwise he would be left without input and bound to a cart that no longer updates.
    cart->gameObject()->SetActive(false);
    EXPECT_FALSE(hero->IsInMinecart() || hero->IsCarriedOverPits.Value());
    EXPECT_EQ(hero->CurrentInputState(), PlayerInputState::AllInput);
    EXPECT_EQ(PlaceOf(hero), far);
}

// A partner or a boss may have him fetched.
TEST_F(MineCartTest, LetsGoOfWhoeverIsTakenElsewhere) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    hero->WarpToPoint({23.5f, 5.5f});
    cart->Interact(hero);
    RunFrames(30);
    ASSERT_TRUE(hero->IsInMinecart());
    // This is the middle of the loop, three units from the nearest rails, so he can't be there by
    // riding.
    const Vector2 place(28, 7);
    hero->WarpToPoint(place);
    // The cart may take a few frames to notice that he is gone, but it must neither pull him back
    // nor keep his input.
    RunFrames(5);
    EXPECT_EQ(PlaceOf(hero), place);
    EXPECT_FALSE(hero->IsInMinecart());
    EXPECT_EQ(hero->CurrentInputState(), PlayerInputState::AllInput);
}

TEST_F(MineCartTest, OnePressDoesNotLeadFromCartToCart) {
    MineCartController *first = Place(0), *second = Place(0);
    RunFrames(5);
    // Both carts start on the same node. The second is moved two units ahead, where the hero gets
    // out within its reach.
    second->WarpToNearestPointOnPath({26, 4});
    hero->WarpToPoint({23.5f, 5.5f});
    first->Interact(hero);
    RunFrames(20);
    // This one press takes him out of the first cart. If it were also read as a wish to board, he
    // would sit in the second one at once.
    InputFeed::Key(KeyCode::E, true);
    RunFrames(2);
    InputFeed::Key(KeyCode::E, false);
    RunFrames(5);
    EXPECT_FALSE(hero->IsInMinecart());
    EXPECT_EQ(second->occupation, MineCartController::CartOccupationState::EMPTY);
}

TEST_F(MineCartTest, ItsRiderRollsOutWithoutWaitingForADirection) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    hero->WarpToPoint({23.5f, 5.5f});
    cart->Interact(hero);
    RunFrames(30);
    InputFeed::Key(KeyCode::W, true);
    InputFeed::MouseButton(1, true);
    // Just one frame runs, so the sounds checked below are those of the frame in which he left.
    RunFrames();
    EXPECT_TRUE(hero->IsRizovOriving());
    EXPECT_FALSE(hero->IsInMinecart());
    for (const PostedSound& sound : AudioRecord::LastFrame()) EXPECT_NE(sound.event, "Play_CHR_roll_wait_01");
}

// Else it would come to stand around him, and look as if he sat in it again. Who jumps off to the side sends it on.
TEST_F(MineCartTest, BrakesBehindARiderWhoRollsOutForwards) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    struct {
        KeyCode roll;
        // Both bounds are exclusive and count in units.
        float least, most;  // how far it rolls on
    } const cases[] = {{KeyCode::D, 0.1f, 1.5f}, {KeyCode::W, 2, 9}};
    for (const auto& way : cases) {
        // One cart serves both cases, so it has to go back to the first node before he boards
        // again.
        cart->GetComponent<PathMover>()->WarpToStart();
        hero->WarpToPoint({23.5f, 5.5f});
        cart->Interact(hero);
        InputFeed::Key(KeyCode::D, true);
        // This gives the cart speed to the right. A roll with D then goes the way it is moving,
        // and one with W goes off to its side.
        RunFrames(35);
        InputFeed::Key(KeyCode::D, false);
        InputFeed::Key(way.roll, true);
        InputFeed::MouseButton(1, true);
        RunFrames();
        InputFeed::MouseButton(1, false);
        InputFeed::Key(way.roll, false);
        ASSERT_FALSE(hero->IsInMinecart());
        // The distance is a straight line from where he left, not the way along the rails. After a
        // roll forwards it has to stay below 1.5, after one to the side it lies between 2 and 9.
        const Vector2 left = PlaceOf(cart);
        RunFrames(120);
        const float distance = Vector2::Distance(PlaceOf(cart), left);
        EXPECT_TRUE(distance > way.least && distance < way.most) << distance;
        // Holds for both cases: the cart must not end up around him.
        EXPECT_GT(Vector2::Distance(hero->specRigidbody()->UnitCenter(), cart->specRigidbody()->UnitCenter()), 1.5f);
    }
}

TEST_F(MineCartTest, LetsItsRiderWalkAwayFromAChestBesideTheRails) {
    MineCartController* cart = Place(0);
    RunFrames(5);
    GameObject::Instantiate(LoadTemplate(R"(
name: Chest
components:
  - SpeculativeRigidbody:
      PixelColliders: [{CollisionLayer: HighObstacle, ColliderGenerationMode: Manual, ManualWidth: 96, ManualHeight: 9}]
)"),
                            {21, cart->specRigidbody()->UnitTopRight().y + 0.0625f, 0});
    // Interact takes him in from wherever he stands, so he isn't brought to the cart first.
    cart->Interact(hero);
    RunFrames(20);
    cart->Evacuate();
    // Read after he has been let out, so the way from the cart to the ground doesn't count as
    // walking.
    const float before = PlaceOf(hero).y;
    InputFeed::Key(KeyCode::S, true);
    RunFrames(40);
    InputFeed::Key(KeyCode::S, false);
    // Were he put down inside the chest's collider he would be stuck, and forty frames of walking
    // down would not take him a whole unit.
    EXPECT_LT(PlaceOf(hero).y, before - 1);
}

TEST_F(MineCartTest, LeavesNobodyInTheWallAboveTheRails) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // Climbs column 24 to the first wall. The rails then lie in the row right below it: with a
    // wall at 15 they would run at 14.
    int top = 10;
    while (!floor.isWall(24, top)) ++top;
    // Nodes count from the room's corner while the wall was found in cells of the floor, so the
    // corner is taken off both nodes.
    const IntVector2 corner = floor.Entrance->area->basePosition;
    path = New<SerializedPath>(IntVector2(24, top - 1) - corner);
    path->AddPosition(IntVector2(32, top - 1) - corner);
    MineCartController* cart = Place(0);
    RunFrames(5);
    // He is let out once plainly and once rolling, and boards the same cart again for the second
    // round.
    for (bool rolls : {false, true}) {
        cart->Interact(hero);
        ASSERT_TRUE(hero->IsInMinecart());
        RunFrames(20);
        cart->Evacuate(rolls);
        // Checked before another frame can push him out of a wall.
        EXPECT_FALSE(PhysicsEngine::Instance()->OverlapCast(hero->specRigidbody(), nullptr, true, false)) << rolls;
        RunFrames(60);
    }
}

TEST_F(MineCartTest, PushesOtherCarts) {
    // Node 1 is the corner at (32, 4), so the second cart waits eight units ahead of the first.
    MineCartController *first = Place(0), *second = Place(1);
    RunFrames(30);
    Vector2 before = PlaceOf(second);
    // Lets the cart drive with nobody in it.
    first->ForceActive = true;
    RunFrames(120);
    EXPECT_GT(Vector2::Distance(before, PlaceOf(second)), 2);
    // Pushing must not leave them stuck together once the second one has been sent off.
    EXPECT_FALSE(first->specRigidbody()->IsTouching(second->specRigidbody()));
}

TEST_F(MineCartTest, ComeOutOfTheirShedAndPassThroughIt) {
    CellArea& area = *GameManager::Instance()->Dungeon()->data->Entrance->area;
    if (!area.runtimePrototypeData)
        area.runtimePrototypeData = New<RuntimePrototypeRoomData>(New<PrototypeDungeonRoom>());
    // The shed is given no path of its own here. The room's list is replaced, so the fixture's
    // loop is the only one it holds.
    area.runtimePrototypeData->paths = {path};
    GameObject::Instantiate(OrvikResources::Load("Props/CartShed"), Vector3(23, 4));
    // Long enough for three carts to come out one after the other and go round through the shed.
    RunFrames(900);
    std::vector<MineCartController*> carts = FindAll<MineCartController>();
    ASSERT_EQ(carts.size(), 3);
    for (const MineCartController* cart : carts) {
        Vector2 before = PlaceOf(cart);
        // Frames run within the loop, so each cart is measured over its own stretch of twenty.
        // More than a unit in that time means that it isn't held up at the shed or by another
        // cart.
        RunFrames(20);
        EXPECT_GT(Vector2::Distance(PlaceOf(cart), before), 1);
    }
}

TEST_F(MineCartTest, PathsGoToAndFroOrEnd) {
    auto* body = GameObject::Create("Mover")->AddComponent<SpeculativeRigidbody>();
    body->PixelColliders = {PixelCollider::CreateRectangle(CollisionLayer::LowObstacle, 0, 0, 8, 8)};
    body->CollideWithTileMap = false;
    auto* mover = body->gameObject()->AddComponent<PathMover>();
    // Leaves one leg from (24, 4) to (32, 4). At a speed of 8 it takes a second, and the delay at
    // its end another half, so the 75 frames below have to end within that wait.
    path->nodes.resize(2);
    path->nodes[1].delayTime = 0.5f;
    path->wrapMode = SerializedPathWrapMode::PingPong;
    path->overrideSpeed = 8;
    mover->Path = path;
    mover->RoomHandler = GameManager::Instance()->Dungeon()->data->Entrance;
    RunFrames(75);
    EXPECT_EQ(PlaceOf(mover), Vector2(32, 4)) << "it waits at the end";
    mover->gameObject()->SetActive(false);  // as its room does when nobody is near
    RunFrames(5);
    // After it wakes, it has to end its wait and turn back rather than stand there for good.
    mover->gameObject()->SetActive(true);
    RunFrames(30);
    EXPECT_LT(PlaceOf(mover).x, 31.5f);

    // The other way round it comes back to where it was.
    mover->SetPathSpeed(-8);
    // It was on its way from node 1 to node 0, so the negative speed makes node 1 its goal again.
    EXPECT_EQ(mover->CurrentIndex(), 1);
    // The point lies two units above the leg and is dropped straight onto it.
    mover->WarpToNearestPoint({24.2f, 6});
    EXPECT_LT(Vector2::Distance(PlaceOf(mover), {24.2f, 4}), 0.01f);
    // Node 0 is the nearest point here, but the mover is set down one unit along the leg, at 25
    // instead of 24.
    mover->WarpToNearestPoint({24, 4.5f});
    EXPECT_EQ(PlaceOf(mover), Vector2(25, 4)) << "not on the node itself";

    // The mover reads the same path object, so the change reaches it while it is under way.
    path->wrapMode = SerializedPathWrapMode::Once;
    path->nodes[1].delayTime = 0;
    mover->SetPathSpeed(8);
    RunFrames(150);
    // At the end of such a path the body has to stop and leave path mode, or it would go on at its
    // last speed.
    EXPECT_EQ(body->Velocity, Vector2());
    EXPECT_FALSE(body->PathMode);
}

TEST_F(MineCartTest, PlatformsCarryOverPits) {
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    path->nodes = {{IntVector2(16, 7)}, {IntVector2(20, 7)}};  // over the pit of the level
    path->wrapMode = SerializedPathWrapMode::PingPong;
    GameObject* platform = GameObject::Instantiate(OrvikResources::Load("Props/Platform"));
    auto* mover = platform->GetComponent<PathMover>();
    mover->Path = path;
    mover->RoomHandler = floor.data->Entrance;
    RunFrames(3);
    // The platform has only just left (16, 7), so this is on top of it, with the pit beneath.
    hero->WarpToPoint({17, 8});
    RunFrames(30);
    // Where he stands relative to the platform. If it carries him, this stays the same while both
    // move.
    Vector2 onPlatform = PlaceOf(hero) - PlaceOf(mover);
    RunFrames(60);
    EXPECT_FALSE(hero->IsFalling());
    EXPECT_LT(Vector2::Distance(PlaceOf(hero) - PlaceOf(mover), onPlatform), 0.1f);
    // Shows that the platform has really moved, as a still one would also keep him in his place.
    EXPECT_GT(PlaceOf(mover).x, 18);
    // It covered this point at the start, so platforms have to be looked up where they are now.
    EXPECT_TRUE(floor.GetPlatformsAt({16.5f, 8, 0}).empty());
    EXPECT_EQ(floor.GetPlatformsAt(PlaceOf(hero)).size(), 1u);
    // With the platform gone he has to fall, which proves that it alone held him up before.
    platform->Destroy();
    RunFrames(10);
    EXPECT_TRUE(hero->IsFalling());
}
