/*
 * Decides on the host who may join, and keeps two tables by client number: the player's id and the
 * scene he is in. ApprovalCheck fills both for a joining client, while the host's own scene is
 * entered in OnNetworkReady. OnClientDisconnect removes the entries and frees the character that
 * ServerBaseNbe holds for that client. A client's portal is switched off once the network is
 * ready, until TakeOver makes its peer the host.
 */
#include "net/ServerNetPortal.h"

#include "engine/core/JsonRecords.h"
#include "engine/scene/Scene.h"
#include "engine/session/NetworkManager.h"
#include "net/ClientNetPortal.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "net/ServerBaseNbe.h"

CLASS(ServerNetPortal, Component, m_ServerBaseNgo);

static constexpr size_t kMaxClients = 2;

void ServerNetPortal::WhenEnabled() {
    // The first portal stays; a later one destroys its own object and registers nothing as the
    // instance.
    if (s_instance && s_instance != this) {
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
}

void ServerNetPortal::WhenStarted() {
    m_Portal = GetComponent<GameNetPortal>();
    NetworkManager* manager = NetworkManager::Singleton();
    if (!manager) return;
    manager->ConnectionApprovalCallback.Add<&ServerNetPortal::ApprovalCheck>(this);
    manager->OnServerStarted.Add<&ServerNetPortal::ServerStartedHandler>(this);
}

void ServerNetPortal::WhenDestroyed() {
    // A second copy that was turned away in WhenEnabled stops here, so that it doesn't clear the
    // first one's entry.
    if (s_instance.Identity() != this) return;
    s_instance = nullptr;
    NetworkManager* manager = NetworkManager::Singleton();
    if (!manager) return;
    manager->ConnectionApprovalCallback.Remove<&ServerNetPortal::ApprovalCheck>(this);
    manager->OnServerStarted.Remove<&ServerNetPortal::ServerStartedHandler>(this);
}

// --- Who may join ---

void ServerNetPortal::ApprovalCheck(ConnectionRequest* request) {
    const uint64_t id = request->ClientId;
    // The length is checked before any parsing: 1024 bytes still pass, 1025 are refused.
    if (request->Payload.size() > k_MaxConnectPayload) {
        request->IsApproved = false;
        return;
    }
    // The host's own connection needs no payload and isn't held against the limit, so it must be
    // handled before both.
    if (id == Network::LocalClientId()) {
        ClientId2PlayerId[id] = PlayerService::SelfPlayerObjectId();
        Log::Message("[ClientId2PlayerId]主机自己连上 add clientId:{0}", id);
        request->IsApproved = true;
        return;
    }
    ConnectionPayload payload;
    try {
        ReadJson(request->Payload, payload);
    } catch (const DataError&) {
        request->IsApproved = false;
        return;
    }
    // With two clients connected, 2 >= 2 holds and a further one is turned away, but only after a
    // delay. An unreadable payload has been refused at once by then, even in a full room.
    if (NetworkManager::Singleton()->ConnectedClientIds().size() >= kMaxClients) {
        StartRoutine(RefuseLater(request));
        return;
    }
    m_ClientSceneMap[id] = payload.clientScene;
    ClientId2PlayerId[id] = payload.playerId;
    Log::Message("[ClientId2PlayerId]其他客户端连上 add clientId:{0}", id);
    request->IsApproved = true;
}

Routine ServerNetPortal::RefuseLater(Ref<ConnectionRequest> request) {
    co_await Seconds(2.5f);
    request->IsApproved = false;
}

// --- The session ---

void ServerNetPortal::ServerStartedHandler() {
    Log::Message("   222 ServerStartedHandler~");
    GameObject::Instantiate(m_ServerBaseNgo.Get())->GetComponent<NetworkObject>()->Spawn(Network::ServerClientId());
}

void ServerNetPortal::OnNetworkReady() {
    Log::Message(" OnNetworkReady  ServerNetPortal~");
    // A peer that hosted before may still have the callback registered, so it is taken off before
    // the portal is switched off.
    if (!Network::IsServer()) {
        ResetDisconnectEvent();
        SetEnabled(false);
        return;
    }
    NetworkManager::Singleton()->OnClientDisconnectCallback.Add<&ServerNetPortal::OnClientDisconnect>(this);
    // ApprovalCheck enters only the id for the host, so his scene has to be added here. Without
    // it, AreAllClientsInServerScene would not count him.
    if (Network::IsHost()) m_ClientSceneMap[Network::LocalClientId()] = ServerScene();
}

void ServerNetPortal::TakeOver() {
    // Undoes the switching off that OnNetworkReady did while this peer was a client. The network
    // must count this peer as the server already, or OnNetworkReady would switch the portal off
    // again.
    SetEnabled(true);
    ClientId2PlayerId[Network::LocalClientId()] = PlayerService::SelfPlayerObjectId();
    OnNetworkReady();
}

void ServerNetPortal::ResetDisconnectEvent() {
    NetworkManager::Singleton()->OnClientDisconnectCallback.Remove<&ServerNetPortal::OnClientDisconnect>(this);
}

void ServerNetPortal::OnUserDisconnectRequest() {
    // The shutdown comes a frame later, in a routine that runs on the other portal and uses no
    // member of this one. The manager is looked up again after the wait, as it may be gone by
    // then.
    if (Network::IsHost()) m_Portal->StartRoutine(ShutdownLater());
    m_ClientSceneMap.Clear();
}

FreeRoutine ServerNetPortal::ShutdownLater() {
    co_await NextFrame();
    if (NetworkManager* manager = NetworkManager::Singleton()) manager->Shutdown();
}

// --- The clients ---

void ServerNetPortal::OnClientDisconnect(uint64_t clientId) {
    m_ClientSceneMap.Remove(clientId);
    if (clientId == Network::LocalClientId()) ResetDisconnectEvent();
    Log::Message("[ClientId2PlayerId]remove clientId:{0}", clientId);
    ClientId2PlayerId.Remove(clientId);
    // Lets the remaining player choose the character that the leaving one held. The object may
    // already have left the session, hence the check.
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) server->FreeCharacter(clientId);
}

ClientTargets ServerNetPortal::GetOtherCrp(uint64_t clientId) const {
    // Works on a copy, so the manager's list stays whole. With clients 0 and 1 connected, asking
    // for the others of 0 gives 1 alone.
    std::vector<uint64_t> others = NetworkManager::Singleton()->ConnectedClientIds();
    std::erase(others, clientId);
    return others;
}

ClientTargets ServerNetPortal::GetSelfCrp(uint64_t clientId) const { return std::vector{clientId}; }

// --- Scenes ---

int ServerNetPortal::NumberOfScene(std::string_view name) { return static_cast<int>(HashOf(name) >> 1); }
int ServerNetPortal::ServerScene() { return NumberOfScene(Scenes::Active()->Name()); }

bool ServerNetPortal::AreAllClientsInServerScene() const {
    const int scene = ServerScene();
    // Only clients with an entry count, so an empty table gives true.
    for (const auto& [client, its] : m_ClientSceneMap)
        if (its != scene) return false;
    return true;
}
