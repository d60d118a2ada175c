/*
 * Runs a relay server and its players in one process over real sockets, and steps them in turn
 * until an expected answer has come. A room is first created, then entered by a second request,
 * and the results come through callbacks and queued link events. The tests cover passwords, lists,
 * full rooms, the change of the master, a relay that falls silent, and a player who returns after
 * his program ended.
 */
#include <gtest/gtest.h>

#include <thread>

#include "../TestMain.h"
#include "engine/net/RelayServer.h"
#include "engine/session/RelayTransport.h"

namespace {

// A relay and two players, all on this machine.
struct RelayTest : testing::Test {
    // Port 0 lets the system choose a free one. The server must be declared before the players,
    // because NewPlayer asks for its port while the members are being initialized.
    RelayServer server{0};
    RelayTransport* host = NewPlayer("Anna");
    RelayTransport* guest = NewPlayer("Bert");
    // The server's clock, moved on by Wait and independent of real time.
    double seconds = 0;

    RelayTransport* NewPlayer(const char* name) {
        auto* player = GameObject::Create(name)->AddComponent<RelayTransport>();
        player->Address = Format("127.0.0.1:{0}", server.Port());
        player->SetPlayerData(name, name, {});
        return player;
    }

    // Each round gives the server and the players one step, then sleeps a millisecond for the
    // sockets. The condition is checked first, so one that is already met costs nothing; after
    // 5000 rounds the answer is false. Events stay queued unless the condition takes them.
    template <class Condition>
    bool Wait(Condition isMet) {
        for (int i = 0; i < 5000; ++i) {
            if (isMet()) return true;
            server.Update(seconds += 0.001);
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    // Returns the room as the relay answered it, with the id that Enter needs. The host has only
    // made the room and isn't in it until he enters.
    RelayRoom Create(const std::string& joinCode, int maxPlayers = 2) {
        RelayRoom room;
        room.Namespace = "story";
        room.Name = "Cellar";
        room.JoinCode = joinCode;
        room.MaxPlayers = maxPlayers;
        std::optional<RoomAnswer> answer;
        host->CreateRoom(room, [&](const RoomAnswer& created) { answer = created; });
        EXPECT_TRUE(Wait([&] { return answer.has_value(); }));
        return answer->Room;
    }

    // Gives the relay's result code for one attempt to enter, whether it worked or not.
    int Enter(RelayTransport* player, const RelayRoom& room, const std::string& joinCode) {
        std::optional<int> code;
        player->Callbacks.OnConnectedRoom = [&](int result, const RelayRoom*) { code = result; };
        player->SetRoomData(room, joinCode);
        EXPECT_TRUE(player->StartClient());
        EXPECT_TRUE(Wait([&] { return code.has_value(); }));
        // The callback refers to a local variable and must not outlive this call.
        player->Callbacks.OnConnectedRoom = nullptr;
        return *code;
    }
};

}  // namespace

TEST_F(RelayTest, PlayersMeetInRoomsAndTalk) {
    const RelayRoom room = Create("secret");
    EXPECT_EQ(Enter(guest, {.Id = "nowhere"}, ""), kRelayRoomNotFound);
    EXPECT_EQ(Enter(host, room, "secret"), kRelaySuccess);
    EXPECT_EQ(Enter(guest, room, "guess"), kRelayWrongPassword);
    while (guest->NextEvent()) continue;
    EXPECT_EQ(Enter(guest, room, "secret"), kRelaySuccess);

    std::optional<LinkEvent> connected, greeting;
    EXPECT_TRUE(Wait([&] { return (connected = host->NextEvent()).has_value(); }));
    EXPECT_EQ(connected->kind, LinkEvent::Kind::Connected);
    EXPECT_EQ(host->Room()->Players.Count(), 2);

    host->Send(connected->peer, "hello", Delivery::Reliable);
    // Takes events until a message comes and drops the others, such as the news of connections.
    EXPECT_TRUE(Wait([&] { return (greeting = guest->NextEvent()) && greeting->kind == LinkEvent::Kind::Message; }));
    EXPECT_EQ(greeting->message, "hello");
    EXPECT_EQ(greeting->peer, host->CurrentPlayer()->TransportId);
}

TEST_F(RelayTest, ListsShowOnlyWhatStrangersMaySee) {
    const RelayRoom room = Create("secret");
    std::optional<std::vector<RelayRoom>> rooms;
    // Forgets the former answer first, or Wait would be content with it at once. The rooms stay in
    // the outer variable for a closer look.
    auto list = [&](const RoomQuery& query) {
        rooms.reset();
        guest->QueryRooms(query, [&](const std::vector<RelayRoom>& found) { rooms = found; });
        EXPECT_TRUE(Wait([&] { return rooms.has_value(); }));
        return static_cast<int>(rooms->size());
    };
    EXPECT_EQ(list({"story", "", 0, 10}), 0);  // nobody is there yet
    EXPECT_EQ(Enter(host, room, "secret"), kRelaySuccess);
    EXPECT_EQ(list({"story", "Cell", 0, 10}), 1);
    // The join code is blanked in lists, though the room has one.
    EXPECT_EQ(rooms->front().JoinCode, "");
    EXPECT_EQ(list({"challenge", "", 0, 10}), 0);
    // There is one matching room, so a list that begins at 1 is empty.
    EXPECT_EQ(list({"story", "", 1, 10}), 0);

    // Only its master may change a room.
    std::optional<int> code;
    guest->ChangeRoomStatus(room.Id, LobbyRoomStatus::Closed, [&](const RoomAnswer& answer) { code = answer.Code; });
    EXPECT_TRUE(Wait([&] { return code.has_value(); }));
    EXPECT_EQ(code, kRelayNotAllowed);
}

TEST_F(RelayTest, TheNewestRoomThatWaitsIsSeenFirst) {
    // The host makes each room, but others fill it: whoever enters first keeps it alive when the
    // host makes the next one. With a second player it is full, as Create allows two.
    const auto open = [this](RelayTransport* first, RelayTransport* second) {
        const RelayRoom room = Create("");
        EXPECT_EQ(Enter(first, room, ""), kRelaySuccess);
        if (second) EXPECT_EQ(Enter(second, room, ""), kRelaySuccess);
        return room.Id;
    };
    const std::string first = open(NewPlayer("Carl"), nullptr);
    const std::string full = open(NewPlayer("Dora"), NewPlayer("Emil"));
    const std::string last = open(NewPlayer("Fay"), nullptr);
    std::vector<std::string> ids;
    guest->QueryRooms({"story", "", 0, 50}, [&](const std::vector<RelayRoom>& rooms) {
        for (const RelayRoom& room : rooms) ids.push_back(room.Id);
    });
    EXPECT_TRUE(Wait([&] { return !ids.empty(); }));
    // Rooms with a free place come first, the newest ahead; the full one is last although it is
    // newer than the first.
    EXPECT_EQ(ids, (std::vector{last, first, full}));
}

TEST_F(RelayTest, WhoeverMakesAnotherRoomLosesTheEmptyOne) {
    // Nobody has entered the first room when the second is made, so the relay drops it.
    const RelayRoom first = Create(""), second = Create("");
    EXPECT_EQ(Enter(guest, first, ""), kRelayRoomNotFound);
    while (guest->NextEvent()) continue;
    EXPECT_EQ(Enter(guest, second, ""), kRelaySuccess);
}

TEST_F(RelayTest, NobodyFillsItWithEndlessNames) {
    RelayRoom room;
    room.Name = std::string(100000, 'x');
    std::optional<int> code;
    guest->CreateRoom(room, [&](const RoomAnswer& answer) { code = answer.Code; });
    EXPECT_TRUE(Wait([&] { return code.has_value(); }));
    // The request isn't answered with a room error; the player is told that there is no
    // connection, and his callback still runs.
    EXPECT_EQ(code, kRelayNoConnection);
}

TEST_F(RelayTest, TheMasterMakesRoomForAnother) {
    // With one place, the host alone fills the room.
    RelayRoom room = Create("", 1);
    EXPECT_EQ(Enter(host, room, ""), kRelaySuccess);
    EXPECT_EQ(Enter(guest, room, ""), kRelayRoomFull);
    while (guest->NextEvent()) continue;
    // The copy keeps the room's id, so changing it and sending it back opens the existing room to
    // a second player, now with a password.
    room.MaxPlayers = 2;
    room.JoinCode = "secret";
    std::optional<int> code;
    host->ChangeRoomAccess(room, [&](const RoomAnswer& answer) { code = answer.Code; });
    EXPECT_TRUE(Wait([&] { return code.has_value(); }));
    EXPECT_EQ(Enter(guest, room, "secret"), kRelaySuccess);
}

TEST_F(RelayTest, TheNextPlayerTakesOverWhenTheMasterLeaves) {
    const RelayRoom room = Create("");
    EXPECT_EQ(Enter(host, room, ""), kRelaySuccess);
    EXPECT_EQ(Enter(guest, room, ""), kRelaySuccess);
    // Stays 0 until the callback names a new master.
    uint32_t master = 0;
    guest->Callbacks.OnMasterPlayerMigrate = [&](uint32_t id) { master = id; };
    host->Stop();
    EXPECT_TRUE(Wait([&] { return master != 0; }));
    // The guest hears his own id. The loop below makes sure that he isn't also told of a lost
    // connection, since he takes over.
    EXPECT_EQ(master, guest->CurrentPlayer()->TransportId);
    while (std::optional<LinkEvent> event = guest->NextEvent()) EXPECT_NE(event->kind, LinkEvent::Kind::Disconnected);
}

TEST_F(RelayTest, EverybodyMayGoOnAloneWhenTheRelayEnds) {
    const RelayRoom room = Create("");
    EXPECT_EQ(Enter(host, room, ""), kRelaySuccess);
    EXPECT_EQ(Enter(guest, room, ""), kRelaySuccess);
    const uint32_t bert = guest->CurrentPlayer()->TransportId;
    // The host has to know of the guest before the relay falls silent, as nothing could tell him
    // later.
    EXPECT_TRUE(Wait([&] { return host->Room()->Players.Contains(bert); }));
    uint32_t master = 0;
    bool wasAsked = false;
    int gone = 0;
    for (RelayTransport* player : {host, guest})
        player->Callbacks.OnPlayerLeaveRoom = [&gone](const RelayPlayer&) { ++gone; };
    // The two sides react differently to the silence: the guest becomes his own master, while the
    // host, who already is one, gets the timeout callback.
    guest->Callbacks.OnMasterPlayerMigrate = [&](uint32_t id) { master = id; };
    host->Callbacks.OnHeartbeatTimeout = [&] { wasAsked = true; };
    while (host->NextEvent() || guest->NextEvent()) continue;
    for (RelayTransport* player : {host, guest}) player->SetHeartbeatTimeout(0.5f);
    // Wait can't be used here because it would keep the server running.
    for (int i = 0; i < 5000 && !(master && wasAsked); ++i) {  // the server does nothing any more
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(master, bert);
    EXPECT_TRUE(wasAsked);
    EXPECT_EQ(gone, 2) << "each hears that the other one has left";
    for (RelayTransport* player : {host, guest}) {
        ASSERT_TRUE(player->CurrentPlayer());
        EXPECT_EQ(player->Room()->Players.Count(), 1);
    }
    // The host loses the guest as a peer and gets an event for it, whereas the guest's queue stays
    // empty.
    const std::optional<LinkEvent> left = host->NextEvent();
    EXPECT_TRUE(left && left->kind == LinkEvent::Kind::Disconnected && left->peer == bert);
    EXPECT_FALSE(guest->NextEvent()) << "he takes over";
    // Leaving has to work without an answer from the relay.
    host->Stop();
    EXPECT_FALSE(host->Room());
}

TEST_F(RelayTest, WhoseProgramHasEndedGetsHisPlaceBack) {
    const RelayRoom room = Create("secret");
    EXPECT_EQ(Enter(host, room, "secret"), kRelaySuccess);
    EXPECT_EQ(Enter(guest, room, "secret"), kRelaySuccess);
    RelayTransport* again = NewPlayer("Bert");
    // Same name and id as the guest, but another secret, so he counts as a third player in a room
    // for two.
    EXPECT_EQ(Enter(again, room, "secret"), kRelayRoomFull) << "anybody may call himself so";
    while (again->NextEvent()) continue;
    EXPECT_EQ(host->Room()->Players.Count(), 2);

    // Disabled without Stop, as if the program had ended; the relay still holds his place.
    guest->SetEnabled(false);
    // The secret is what proves that he is the same player.
    again->Secret = guest->Secret;
    // Even with it the password of the room is needed, and the failed attempt must not cost the
    // old place, as the count below shows.
    EXPECT_EQ(Enter(again, room, "guess"), kRelayWrongPassword);
    while (again->NextEvent()) continue;
    EXPECT_EQ(host->Room()->Players.Count(), 2);
    EXPECT_EQ(Enter(again, room, "secret"), kRelaySuccess);
    // He returns under a new transport id, which replaces the old one, so there are still two
    // players.
    EXPECT_TRUE(Wait([&] { return host->Room()->Players.Contains(again->CurrentPlayer()->TransportId); }));
    EXPECT_EQ(host->Room()->Players.Count(), 2);
}
