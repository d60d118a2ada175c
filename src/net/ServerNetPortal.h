#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/net/Network.h"

class ConnectionRequest;
class GameNetPortal;

// The host's side of the connections: lets clients in and remembers who they are and where.
class ServerNetPortal : public Component {
public:
    static constexpr size_t k_MaxConnectPayload = 1024;

    // Null before the portal was made.
    static ServerNetPortal* Instance() { return s_instance; }

    Ref<GameObject> m_ServerBaseNgo;  // the template of the host's own object

    // All connected clients but one, and that one alone.
    ClientTargets GetOtherCrp(uint64_t clientId) const;
    ClientTargets GetSelfCrp(uint64_t clientId) const;
    Dictionary<uint64_t, std::string> ClientId2PlayerId;

    // The number by which both peers know a scene.
    static int NumberOfScene(std::string_view name);
    static int ServerScene();
    bool AreAllClientsInServerScene() const;

    void ApprovalCheck(ConnectionRequest* request);
    void OnNetworkReady();
    // This peer goes on as the host.
    void TakeOver();
    void OnClientSceneChanged(uint64_t clientId, int sceneIndex) { m_ClientSceneMap[clientId] = sceneIndex; }
    void OnUserDisconnectRequest();
    void ResetDisconnectEvent();
    void Clear() { m_ClientSceneMap.Clear(); }

    void WhenEnabled() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void ServerStartedHandler();
    void OnClientDisconnect(uint64_t clientId);
    static Routine RefuseLater(Ref<ConnectionRequest> request);
    static FreeRoutine ShutdownLater();

    static inline Ref<ServerNetPortal> s_instance;

    Ref<GameNetPortal> m_Portal;
    Dictionary<uint64_t, int> m_ClientSceneMap;
};
