#pragma once
#include "engine/net/NetworkBehaviour.h"
#include "net/MyCustomNetworkVariable.h"

// The host's object for what belongs to no player: the floor's teleporters, late joiners, characters in use.
class ServerBaseNbe : public NetworkBehaviour {
public:
    // This peer's copy; null outside a session.
    static ServerBaseNbe* Instance() { return s_instance; }

    MyCustomNetworkVariable CustomNetworkVariable;
    void AddCustomValue(const std::string& roomNetID, Vector3 vector);
    void ClearCustomValue();

    // The floor stands.
    void GameCreateRoomOverClientRpc();
    void SyncRatGameTimeClientRpc(float timer);

    void OnCreatedPlayerServerRpc(uint64_t clientId, const std::string& prefab, int randomSeed);
    // The client drops what it has of that kind before the host sends all again.
    void OnStartReplenishMonsterServerRpc(uint64_t clientId);
    void OnStartReplenishTableServerRpc(uint64_t clientId);
    void OnStartReplenishBlueDrumServerRpc(uint64_t clientId);
    void OnStartReplenishMineCartServerRpc(uint64_t clientId);

    void TryToUseCharacterServerRpc(const std::string& currentCharacterPrefab,
                                    const std::string& newCharacterPrefabPath, uint64_t clientId);
    void RefreshCurrentUsingCharacterPrefabsServerRpc();

private:
    static inline Ref<ServerBaseNbe> s_instance;
};
