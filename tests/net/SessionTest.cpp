/*
 * Checks how sessions begin, carry events and end, with host and clients as separate processes on
 * the loopback address. A test first splits off its clients with StartClient, whose lambda is the
 * client's whole part, and then becomes the host itself with StartHost. From then on the processes
 * share no memory, so s_told is a variable of its own in each and shows which event has arrived
 * there. A client's failed expectations reach the test through its exit status, which
 * ExpectSuccess collects while the host's world goes on.
 */
#include "SessionFixture.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/SocketTransport.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/ServerNetPortal.h"
#include "net/TransportPicker.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"

namespace {

// What the tests tell each other.
int s_told = 0;
const WorldEvent<int> s_hostsWord("TestHostsWord", EventPath::FromHost, [](int number) { s_told = number; });
const WorldEvent<int> s_wordToOthers("TestWordToOthers", EventPath::ToOthers, [](int number) { s_told = number; });
const SharedEvent<ClientBaseNbe> s_ownersWord("TestOwnersWord", EventPath::ToHost, [](ClientBaseNbe*) {});

// A host and a client.
struct SessionTest : SessionFixture {
    using SessionFixture::SessionFixture;

    // Plays the client's part in another process, before this one has a world. A late one joins when it is let in.
    template <class Part>
    pid_t StartClient(Part part, int seat = 2) {
        // StartDevice returns in both processes: the test gets the child's id and leaves here,
        // while the child has 0 and plays on to End, which exits without returning into the test
        // runner.
        pid_t child = StartDevice();
        if (child != 0) return child;
        TakeSeat(seat);
        // Seat 2 dials at once, a later one waits for Join. Its ports are opened by TakeSeat, so
        // that comes before.
        if (seat != 2) StandStillUntil(Word::Join);
        StartWorld();
        NetworkManager* manager = NetworkManager::Singleton();
        manager->Transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
        As<SocketTransport>(manager->Transport)->SetConnectionData("127.0.0.1", kPort);
        ClientNetPortal::Instance()->StartClient();
        part();
        End();
    }
    void StartHost() {
        TakeSeat(1);
        StartWorld();
        GameNetPortal::Instance()->StartHost("127.0.0.1", kPort);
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
        // The answer goes out after 4711 has come in, so 17 at the host proves both directions.
        s_wordToOthers.Tell(17);
        EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
    });
    StartHost();
    ASSERT_TRUE(GameNetPortal::IsHostClient());
    EXPECT_TRUE(
        Wait([] { return ClientBaseNbe::GetClientBaseNbe(1) && ClientBaseNbe::GetClientBaseNbe(1)->PlayerStateNbe; }));
    // The host has id 0 and the client 1, so "all but 0" and "1 himself" give the same list here.
    EXPECT_EQ(ServerNetPortal::Instance()->GetOtherCrp(0), (ClientTargets{{1}}));
    EXPECT_EQ(ServerNetPortal::Instance()->GetSelfCrp(1), (ClientTargets{{1}}));

    RunFrames(5);
    s_hostsWord.Tell(4711);
    EXPECT_TRUE(Wait([] { return s_told == 17; }));  // and not 4711: it was for the other one

    // The host tells it on an object that belongs to client 1, so it is refused; the error has to
    // be announced before the call.
    ExpectError("Only the owner can invoke a ServerRpc that requires ownership!");
    s_ownersWord.Tell(ClientBaseNbe::GetClientBaseNbe(1));

    GameNetPortal::Instance()->RequestDisconnect();
    EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
    ExpectSuccess(child);
    EXPECT_FALSE(Network::IsServer());
}

struct CrowdedSessionTest : SessionTest {
    CrowdedSessionTest() : SessionTest(3) {}
};

// The count includes the host, so 2 means that the second player is in, and then the third one is
// called. He has to end before the host disconnects, or his refusal could not be told from the end
// of the session.
TEST_F(CrowdedSessionTest, AThirdPlayerIsRefused) {
    pid_t second = StartClient([] {
        EXPECT_TRUE(Wait([] { return Network::LocalClientId() != 0; }));
        EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
    });
    pid_t third = StartClient(
        [] {
            EXPECT_TRUE(Wait([] { return !Network::IsClient(); }));
            EXPECT_FALSE(GameNetPortal::IsMultiplayerMode());
        },
        3);
    StartHost();
    auto clientCount = [] { return NetworkManager::Singleton()->ConnectedClientIds().size(); };
    EXPECT_TRUE(Wait([&] { return clientCount() == 2; }));
    Say(Word::Join);
    ExpectSuccess(third);
    EXPECT_EQ(clientCount(), 2u);
    GameNetPortal::Instance()->RequestDisconnect();
    ExpectSuccess(second);
}

struct LonelySessionTest : SessionTest {
    LonelySessionTest() : SessionTest(1) {}
};

TEST_F(LonelySessionTest, WhoIsNeverLetInIsTold) {
    TakeSeat(1);
    StartWorld();
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    GameManager::Instance();
    RunFrames(3);
    NetworkManager* manager = NetworkManager::Singleton();
    manager->Transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
    As<SocketTransport>(manager->Transport)->SetConnectionData("127.0.0.1", kPort);  // nobody there
    ClientNetPortal::Instance()->StartClient();
    // A short limit lets the vain attempt end well within the frames that Wait allows.
    manager->ClientConnectionBufferTimeout = 0.1f;
    EXPECT_TRUE(Wait([] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::ConnectConfirm); }));
    EXPECT_FALSE(manager->IsListening());
}
