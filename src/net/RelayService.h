#pragma once
#include "app/SingletonBase.h"
#include "net/RelayRoom.h"

struct LobbyRoomAnswer;

// The online layer's way to the relay: hosts and joins, keeps the shared properties of the room, and reacts when
// players come, go or take over.
class RelayService : public SingletonBase<RelayService> {
public:
    void Init();
    void Update();

    // The room to host, or to join with a password.
    void SetRoomData(const LobbyRoomAnswer& answer);
    void SetRoomData(const LobbyRoomAnswer& answer, const std::string& password);
    void SetCurrentPlayerData(const std::string& playerId, const std::string& playerName,
                              const Dictionary<std::string, std::string>& properties);
    void StartHost();
    void StartClient();
    void SelfLeave();
    void KickedPlayer(uint32_t transportId, const std::string& reason);

    // Null without a room.
    RelayRoom* GetCurrentRelayRoom() const { return m_room; }
    RelayPlayer* GetCurrentRelayPlayer();

    // After changes of the room's properties.
    void SyncUpdateCurrentRoomInfo();
    void UpdateSelfSelectRole(const std::string& role);
    void UpdateRoomIsInBattle(bool isInBattle);
    void UpdatePlayerIdAndPrefabInRoomCache(const std::string& playerId, const std::string& path);

    // How long a peer may be silent, in seconds.
    void SetHeartbeatTimeout(float seconds);

    // Milliseconds.
    int GetCurrentRTT();
    void SetSelfPing(int ping);
    std::optional<int> GetTeammatePing();

private:
    Ref<RelayRoom> m_room;
};
