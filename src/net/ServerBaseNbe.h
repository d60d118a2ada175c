#pragma once
#include "engine/core/Dictionary.h"
#include "engine/session/NetworkBehaviour.h"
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
    // This peer chooses anew.
    void TellFreeCharacter();
    // On the host: gives up the client's character for another one, unless somebody else has that.
    bool TakeCharacter(uint64_t clientId, const std::string& wanted);
    void FreeCharacter(uint64_t clientId) { m_characters.Remove(clientId); }
    void RefreshCharacters();

    void OnNetworkSpawn() override;
    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    Dictionary<uint64_t, std::string> m_characters;  // in use, by the clients

    static inline Ref<ServerBaseNbe> s_instance;
};
