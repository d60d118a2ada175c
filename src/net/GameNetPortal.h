#pragma once
#include "engine/Core.h"

class ClientNetPortal;
class NetAdressScriptableObject;
class NetProcessMgr;
class NetResource;
class NetworkManager;
class ServerNetPortal;

// The root of the co-op session, on one object that outlives the scenes. Everybody asks here whether a session is
// running and which part this peer plays; without one, every answer is that of single play.
class GameNetPortal : public Component {
public:
    // Null before the portal was made.
    static GameNetPortal* Instance() { return s_instance; }

    static bool IsMultiplayerMode();
    // By the number of players in the online room.
    static bool IsNet_2_Player_Game();
    static bool IsNet_1_Player_Game();
    // The host is the server and plays too; the vice client is the peer that joined it.
    static bool IsHostClient();
    static bool IsViceClient();
    static bool NetWorkManagerIsOK();
    // Where this peer looks for rooms.
    static const std::string& Region() { return region; }
    // Looks for the region that answers best.
    void GetServcie();

    // Null until the network is ready, and kept when the session has ended.
    Ref<::NetProcessMgr> NetProcessMgr;
    Ref<::NetResource> NetResource;
    Ref<NetAdressScriptableObject> NetAdress;  // the names of the regions
    Ref<ClientNetPortal> m_ClientPortal;
    Ref<ServerNetPortal> m_ServerPortal;

    void StartVantorRelayHost(std::function<void(bool)> callback = nullptr);
    // Without an address or port, those that are set in the transport.
    void StartHost(const std::string& ipaddress, int port);
    void StartHost();
    // The host has left, and this peer goes on in his place; the next client gets the id.
    void TakeOver(uint64_t nextClientId);
    // Leaves the session.
    void RequestDisconnect();

    // Logs in at the game's own backend, then asks for the remote configuration.
    Routine InitTcbServer();
    static FreeRoutine GetConfig(std::function<void()> callback = nullptr);
    // The same for everybody who goes on at once, whenever the answer comes.
    static void RefreshConfig();
    static inline bool GetConfigOver = false;

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void OnClientConnected(uint64_t clientId);
    void HandleNetworkReady();
    void SpawnForClient(const GameObject* prefab, uint64_t clientId);
    Routine MeasureRegions();
    void OnSceneLoaded(uint64_t clientId, const std::string& sceneName);

    static inline Ref<GameNetPortal> s_instance;
    static inline std::string region;
};
