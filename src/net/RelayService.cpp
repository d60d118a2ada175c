#include "net/RelayService.h"

#include "net/LobbyRoom.h"

void RelayService::Init() { NotBuiltYet(); }
void RelayService::Update() { NotBuiltYet(); }
void RelayService::SetRoomData(const LobbyRoomAnswer& answer) { NotBuiltYet(); }
void RelayService::SetRoomData(const LobbyRoomAnswer& answer, const std::string& password) { NotBuiltYet(); }
void RelayService::SetCurrentPlayerData(const std::string& playerId, const std::string& playerName,
                                        const Dictionary<std::string, std::string>& properties) {
    NotBuiltYet();
}
void RelayService::StartHost() { NotBuiltYet(); }
void RelayService::StartClient() { NotBuiltYet(); }
void RelayService::SelfLeave() { NotBuiltYet(); }
void RelayService::KickedPlayer(uint32_t transportId, const std::string& reason) { NotBuiltYet(); }
RelayPlayer* RelayService::GetCurrentRelayPlayer() { return NotBuiltYet(); }
void RelayService::SyncUpdateCurrentRoomInfo() { NotBuiltYet(); }
void RelayService::UpdateSelfSelectRole(const std::string& role) { NotBuiltYet(); }
void RelayService::UpdateRoomIsInBattle(bool isInBattle) { NotBuiltYet(); }
void RelayService::UpdatePlayerIdAndPrefabInRoomCache(const std::string& playerId, const std::string& path) {
    NotBuiltYet();
}
void RelayService::SetHeartbeatTimeout(float seconds) { NotBuiltYet(); }
int RelayService::GetCurrentRTT() { return NotBuiltYet(); }
void RelayService::SetSelfPing(int ping) { NotBuiltYet(); }
std::optional<int> RelayService::GetTeammatePing() { return NotBuiltYet(); }
