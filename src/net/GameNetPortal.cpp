#include "net/GameNetPortal.h"

#include <stdexcept>

#include "engine/content/JsonRecords.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/SocketTransport.h"
#include "engine/net/WebRequest.h"
#include "net/ClientNetPortal.h"
#include "net/NetAdressScriptableObject.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/NetSetting.h"
#include "net/RegionPing.h"
#include "net/ServerNetPortal.h"
#include "net/TransportPicker.h"
#include "online/RoomService.h"

CLASS(GameNetPortal, Component, NetAdress);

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

// --- Regions ---

void GameNetPortal::GetServcie() { StartRoutine(MeasureRegions()); }

Routine GameNetPortal::MeasureRegions() {
    const NetSetting& setting = *NetSetting::Setting();
    Ref<WebRequest> request = WebRequest::Get(
        Format("{0}/v1/game/games/{{{1}}}/ping-services", setting.relayApiHost, setting.relayApplicationId));
    request->SetHeader("Authorization", "Basic " + setting.relayCredential);
    co_await request->Send();
    if (request->Result() != WebResult::Success) {
        Log::Error("ping最低的服务器 失败");
        co_return;
    }
    PingServiceInfo info;
    ReadJson(request->Text(), info);
    Log::Message("所有服务器地址:{0}", request->Text());
    RegionPing ping;
    co_await ping.CheckLowPing(info);
    const std::string best = ping.Best(), name = NetAdress ? NetAdress->GetAdressName(best) : "";
    Log::Message("最小Ping地址:{0}", best);
    if (name.empty()) co_return;
    Log::Message("最小Ping地址设置:{0}", name);
    region = name;
}

void GameNetPortal::OnSceneLoaded(uint64_t clientId, const std::string& sceneName) {
    m_ServerPortal->OnClientSceneChanged(clientId, ServerNetPortal::NumberOfScene(sceneName));
}

Routine GameNetPortal::InitTcbServer() { return NotBuiltYet(); }
Routine GameNetPortal::GetConfig(std::function<void()> callback) { return NotBuiltYet(); }
