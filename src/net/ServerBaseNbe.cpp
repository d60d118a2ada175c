#include "net/ServerBaseNbe.h"

CLASS(ServerBaseNbe, NetworkBehaviour);

void ServerBaseNbe::AddCustomValue(const std::string& roomNetID, Vector3 vector) {
    CustomNetworkVariable.List.push_back({roomNetID, vector});
    CustomNetworkVariable.isDirty = true;
}

void ServerBaseNbe::ClearCustomValue() {
    CustomNetworkVariable.List.clear();
    CustomNetworkVariable.isDirty = true;
}

void ServerBaseNbe::GameCreateRoomOverClientRpc() { NotBuiltYet(); }
void ServerBaseNbe::SyncRatGameTimeClientRpc(float timer) { NotBuiltYet(); }
void ServerBaseNbe::OnCreatedPlayerServerRpc(uint64_t clientId, const std::string& prefab, int randomSeed) {
    NotBuiltYet();
}
void ServerBaseNbe::OnStartReplenishMonsterServerRpc(uint64_t clientId) { NotBuiltYet(); }
void ServerBaseNbe::OnStartReplenishTableServerRpc(uint64_t clientId) { NotBuiltYet(); }
void ServerBaseNbe::OnStartReplenishBlueDrumServerRpc(uint64_t clientId) { NotBuiltYet(); }
void ServerBaseNbe::OnStartReplenishMineCartServerRpc(uint64_t clientId) { NotBuiltYet(); }
void ServerBaseNbe::TryToUseCharacterServerRpc(const std::string& currentCharacterPrefab,
                                               const std::string& newCharacterPrefabPath, uint64_t clientId) {
    NotBuiltYet();
}
void ServerBaseNbe::RefreshCurrentUsingCharacterPrefabsServerRpc() { NotBuiltYet(); }
