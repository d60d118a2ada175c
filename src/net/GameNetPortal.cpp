#include "net/GameNetPortal.h"

#include <stdexcept>

#include "engine/net/NetworkManager.h"
#include "engine/net/SocketTransport.h"
#include "net/ClientNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/ServerNetPortal.h"
#include "net/TransportPicker.h"
#include "online/RoomService.h"

CLASS(GameNetPortal, Component);

bool GameNetPortal::IsMultiplayerMode() {
    return s_instance && s_instance->NetProcessMgr && s_instance->NetProcessMgr->IsMultiPlayerMode;
}

bool GameNetPortal::IsNet_2_Player_Game() {
    return IsMultiplayerMode() && RoomService::Instnace()->GetCurrentRoomPlayerCount() > 1;
}

bool GameNetPortal::IsNet_1_Player_Game() {
    return IsMultiplayerMode() && RoomService::Instnace()->GetCurrentRoomPlayerCount() == 1;
}

bool GameNetPortal::IsHostClient() { return Network::IsHost(); }
bool GameNetPortal::IsViceClient() { return Network::IsClient() && !Network::IsServer(); }
bool GameNetPortal::NetWorkManagerIsOK() { return Network::IsClient() || Network::IsServer(); }

void GameNetPortal::WhenCreated() {
    if (s_instance) {
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
    m_ClientPortal = GetComponent<ClientNetPortal>();
    m_ServerPortal = GetComponent<ServerNetPortal>();
    NetResource = GetComponent<::NetResource>();
    gameObject()->KeepAcrossScenes();
    region = "Shanghai";
    if (NetworkManager* manager = NetworkManager::Singleton())
        manager->OnClientConnectedCallback.Add<&GameNetPortal::OnClientConnected>(this);
}

void GameNetPortal::WhenDestroyed() {
    if (s_instance.Identity() != this) return;
    s_instance = nullptr;
    if (NetworkManager* manager = NetworkManager::Singleton())
        manager->OnClientConnectedCallback.Remove<&GameNetPortal::OnClientConnected>(this);
}

void GameNetPortal::EachFrame() {
    if (NetProcessMgr) NetProcessMgr->Update();
}

// --- Begin and end ---

void GameNetPortal::StartVantorRelayHost(std::function<void(bool)> callback) {
    m_ClientPortal->needReconnectFlag = false;
    NetworkManager* manager = NetworkManager::Singleton();
    manager->Transport = manager->GetComponent<TransportPicker>()->VantorRelayTransport();
    manager->StartHost();
    m_ClientPortal->needReconnectFlag = true;
    if (callback) callback(true);
}

void GameNetPortal::StartHost(const std::string& ipaddress, int port) {
    NetworkManager* manager = NetworkManager::Singleton();
    NetworkTransport* transport = manager->GetComponent<TransportPicker>()->IpHostTransport();
    manager->Transport = transport;
    auto* socket = As<SocketTransport>(transport);
    if (!socket)
        throw std::invalid_argument(
            Format("unhandled IpHost transport {0}", transport ? transport->GetClass().name : "none"));
    if (port != 0 && !ipaddress.empty()) socket->SetConnectionData(ipaddress, static_cast<uint16_t>(port));
    manager->StartHost();
}

void GameNetPortal::StartHost() { NetworkManager::Singleton()->StartHost(); }

void GameNetPortal::RequestDisconnect() {
    if (Network::IsServer()) NetworkManager::Singleton()->OnSceneLoaded.Remove<&GameNetPortal::OnSceneLoaded>(this);
    m_ClientPortal->OnUserDisconnectRequest();
    m_ServerPortal->OnUserDisconnectRequest();
    if (NetProcessMgr) NetProcessMgr->Dispose();
}

// --- Clients ---

void GameNetPortal::OnClientConnected(uint64_t clientId) {
    if (!Network::IsHost()) {
        if (Network::IsClient()) HandleNetworkReady();
        return;
    }
    if (clientId == Network::LocalClientId()) {
        HandleNetworkReady();
        NetworkManager::Singleton()->OnSceneLoaded.Add<&GameNetPortal::OnSceneLoaded>(this);
    }
    Log::Message("clientId:{0} 连上来了", clientId);
    SpawnForClient(NetResource->m_ClientBaseNgo.Get(), clientId);
    SpawnForClient(NetResource->m_PlayerNgo.Get(), clientId);
}

void GameNetPortal::SpawnForClient(const GameObject* prefab, uint64_t clientId) {
    GameObject::Instantiate(prefab)->GetComponent<NetworkObject>()->Spawn(clientId);
}

void GameNetPortal::HandleNetworkReady() {
    if (Network::IsHost()) m_ClientPortal->OnConnectFinished(ConnectStatus::Success, "");
    m_ClientPortal->OnNetworkReady();
    m_ServerPortal->SetEnabled(true);
    m_ServerPortal->OnNetworkReady();
    NetProcessMgr = New<::NetProcessMgr>();
    NetProcessMgr->Init();
    NetProcessMgr->StartNetProcess(Network::IsServer(), Network::IsClient(), false);
    NetProcessMgr->SetAutoSelectMyPlayer(m_ClientPortal->CachePlayerPrefab);
    m_ClientPortal->CachePlayerPrefab.clear();
}

void GameNetPortal::OnSceneLoaded(uint64_t clientId, const std::string& sceneName) {
    m_ServerPortal->OnClientSceneChanged(clientId, ServerNetPortal::NumberOfScene(sceneName));
}

Routine GameNetPortal::InitTcbServer() { return NotBuiltYet(); }
Routine GameNetPortal::GetConfig(std::function<void()> callback) { return NotBuiltYet(); }
