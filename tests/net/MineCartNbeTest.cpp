/*
 * Drives a mine cart from both ends of the connection within one process. The fixture starts a
 * host, loads a level and spawns a cart on a short path, with the network object that belongs to
 * it. A guest's input is then handed to that object by hand, and the role is switched to guest
 * where the receiving side is tested. Each such test switches it back, as the fixture disconnects
 * as the host.
 */
#include "net/MineCartNbe.h"

#include "SessionFixture.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "engine/input/Input.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetProcessMgr.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/carts/PathMover.h"

namespace {
// A host with a cart, whose guest is somewhere else: what he says comes from the test.
struct MineCartNbeTest : SessionFixture {
    MineCartController* cart = nullptr;
    MineCartNbe* nbe = nullptr;

    MineCartNbeTest() : SessionFixture(1) {
        TakeSeat(1);
        StartWorld();
        GameNetPortal::Instance()->StartHost("127.0.0.1", kPort);
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        // A straight track of eight cells, from x 24 to x 32.
        auto path = New<SerializedPath>(IntVector2(24, 4));
        path->AddPosition({32, 4});
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Props/MineCart"));
        auto* mover = object->GetComponent<PathMover>();
        mover->Path = path;
        mover->RoomHandler = GameManager::Instance()->Dungeon()->data->Entrance;
        cart = object->GetComponent<MineCartController>();
        GameNetPortal::Instance()->NetProcessMgr->SendSpawnMineCart(0, 0, cart, {}, -1, -1, true);
        RunFrames(5);
        // Finds the network object by the cart's id, which it has after the spawning and a few
        // frames. If none is found the pointer stays null, which the first test asserts against.
        MineCartNbe::TryGetMineCartNbe(cart->NetObjectId, nbe);
    }
    ~MineCartNbeTest() override { GameNetPortal::Instance()->RequestDisconnect(); }
};
}  // namespace

TEST_F(MineCartNbeTest, TheGuestGetsOutByOnePressAndStaysSeatedNextTime) {
    ASSERT_TRUE(nbe);
    cart->NetInteract();
    EXPECT_FALSE(cart->Rider()) << "he has left meanwhile";

    auto* guest = GameObject::Instantiate(OrvikResources::Load("PlayerRogue"))->GetComponent<PlayerController>();
    // The guest has to be in the list of all players before the cart can seat him; the same call
    // above seated nobody.
    guest->PlayerIDX = -1;
    NetCreateDestroyPlayerProcess::DirectInstance->AllPlayers.emplace_back(guest);
    RunFrames(2);
    cart->NetInteract();
    EXPECT_EQ(cart->Rider(), guest);
    EXPECT_EQ(nbe->whoInMineCart, 2);
    RunFrames(5);

    // Two messages in one frame.
    nbe->Hear({.RecordWasPressed = true, .RecordMoveVector = {1, 0, 0}});
    // This one carries no press and must not wipe out the press of the message before it.
    nbe->Hear({.RecordMoveVector = {1, 0, 0}});
    RunFrames(2);
    EXPECT_FALSE(cart->Rider());

    // The cart is empty now. Were this press kept, it would throw the guest out as soon as he sits
    // down again, so ten frames are given for that to show.
    nbe->Hear({.RecordWasPressed = true});  // too late
    cart->NetInteract();
    RunFrames(10);
    EXPECT_EQ(cart->Rider(), guest);

    // Nobody sits down beside him.
    cart->Interact(GameManager::Instance()->PrimaryPlayer());
    EXPECT_FALSE(GameManager::Instance()->PrimaryPlayer()->IsInMinecart());
}

// By the host's word, as everybody; but only the living roll out of it.
TEST_F(MineCartNbeTest, ADeadGuestJustLeavesIt) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    InputFeed::Key(KeyCode::A, true);
    // The living one comes first, because the health of zero isn't restored afterwards.
    for (bool isDead : {false, true}) {
        cart->BecomeOccupied(player);
        RunFrames(2);
        if (isDead) player->healthHaver()->ForceSetCurrentHealth(0);
        // The rider's leaving is applied as on a guest, who takes the host's word for it.
        Network::SetRole(false, true);
        nbe->ApplyRider(false, 0);
        Network::SetRole(true, true);
        EXPECT_FALSE(player->IsInMinecart());
        EXPECT_EQ(player->IsRizovOriving(), !isDead);
        // Ends the roll of the first round, which would otherwise still count in the second.
        player->ForceStopBrindlecrest();
    }
}

TEST_F(MineCartNbeTest, TheGuestSeesItRoll) {
    Network::SetRole(false, true);
    const spkSpriteAnimator& animator = *cart->spriteAnimator();
    const Vector2 start = cart->transform()->Position();
    int lastFrame = 0;
    for (int i = 0; i < 30; ++i) {
        // The target runs ahead by 0.1 a frame and ends at 2.9. The cart may lag behind it, but
        // has to pass 1.5.
        nbe->target = start + Vector2(0.1f * static_cast<float>(i), 0);
        cart->SetAnimation(cart->HorizontalAnimationName, 1);  // as the host says in each frame
        RunFrames();
        // The highest frame is kept, since a looping clip may be at its first one again when the
        // loop ends.
        lastFrame = std::max(lastFrame, animator.CurrentFrame());
    }
    EXPECT_GT(lastFrame, 0);
    EXPECT_GT(cart->transform()->Position().x, start.x + 1.5f);
    // Nobody names the animation any more, so it has to stop by itself.
    RunFrames(60);
    EXPECT_FALSE(animator.Playing());
    Network::SetRole(true, true);
}
