#pragma once
#include "core/SingletonBase.h"
#include "engine/net/RelayRoom.h"

class RelayTransport;

// The online layer's way to the relay: hosts and joins, keeps the shared properties of the room, and reacts when
// players come, go or take over.
class RelayService : public SingletonBase<RelayService> {
public:
    // From this peer's promotion to host until the player has said whether to go on.
    static inline bool isWaitPlayerSelect = false;

    // Somebody comes back to a run, but the host has gone, too, and nobody knows its floor any more.
    static void EndDesertedRun();

    void Init();
    void Update();

    // This player was in a room when his program ended, and comes back to it.
    void RecallPlace();
    // The room to host, or to join with a password.
    void SetRoomData(const RoomAnswer& answer);
    void SetRoomData(const RoomAnswer& answer, const std::string& password);
    void SetCurrentPlayerData(const std::string& playerId, const std::string& playerName, const TextMap& properties);
    void StartHost();
    void StartClient();
    void SelfLeave();
    void KickedPlayer(uint32_t transportId, const std::string& reason);
    // The relay has gone: the session goes on, but nobody can come back to it.
    bool IsAlone() const;

    // --- What the lobby, the team and their windows hear of ---

    static inline Event<void()> OnJoined;          // this player is in somebody's room
    static inline Event<void()> OnPlayersChanged;  // somebody has come or gone
    static inline Event<void()> OnStateChanged;    // who is there, plays whom or fights, by which others find the room
    static inline Event<void(const RelayRoom& room)> OnRoomChanged;  // its other properties
    static inline Event<void()> OnLeft;                              // by his own will
    static inline Event<void(const std::string& reason)> OnRemoved;

    // Null without a room.
    RelayRoom* GetCurrentRelayRoom() const;
    RelayPlayer* GetCurrentRelayPlayer() const;
    int GetCurrentRoomPlayerCount() const;

    // After changes of the shared properties.
    void SyncUpdateCurrentPlayerInfo();
    void SyncUpdateCurrentRoomInfo();
    void UpdateSelfSelectRole(const std::string& role);
    // And its template.
    void UpdateSelfSelectRole(const std::string& role, const std::string& prefab);
    void UpdateRoomIsInBattle(bool isInBattle);
    void UpdateRoomIsRunOver(bool isRunOver);
    void UpdateRoomPing(int ping);
    // Who comes back to the room gets the same character.
    void UpdatePlayerIdAndPrefabInRoomCache(const std::string& playerId, const std::string& path);
    std::string GetPlayerPrefabInRoomCache(const std::string& playerId) const;

    // How long a peer may be silent, in seconds.
    void SetHeartbeatTimeout(float seconds);

    // Milliseconds; 0 for an unknown one.
    void GetAllPings(int& myPing, int& otherPing) const;
    int GetCurrentRTT() const;
    void SetSelfPing(int ping);
    std::optional<int> GetTeammatePing() const;
    // His program may have ended, or either line: he hears nothing now.
    bool IsPartnerSilent() const;

    // Once the other host has left.
    void AskWhetherToGoOn();

private:
    void OnConnectedRoomResponse(int code, const RelayRoom* room);
    void OnPlayerEnterRoom(const RelayPlayer& player);
    void OnPlayerLeaveRoom(const RelayPlayer& player);
    void OnMasterPlayerMigrate(uint32_t masterTransportId);
    void OnRelayHeartbeatTimeout();
    void BeChangedHost();
    void CheckRejoin();
    void UpdateRoomNextClientId();
    void WriteHostPlayerInfoInRoom();
    void SetRoomProperty(const char* key, std::string value);
    void UpdatePing();
    void CheckStall();
    bool IsCutOff() const;
    void TellOfSilence();

    Ref<RelayTransport> m_transport;
    float timer = 0;
    float tempTimer = 0;
    float m_untilReminder = 0;
};
