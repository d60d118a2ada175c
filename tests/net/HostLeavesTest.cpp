/*
 * Plays a session of three processes at a relay, in which the host's part is handed on twice. Seat
 * 1 opens the room and spawns a table, seat 2 joins, and then seat 1 shuts down. Seat 2 becomes
 * the host with the table still there, seat 3 joins him, and when seat 2 disconnects too, seat 3
 * takes over. Words passed between the processes fix this order, while world events show who hears
 * whom.
 */
#include "SessionFixture.h"
#include "engine/net/RelayServer.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/RelayTransport.h"
#include "net/ClientBaseNbe.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/NetResource.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/TableNbe.h"
#include "net/TransportPicker.h"
#include "net/WorldEvent.h"

namespace {

// What the players tell each other.
int s_told = 0;
// Each process has its own copy of the number, so what one hears doesn't show in another.
const WorldEvent<int> s_wordToOthers("TestWordAfterHost", EventPath::ToOthers, [](int number) { s_told = number; });

int s_asked = 0;
const WorldEvent<int> s_askHost("TestAskHost", EventPath::ToHost, [](int number) { s_asked = number; });

// Meets the others at a relay. Who goes on as the host has all that there was.
struct HostLeavesTest : SessionFixture {
    HostLeavesTest() : SessionFixture(3) {}

    static RelayTransport* FindRelay() {
        StartWorld();
        NetworkManager* manager = NetworkManager::Singleton();
        auto* relay = As<RelayTransport>(manager->GetComponent<TransportPicker>()->VantorRelayTransport());
        manager->Transport = relay;
        relay->Address = "127.0.0.1";
        // Set before anybody connects, so that whoever the relay names next takes the session
        // over.
        relay->Callbacks.OnMasterPlayerMigrate = [](uint32_t) { GameNetPortal::Instance()->TakeOver(2); };
        return relay;
    }
    // Another player, in a process of his own. A late one joins when he is let in.
    template <class Part>
    pid_t Join(Part part, int seat = 2) const {
        const pid_t child = StartDevice();
        // The test's own process returns here with the child's id; all below runs in the child.
        if (child != 0) return child;
        TakeSeat(seat);
        if (seat != 2) StandStillUntil(Word::Join);
        RelayTransport* relay = FindRelay();
        std::vector<RelayRoom> rooms;
        // The room may not be open yet, so the question is repeated until an answer lists one.
        EXPECT_TRUE(Wait([&] {
            relay->QueryRooms({.Namespace = "test", .Count = 1}, [&](const auto& found) { rooms = found; });
            return !rooms.empty();
        }));
        relay->SetRoomData(rooms.at(0), "");
        ClientNetPortal::Instance()->StartClient();
        EXPECT_TRUE(Wait([] { return PlayerStateNbe::Own() && ServerBaseNbe::Instance(); }));
        part();
        End();
    }
    static bool HasTable() { return !FindAll<TableNbe>().empty(); }
};

}  // namespace

TEST_F(HostLeavesTest, TheOtherPlayerGoesOnWithAllThereWasAndSomebodyCanJoin) {
    const pid_t second = Join([&] {
        EXPECT_TRUE(Wait(HasTable));
        s_wordToOthers.Tell(5);
        RunFrames(10);  // until it is on its way
        // The host gives this word after he has heard the 5, so that message can't be lost with
        // him.
        StandStillUntil(Word::YourTurn);
        s_askHost.Tell(7);
        RunFrames(3);
        Say(Word::GoOn);
        // The change of role is waited for, since it comes through the relay's callback and not at
        // once.
        EXPECT_TRUE(Wait([] { return GameNetPortal::IsHostClient(); }));
        RunFrames(3);
        EXPECT_EQ(s_asked, 7) << "The host was gone already, and so he answers himself";
        EXPECT_TRUE(HasTable() && FindFirst<TableNbe>()->IsOwner());
        EXPECT_TRUE(ServerBaseNbe::Instance() && ServerBaseNbe::Instance()->IsOwner());
        // The old host had id 0, and his client object must not stay behind.
        EXPECT_FALSE(ClientBaseNbe::GetClientBaseNbe(0));
        s_wordToOthers.Tell(1);
        RunFrames(3);
        EXPECT_EQ(s_told, 0) << "It was for nobody";
        // The 2 comes from the third player, which proves that events reach a host who was a guest
        // before.
        EXPECT_TRUE(Wait([] { return s_told == 2; }));
        GameNetPortal::Instance()->RequestDisconnect();
        RunFrames(3);
        EXPECT_TRUE(!HasTable() && !ServerBaseNbe::Instance()) << "Nothing of a session outlasts it";
    });
    // Made before the first seat is taken, but he waits for the word Join and so misses the first
    // host altogether.
    const pid_t third = Join(
        [&] {
            EXPECT_EQ(Network::LocalClientId(), 2u);
            EXPECT_TRUE(Wait(HasTable));
            s_wordToOthers.Tell(2);
            EXPECT_TRUE(Wait([] { return GameNetPortal::IsHostClient(); })) << "And so on";
            EXPECT_TRUE(HasTable());
        },
        3);
    TakeSeat(1);
    RelayTransport* relay = FindRelay();
    RelayRoom room;
    room.Namespace = "test";
    // Room for two: the third player fits in because the first has left by then.
    room.MaxPlayers = 2;
    relay->CreateRoom(room, [relay](const RoomAnswer& answer) {
        relay->SetRoomData(answer.Room, "");
        NetworkManager::Singleton()->StartHost();
    });
    // The second player has id 1. The table is spawned once he is there, and he waits for it on
    // his side.
    EXPECT_TRUE(Wait([] { return ClientBaseNbe::GetClientBaseNbe(1) != nullptr; }));
    GameObject::Instantiate(GameNetPortal::Instance()->NetResource->TableNgo.Get())
        ->GetComponent<NetworkObject>()
        ->Spawn(0);
    EXPECT_TRUE(Wait([] { return s_told == 5; })) << "He has it";
    Say(Word::YourTurn);
    StandStillUntil(Word::GoOn);
    NetworkManager::Singleton()->Shutdown();
    // Said after the shutdown, so the newcomer meets the second player as host.
    Say(Word::Join);
    ExpectSuccess(second);
    ExpectSuccess(third);
}
