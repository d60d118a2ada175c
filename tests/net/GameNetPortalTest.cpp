/*
 * Checks what the portal's static questions answer as the network role, the session's objects and
 * its mode change. The role is set directly, without a connection. Multiplayer mode needs a living
 * portal, a process manager in it and that manager's flag, which are added one after another. The
 * last test compares the resource pack with the index table of the session's prefab.
 */
#include "net/GameNetPortal.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/content/Pack.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "run/OrvikResources.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/carts/MineCartController.h"

TEST(GameNetPortalTest, TellsWhichPartThisPeerPlays) {
    struct {
        bool isServer, isClient;
        bool isHost, isVice, isRunning;
    } cases[] = {{false, false, false, false, false},
                 {true, true, true, false, true},
                 {false, true, false, true, true},
                 {true, false, false, false, true}};
    // A server that is no client is neither host nor vice, yet it counts as running: true, false
    // gives false, false, true.
    for (const auto& peer : cases) {
        Network::SetRole(peer.isServer, peer.isClient);
        EXPECT_EQ(GameNetPortal::IsHostClient(), peer.isHost);
        EXPECT_EQ(GameNetPortal::IsViceClient(), peer.isVice);
        EXPECT_EQ(GameNetPortal::NetWorkManagerIsOK(), peer.isRunning);
    }
    // The role is shared by all tests of the process, so it goes back to none.
    Network::SetRole(false, false);
}

TEST(GameNetPortalTest, IsInMultiplayerModeWhileItsSessionRuns) {
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());

    GameNetPortal* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
    GameObject::Create("Second")->AddComponent<GameNetPortal>();
    // The frames let the second portal vanish; the first stays the instance.
    RunFrames();
    EXPECT_EQ(GameNetPortal::Instance(), portal);
    EXPECT_EQ(FindObject("Second"), nullptr);
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());

    portal->NetProcessMgr = New<NetProcessMgr>();
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
    portal->NetProcessMgr->IsMultiPlayerMode = true;
    EXPECT_TRUE(GameNetPortal::IsMultiplayerMode());
    EXPECT_FALSE(GameNetPortal::IsNet_2_Player_Game());  // there is no room

    portal->gameObject()->Destroy();
    RunFrames();
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
}

// Works for whatever type has named prefabs in the pack; an index below zero means that the table
// lacks the name.
template <class Thing>
static void ExpectIndices(const NetResource& resource) {
    for (const Thing* thing : Pack::Open("orvik_resources_001")->LoadEach<Thing>())
        EXPECT_GE(resource.GetIndexByName(thing->Name()), 0) << thing->Name() << " would be missing on a guest's floor";
}

TEST(GameNetPortalTest, KnowsAllTablesBarrelsAndCarts) {
    const auto* resource = OrvikResources::Load("Session/Session")->GetComponent<NetResource>();
    ExpectIndices<FlippableCover>(*resource);
    ExpectIndices<KickableObject>(*resource);
    ExpectIndices<MineCartController>(*resource);
}
