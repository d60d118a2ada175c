#pragma once
#include <deque>

#include "engine/net/LocalRelay.h"
#include "engine/net/Message.h"
#include "engine/net/RelayProtocol.h"
#include "engine/net/RelayRoom.h"
#include "engine/session/NetworkTransport.h"
#include "engine/session/ServerAddress.h"

// What the relay tells of the room that this program has entered.
struct RelayCallbacks {
    // After an attempt to enter one; without a room when it failed.
    std::function<void(int code, const RelayRoom* room)> OnConnectedRoom;
    std::function<void(const RelayRoom& room)> OnRoomInfoUpdate;
    std::function<void(const RelayPlayer& player)> OnPlayerEnterRoom;
    std::function<void(const RelayPlayer& player)> OnPlayerLeaveRoom;
    std::function<void(uint32_t masterTransportId)> OnMasterPlayerMigrate;
    std::function<void(const std::string& reason)> OnPlayerKicked;
    std::function<void()> OnHeartbeatTimeout;  // the room goes on here, without the others
};

// Connects the peers through a room of the relay, so that none of them needs an address that others can reach. Rooms
// can be made and searched without entering one.
class RelayTransport : public NetworkTransport {
public:
    std::string Address;  // as ServerAddress reads it; empty for one in the same network, or beside the game
    RelayCallbacks Callbacks;

    // --- The lobby; without a connection the answers have the code kRelayNoConnection ---

    using RoomCallback = std::function<void(const RoomAnswer& answer)>;
    using RoomsCallback = std::function<void(const std::vector<RelayRoom>& rooms)>;
    void CreateRoom(const RelayRoom& room, RoomCallback callback);
    void QueryRooms(const RoomQuery& query, RoomsCallback callback);
    void QueryRoom(const std::string& roomId, RoomCallback callback);
    void ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback);
    // Who may come in, and how many.
    void ChangeRoomAccess(const RelayRoom& room, RoomCallback callback);

    // --- The room of the session ---

    // The one to enter when the session starts.
    void SetRoomData(const RelayRoom& room, const std::string& joinCode);
    void SetPlayerData(const std::string& id, const std::string& name, const TextMap& properties);
    // Of the last place in a room: who has it is let in again, though his old line still holds that place.
    std::string Secret;
    // Null before it was entered.
    RelayRoom* Room() { return m_isInRoom || m_isAlone ? &m_room : nullptr; }
    RelayPlayer* CurrentPlayer() { return Room() ? m_room.Players.Find(m_self) : nullptr; }
    // The relay has gone, and the room goes on here with its only player until the session ends.
    bool IsAlone() const { return m_isAlone; }
    // Whether there is one that hasn't answered the last call.
    bool IsRelaySilent() const { return m_isSilent; }
    // Tell the others what has changed here.
    void UpdateRoomProperties();
    void UpdatePlayerProperties();
    void KickPlayer(uint32_t transportId, const std::string& reason);

    // Milliseconds from each player to the relay and back; 0 for an unknown one.
    uint64_t RoundTripTime(uint32_t transportId) const;
    // Milliseconds without any sign of the relay.
    float StallTime = 0;
    void SetHeartbeatTimeout(float seconds);

    bool StartServer() override { return EnterRoom(); }
    bool StartClient() override { return EnterRoom(); }
    void Stop() override;
    void Send(uint32_t peer, std::string_view message, Delivery delivery) override;
    void Disconnect(uint32_t peer) override;
    std::optional<LinkEvent> NextEvent() override;
    // Also without a session, for the lobby.
    void EachFrame() override;

private:
    using AnswerHandler = std::function<void(int code, MessageReader& answer)>;
    void Ask(RelayRequest request, const MessageWriter& arguments, AnswerHandler handler);
    void AskForRoom(RelayRequest request, const MessageWriter& arguments, RoomCallback callback);
    void FindRelay();
    void Connect(const ServerAddress& address);
    void GiveUp();
    void Receive();
    void LoseConnection();
    void LeaveWhenIdle();
    void GoOnAlone();
    void HandleNotice(std::string_view bytes);
    void HandleRoomNotice(RelayNotice notice, MessageReader& message);
    void HandleEntered(const RelayPlayer& player);
    void HandleLeft(const RelayPlayer& player);

    bool EnterRoom();
    void HandleEnterAnswer(int code, MessageReader& answer);
    bool IsMaster() const { return m_room.MasterTransportId == m_self; }

    std::unique_ptr<MessageLink> m_link;
    uint32_t m_relay = 0;
    ServerAddress m_address{""};                // of the relay that was asked last
    std::map<uint32_t, AnswerHandler> m_asked;  // by the numbers of the requests
    uint32_t m_lastNumber = 0;
    std::vector<std::string> m_unsent;  // until the relay has answered
    bool m_isConnected = false;
    bool m_isSilent = false;
    float m_timeout = 20;
    LocalRelay m_nearby;
    float m_searchTime = 0;
    float m_connectTime = 0;       // since it was asked for a connection
    float m_idleTime = 0;          // since anything was asked, outside a room
    bool m_mayStartRelay = false;  // for a room of this player

    RelayRoom m_room;
    std::string m_joinCode;
    RelayPlayer m_player;
    bool m_isInRoom = false;
    bool m_isAlone = false;
    uint32_t m_self = 0;
    uint32_t m_server = 0;  // that this client has joined; 0 on the server
    Dictionary<uint32_t, uint64_t> m_roundTripTimes;
    std::deque<LinkEvent> m_events;
};
