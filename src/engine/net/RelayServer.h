#pragma once
#include <unordered_map>

#include "engine/net/Budget.h"
#include "engine/net/Message.h"
#include "engine/net/MessageLink.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayRoom.h"

// What each connection may do, and all of one address together. A game needs a small part of it.
struct RelayLimits {
    Allowance requests{200, 30}, requestsOfAddress{1000, 200};           // those with long answers count for several
    Allowance messages{60000, 10000}, messagesOfAddress{100000, 20000};  // to others in the room
    Allowance bytes{32e6, 2e6}, bytesOfAddress{64e6, 8e6};               // of these
    Allowance packets{10000, 20000};                                     // of an address, whatever they hold
    Allowance connections{400, 5};                                       // of an address
    Allowance guesses{10, 0.1};                                          // at passwords, of an address
    size_t connectionsOfAddress = 256;
};

// Lets players find each other in rooms and passes on what they send to each other. A room's master hosts its session;
// when the master leaves, the next player takes over, and the last one takes the room along. Whoever exceeds his limits
// is cut off.
class RelayServer {
public:
    explicit RelayServer(int port, const RelayLimits& limits = {});

    bool IsOpen() const { return m_link.IsOpen(); }
    int Port() const { return m_link.Port(); }
    // Works off what has come in; to be called all the time. True when there may be more.
    bool Update(double seconds);
    bool HasPlayers() const { return m_playersInRooms > 0; }

private:
    // A connection.
    struct Player {
        uint32_t address = 0;
        Budget requests, messages, bytes;
        std::string room;      // in which he is; empty for none
        std::string secret;    // of his place there
        std::string prepared;  // the last room that he has made and nobody has entered
    };
    // What the lobby doesn't show.
    struct Origin {
        uint64_t number = 0;  // later ones are higher
        uint32_t address = 0;
        double emptySince = 0;  // until somebody enters it
        bool isEntered = false;
    };

    void Welcome(uint32_t number);
    void Hear(uint32_t number, std::string_view message);
    void HandleRequest(RelayRequest request, MessageReader& message);
    void PassOn(uint32_t number, Player& player, MessageReader& message, size_t size);

    void CreateRoom(MessageReader& message);
    void ListRooms(MessageReader& message);
    std::vector<const RelayRoom*> RoomsFor(const RoomQuery& query) const;
    void ChangeRoom(RelayRequest request, MessageReader& message);
    void Enter(MessageReader& message);
    void SetProperties(RelayRequest request, MessageReader& message);
    void Kick(MessageReader& message);
    uint32_t OldSelfOf(const std::string& roomId, const std::string& secret) const;
    void Leave(uint32_t number);
    void RemoveRoom(const std::string& id);
    void DropDesertedRooms();
    void TellRoundTripTimes();

    RelayRoom* FindRoom(const std::string& id) { return m_rooms.Find(id); }
    MessageWriter NewAnswer(int code) const;
    void Answer(int code, const RelayRoom* room = nullptr);
    void Send(uint32_t to, const MessageWriter& message);
    void Tell(const RelayRoom& room, RelayNotice notice, uint32_t about = 0);

    RelayLimits m_limits;
    MessageLink m_link;
    Dictionary<std::string, RelayRoom> m_rooms;
    std::unordered_map<std::string, Origin> m_origins;  // by the rooms' ids
    std::unordered_map<uint32_t, Player> m_players;     // by their connections
    int m_playersInRooms = 0;
    uint64_t m_lastRoom = 0;
    Budgets<uint32_t> m_requests, m_messages, m_bytes, m_connections, m_guesses;  // by address
    double m_lastTimesTold = 0;
    double m_now = 0;
    // The request that is being answered, if it is one.
    uint32_t m_asker = 0;
    uint32_t m_number = 0;
};
