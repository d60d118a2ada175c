#pragma once
#include <unordered_map>

#include "engine/net/Message.h"
#include "engine/net/MessageLink.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayRoom.h"

// Lets players find each other in rooms and passes on what they send to each other. A room's master hosts its session;
// when the master leaves, the next player takes over, and the last one takes the room along.
class RelayServer {
public:
    explicit RelayServer(int port) : m_link(port, kMaxPlayers) {}

    bool IsOpen() const { return m_link.IsOpen(); }
    int Port() const { return m_link.Port(); }
    // Works off what has come in; to be called all the time.
    void Update(double seconds);
    bool HasPlayers() const { return !m_roomOfPlayer.empty(); }

private:
    static constexpr int kMaxPlayers = 4000;

    void HandleMessage(uint32_t player, std::string_view message);
    void HandleRequest(uint32_t player, RelayRequest request, MessageReader& message);
    void PassOn(uint32_t player, MessageReader& message);

    void CreateRoom(MessageReader& message);
    void ListRooms(MessageReader& message);
    void ChangeRoom(uint32_t player, RelayRequest request, MessageReader& message);
    void Enter(uint32_t player, MessageReader& message);
    void SetProperties(uint32_t player, RelayRequest request, MessageReader& message);
    void Kick(uint32_t player, MessageReader& message);
    void DropOldSelf(const RelayRoom& room, const std::string& playerId);
    void Leave(uint32_t player);
    void DropDesertedRooms(double seconds);
    void TellRoundTripTimes();

    RelayRoom* RoomOf(uint32_t player);
    RelayRoom* FindRoom(const std::string& id);
    MessageWriter NewAnswer(int code) const;
    void Answer(int code, const RelayRoom* room = nullptr);
    void Tell(const RelayRoom& room, RelayNotice notice, uint32_t about = 0);

    MessageLink m_link;
    Dictionary<std::string, RelayRoom> m_rooms;
    std::unordered_map<std::string, double> m_emptySince;  // of rooms that nobody has entered yet
    std::unordered_map<uint32_t, std::string> m_roomOfPlayer;
    double m_lastTimesTold = 0;
    double m_now = 0;
    // The request that is being answered.
    uint32_t m_asker = 0;
    uint32_t m_number = 0;
};
