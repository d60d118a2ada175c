#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "../TestMain.h"
#include "engine/content/JsonRecords.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/RelayServer.h"
#include "engine/net/RelayTransport.h"
#include "engine/net/SocketTransport.h"
#include "engine/scene/Scene.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/NetResource.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/ServerNetPortal.h"
#include "net/TableNbe.h"
#include "net/TransportPicker.h"
#include "net/WorldEvent.h"
#include "run/OrvikResources.h"

namespace {

// What the tests tell each other.
int s_told = 0;
const WorldEvent<int> s_hostsWord("TestHostsWord", EventPath::FromHost, [](int number) { s_told = number; });
const WorldEvent<int> s_wordToOthers("TestWordToOthers", EventPath::ToOthers, [](int number) { s_told = number; });
const SharedEvent<ClientBaseNbe> s_ownersWord("TestOwnersWord", EventPath::ToHost, [](ClientBaseNbe*) {});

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
        EXPECT_TRUE(Wait([] { return PlayerStateNbe::Own() != nullptr; }));
        EXPECT_TRUE(GameNetPortal::IsViceClient());
        EXPECT_EQ(Network::LocalClientId(), 1u);
        EXPECT_TRUE(Wait([] { return ServerBaseNbe::Instance() && ClientBaseNbe::GetClientBaseNbe(0); }));
        // The host's word, then its end.
        EXPECT_TRUE(Wait([] { return s_told == 4711; }));
        s_wordToOthers.Tell(17);
        EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
    });
    StartHost();
    ASSERT_TRUE(GameNetPortal::IsHostClient());
    EXPECT_TRUE(
        Wait([] { return ClientBaseNbe::GetClientBaseNbe(1) && ClientBaseNbe::GetClientBaseNbe(1)->PlayerStateNbe; }));
    EXPECT_EQ(ServerNetPortal::Instance()->GetOtherCrp(0), (ClientTargets{{1}}));
    EXPECT_EQ(ServerNetPortal::Instance()->GetSelfCrp(1), (ClientTargets{{1}}));

    RunFrames(5);
    s_hostsWord.Tell(4711);
    EXPECT_TRUE(Wait([] { return s_told == 17; }));  // and not 4711: it was for the other one

    ExpectError("Only the owner can invoke a ServerRpc that requires ownership!");
    s_ownersWord.Tell(ClientBaseNbe::GetClientBaseNbe(1));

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

// Meets the others at a relay. Who goes on as the host has all that there was.
struct HostLeavesTest : SessionTest {
    pid_t m_relay = 0;

    HostLeavesTest() {
        m_relay = fork();
        if (m_relay != 0) return;
        RelayServer server(port);
        for (double now = 0;; now += 0.002) {
            server.Update(now);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    }
    ~HostLeavesTest() override {
        kill(m_relay, SIGKILL);
        waitpid(m_relay, nullptr, 0);
    }

    RelayTransport* FindRelay() const {
        StartWorld();
        NetworkManager* manager = NetworkManager::Singleton();
        auto* relay = As<RelayTransport>(manager->GetComponent<TransportPicker>()->VantorRelayTransport());
        manager->Transport = relay;
        relay->Address = "127.0.0.1";
        relay->Port = port;
        relay->Callbacks.OnMasterPlayerMigrate = [](uint32_t) { GameNetPortal::Instance()->TakeOver(2); };
        return relay;
    }
    // Another player, in a process of his own. A late one joins when he is let in.
    template <class Part>
    pid_t Join(Part part, bool isLate = false) const {
        const pid_t child = fork();
        if (child != 0) return child;
        char letIn;
        if (isLate) EXPECT_EQ(read(m_door[0], &letIn, 1), 1);
        RelayTransport* relay = FindRelay();
        std::vector<RelayRoom> rooms;
        EXPECT_TRUE(Wait([&] {
            relay->QueryRooms({.Namespace = "test", .Count = 1}, [&](const auto& found) { rooms = found; });
            return !rooms.empty();
        }));
        relay->SetRoomData(rooms.at(0), "");
        ClientNetPortal::Instance()->StartClient();
        EXPECT_TRUE(Wait([] { return PlayerStateNbe::Own() && ServerBaseNbe::Instance(); }));
        part();
        _exit(HasFailure());
    }
    static bool HasTable() { return !FindAll<TableNbe>().empty(); }
};

TEST_F(HostLeavesTest, TheOtherPlayerGoesOnWithAllThereWasAndSomebodyCanJoin) {
    const pid_t second = Join([&] {
        EXPECT_TRUE(Wait(HasTable));
        s_wordToOthers.Tell(5);
        EXPECT_TRUE(Wait([] { return GameNetPortal::IsHostClient(); }));
        RunFrames(3);
        EXPECT_TRUE(HasTable() && FindFirst<TableNbe>()->IsOwner());
        EXPECT_TRUE(ServerBaseNbe::Instance() && ServerBaseNbe::Instance()->IsOwner());
        EXPECT_FALSE(ClientBaseNbe::GetClientBaseNbe(0));
        s_wordToOthers.Tell(1);
        RunFrames(3);
        EXPECT_EQ(s_told, 0) << "It was for nobody";
        EXPECT_TRUE(Wait([] { return s_told == 2; }));
        GameNetPortal::Instance()->RequestDisconnect();
        RunFrames(3);
        EXPECT_TRUE(!HasTable() && !ServerBaseNbe::Instance()) << "Nothing of a session outlasts it";
    });
    const pid_t third = Join(
        [&] {
            EXPECT_EQ(Network::LocalClientId(), 2u);
            EXPECT_TRUE(Wait(HasTable));
            s_wordToOthers.Tell(2);
            EXPECT_TRUE(Wait([] { return GameNetPortal::IsHostClient(); })) << "And so on";
            EXPECT_TRUE(HasTable());
        },
        true);
    RelayTransport* relay = FindRelay();
    RelayRoom room;
    room.Namespace = "test";
    room.MaxPlayers = 2;
    relay->CreateRoom(room, [relay](const RoomAnswer& answer) {
        relay->SetRoomData(answer.Room, "");
        NetworkManager::Singleton()->StartHost();
    });
    EXPECT_TRUE(Wait([] { return ClientBaseNbe::GetClientBaseNbe(1) != nullptr; }));
    GameObject::Instantiate(GameNetPortal::Instance()->NetResource->TableNgo.Get())
        ->GetComponent<NetworkObject>()
        ->Spawn(0);
    EXPECT_TRUE(Wait([] { return s_told == 5; })) << "He has it";
    NetworkManager::Singleton()->Shutdown();
    EXPECT_EQ(write(m_door[1], "!", 1), 1);
    ExpectSuccess(second);
    ExpectSuccess(third);
}
