#pragma once
#include "engine/core/Dictionary.h"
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

    void TryToUseCharacterServerRpc(const std::string& currentCharacterPrefab,
                                    const std::string& newCharacterPrefabPath, uint64_t clientId);
    void RefreshCurrentUsingCharacterPrefabsServerRpc();
    // On the host: gives up one character for another one, unless somebody has that.
    bool TakeCharacter(const std::string& current, const std::string& wanted);
    void RefreshCharacters();

    void OnNetworkSpawn() override;
    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    HashSet<std::string> usingCharacterList;  // by their templates

    static inline Ref<ServerBaseNbe> s_instance;
};
