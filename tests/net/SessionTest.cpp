#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "../TestMain.h"
#include "engine/content/JsonRecords.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/SocketTransport.h"
#include "engine/scene/Scene.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/ServerNetPortal.h"
#include "net/TransportPicker.h"
#include "run/OrvikResources.h"

namespace {

// A host and a client in two processes: each is a whole program with a world of its own.
struct SessionTest : testing::Test {
    int port = 20000 + getpid() % 20000;
    int m_door[2];

    SessionTest() { EXPECT_EQ(pipe(m_door), 0); }
    ~SessionTest() override {
        close(m_door[0]);
        close(m_door[1]);
    }

    static void StartWorld() {
        GameObject::Instantiate(OrvikResources::Load("Session/Session"));
        RunFrames();
    }
    template <class Condition>
    static bool Wait(Condition isMet) {
        for (int i = 0; i < 4000; ++i) {
            if (isMet()) return true;
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
        return false;
    }
    // Plays the client's part in another process, before this one has a world. A late one joins when it is let in.
    template <class Part>
    pid_t StartClient(Part part, bool isLate = false) {
        pid_t child = fork();
        if (child != 0) return child;
        char letIn;
        if (isLate) EXPECT_EQ(read(m_door[0], &letIn, 1), 1);
        StartWorld();
        NetworkManager* manager = NetworkManager::Singleton();
        manager->Transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
        As<SocketTransport>(manager->Transport)->SetConnectionData("127.0.0.1", static_cast<uint16_t>(port));
        ClientNetPortal::Instance()->StartClient();
        part();
        _exit(HasFailure());
    }
    static void ExpectSuccess(pid_t child) {
        int status = 0;
        EXPECT_TRUE(Wait([&] { return waitpid(child, &status, WNOHANG) == child; }));
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);
    }
    void StartHost() {
        StartWorld();
        GameNetPortal::Instance()->StartHost("127.0.0.1", port);
        RunFrames(2);
    }
};

}  // namespace

TEST_F(SessionTest, PeersKnowEachOtherAndHearOfEvents) {
    pid_t child = StartClient([] {
        EXPECT_TRUE(Wait([] { return GameNetPortal::IsMultiplayerMode() && ClientBaseNbe::HasPlayerNbe(); }));
        EXPECT_TRUE(GameNetPortal::IsViceClient());
        EXPECT_EQ(Network::LocalClientId(), 1u);
        EXPECT_TRUE(Wait([] { return ServerBaseNbe::Instance() && ClientBaseNbe::GetClientBaseNbe(0); }));
        // The host's level change, then its end.
        EXPECT_TRUE(Wait([] { return GameNetPortal::Instance()->NetProcessMgr->GetLevelSeed() == 4711; }));
        ClientBaseNbe::OwnerInstance->PlayerStateNbe->SetRemotePlayerHandleState(RemotePlayerHandleState::OpenMap);
        ClientBaseNbe::OwnerInstance->NeedVerifyRemotePlayerServerRpc();
        EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
    });
    StartHost();
    ASSERT_TRUE(GameNetPortal::IsHostClient());
    EXPECT_TRUE(
        Wait([] { return ClientBaseNbe::GetClientBaseNbe(1) && ClientBaseNbe::GetClientBaseNbe(1)->PlayerStateNbe; }));
    EXPECT_EQ(ServerNetPortal::Instance()->GetOtherCrp(0), (ClientTargets{{1}}));
    EXPECT_EQ(ServerNetPortal::Instance()->GetSelfCrp(1), (ClientTargets{{1}}));

    LevelChange change;
    change.seed = 4711;
    RunFrames(5);
    ClientBaseNbe::OwnerInstance->OnLevelChangeClientRpc(change, {});
    EXPECT_TRUE(Wait([] { return ClientBaseNbe::NeedVerifyRemotePlayer; }));
    ClientBaseNbe::NeedVerifyRemotePlayer = false;

    ExpectError("Only the owner can invoke a ServerRpc that requires ownership!");
    ClientBaseNbe::GetClientBaseNbe(1)->NeedVerifyRemotePlayerServerRpc();

    GameNetPortal::Instance()->RequestDisconnect();
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
    ExpectSuccess(child);
    EXPECT_FALSE(Network::IsServer());
}

TEST_F(SessionTest, AThirdPlayerIsRefused) {
    pid_t second = StartClient([] {
        EXPECT_TRUE(Wait([] { return Network::LocalClientId() != 0; }));
        EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
    });
    pid_t third = StartClient(
        [] {
            EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
            EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
        },
        true);
    StartHost();
    auto clientCount = [] { return NetworkManager::Singleton()->ConnectedClientIds().size(); };
    EXPECT_TRUE(Wait([&] { return clientCount() == 2; }));
    EXPECT_EQ(write(m_door[1], "!", 1), 1);
    ExpectSuccess(third);
    EXPECT_EQ(clientCount(), 2u);
    GameNetPortal::Instance()->RequestDisconnect();
    ExpectSuccess(second);
}
