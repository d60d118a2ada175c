/*
 * Carries a session from start to end and looks after the backend's settings. Starting a host or
 * client leads to OnClientConnected, which readies the portals and creates the NetProcessMgr; a
 * host then spawns a hub and a player object for each client that connects. EachFrame drives that
 * manager until the session is left. Apart from the session, routines pick the region with the
 * lowest ping, log in to the backend and read from its configuration whether the crossover is on.
 */
#include "net/GameNetPortal.h"

#include <charconv>
#include <stdexcept>

#include "core/CoroutineComponent.h"
#include "engine/core/JsonRecords.h"
#include "engine/platform/DateTime.h"
#include "engine/platform/Program.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/SocketTransport.h"
#include "engine/web/WebRequest.h"
#include "net/ClientNetPortal.h"
#include "net/GameCommonService.h"
#include "net/NetAdressScriptableObject.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/NetSetting.h"
#include "net/PlayerService.h"
#include "net/RegionPing.h"
#include "net/RelayService.h"
#include "net/ServerNetPortal.h"
#include "net/TcbMsg.h"
#include "net/TcbUtil.h"
#include "net/TransportPicker.h"
#include "run/GameManager.h"

CLASS(GameNetPortal, Component, NetAdress);

// False until HandleNetworkReady has made the manager, even if the network is already running.
bool GameNetPortal::IsMultiplayerMode() {
    return s_instance && s_instance->NetProcessMgr && s_instance->NetProcessMgr->IsMultiPlayerMode;
}

bool GameNetPortal::IsNet_2_Player_Game() {
    return IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() > 1;
}

bool GameNetPortal::IsNet_1_Player_Game() {
    // Not the opposite of the question above: with a player count of 0 both are false.
    return IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() == 1;
}

bool GameNetPortal::IsHostClient() { return Network::IsHost(); }
bool GameNetPortal::IsViceClient() { return Network::IsClient() && !Network::IsServer(); }
bool GameNetPortal::NetWorkManagerIsOK() { return Network::IsClient() || Network::IsServer(); }

void GameNetPortal::WhenCreated() {
    // A second portal leaves before it subscribes, so no connection is handled twice.
    if (s_instance) {
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
    m_ClientPortal = GetComponent<ClientNetPortal>();
    m_ServerPortal = GetComponent<ServerNetPortal>();
    NetResource = GetComponent<::NetResource>();
    gameObject()->KeepAcrossScenes();
    // Holds until MeasureRegions finds a better one, and stays if the measuring fails.
    region = "Shanghai";
    if (NetworkManager* manager = NetworkManager::Singleton())
        manager->OnClientConnectedCallback.Add<&GameNetPortal::OnClientConnected>(this);
}

void GameNetPortal::WhenDestroyed() {
    // A rejected duplicate must not dispose of the running session.
    if (s_instance.Identity() != this) return;
    s_instance = nullptr;
    if (NetProcessMgr) NetProcessMgr->Dispose();  // nobody may have left the session
    if (NetworkManager* manager = NetworkManager::Singleton())
        manager->OnClientConnectedCallback.Remove<&GameNetPortal::OnClientConnected>(this);
}

void GameNetPortal::EachFrame() {
    if (NetProcessMgr) NetProcessMgr->Update();
}

// --- Begin and end ---

void GameNetPortal::StartVantorRelayHost(std::function<void(bool)> callback) {
    // Down while the host starts and up again once StartHost has returned.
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
    // Also reached without any transport, which the text then calls "none".
    if (!socket)
        throw std::invalid_argument(
            Format("unhandled IpHost transport {0}", transport ? transport->GetClass().name : "none"));
    // Address and port are taken only together; if either is missing, the transport keeps the
    // connection data that it has.
    if (port != 0 && !ipaddress.empty()) socket->SetConnectionData(ipaddress, static_cast<uint16_t>(port));
    manager->StartHost();
}

void GameNetPortal::StartHost() { NetworkManager::Singleton()->StartHost(); }

// Turns this peer into the host of the running session. The network changes hands first, so that
// the server portal and the monster process act as the host's.
void GameNetPortal::TakeOver(uint64_t nextClientId) {
    NetworkManager* manager = NetworkManager::Singleton();
    manager->ChangeHost(nextClientId);
    m_ServerPortal->TakeOver();
    if (auto* monsters = NetCreateDestroyMonsterProcess::DirectInstance.Get()) monsters->DropWaves();
    // OnClientConnected subscribes this only when the own client connects as host, which does not
    // happen again for a peer that takes over.
    manager->OnSceneLoaded.Add<&GameNetPortal::OnSceneLoaded>(this);
}

void GameNetPortal::RequestDisconnect() {
    // Has to come before the portals shut the network down, while IsServer still tells that this
    // peer was the host.
    if (Network::IsServer()) NetworkManager::Singleton()->OnSceneLoaded.Remove<&GameNetPortal::OnSceneLoaded>(this);
    if (NetProcessMgr) NetProcessMgr->Dispose();  // first, for nobody has left this peer alone
    m_ClientPortal->OnUserDisconnectRequest();
    m_ServerPortal->OnUserDisconnectRequest();
}

// --- Clients ---

void GameNetPortal::OnClientConnected(uint64_t clientId) {
    if (!Network::IsHost()) {
        // A joining client only readies itself; hubs and player objects are spawned by the host.
        if (Network::IsClient()) HandleNetworkReady();
        return;
    }
    if (clientId == Network::LocalClientId()) {
        // Before the spawning below, because the host's own hub looks for the NetProcessMgr as
        // soon as it spawns.
        HandleNetworkReady();
        NetworkManager::Singleton()->OnSceneLoaded.Add<&GameNetPortal::OnSceneLoaded>(this);
    }
    Log::Message("clientId:{0} 连上来了", clientId);
    // The host comes through here for itself too, so it gets a hub and a player object like any
    // other client. The hub goes first, since LinkPlayerNgo2 ties a player only to a hub that is
    // already known.
    SpawnForClient(NetResource->m_ClientBaseNgo.Get(), clientId);
    SpawnForClient(NetResource->m_PlayerNgo.Get(), clientId);
}

void GameNetPortal::SpawnForClient(const GameObject* prefab, uint64_t clientId) {
    // Spawned in that client's name, which is how its peer recognizes the hub as its own.
    GameObject::Instantiate(prefab)->GetComponent<NetworkObject>()->Spawn(clientId);
}

void GameNetPortal::HandleNetworkReady() {
    // The empty name wipes the cached character, so a host has none selected for it below. A
    // joining client skips this and keeps the one from before the connection broke.
    if (Network::IsHost()) m_ClientPortal->OnConnectFinished(ConnectStatus::Success, "");
    m_ClientPortal->OnNetworkReady();
    m_ServerPortal->SetEnabled(true);
    m_ServerPortal->OnNetworkReady();
    // Each session gets a new manager. Init goes before the start, and the hub starts the
    // processes a second time once it has spawned.
    NetProcessMgr = New<::NetProcessMgr>();
    NetProcessMgr->Init();
    NetProcessMgr->StartNetProcess(Network::IsServer(), Network::IsClient(), false);
    NetProcessMgr->SetAutoSelectMyPlayer(m_ClientPortal->CachePlayerPrefab);
    // Used once: the next session must not select this character again.
    m_ClientPortal->CachePlayerPrefab.clear();
}

// --- Regions ---

void GameNetPortal::GetServcie() { StartRoutine(MeasureRegions()); }

Routine GameNetPortal::MeasureRegions() {
    const NetSetting& setting = *NetSetting::Setting();
    // The doubled braces print as single ones around the id: an id of abc gives
    // games/{abc}/ping-services.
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
    // The ping yields an address, while region holds a name. Without the address table, or for an
    // address it does not know, the name is empty and the region stays as it was.
    const std::string best = ping.Best(), name = NetAdress ? NetAdress->GetAdressName(best) : "";
    Log::Message("最小Ping地址:{0}", best);
    if (name.empty()) co_return;
    Log::Message("最小Ping地址设置:{0}", name);
    region = name;
}

void GameNetPortal::OnSceneLoaded(uint64_t clientId, const std::string& sceneName) {
    // The server portal keeps scenes by number, so the name is translated on the way.
    m_ServerPortal->OnClientSceneChanged(clientId, ServerNetPortal::NumberOfScene(sceneName));
}

// --- The backend ---

Routine GameNetPortal::InitTcbServer() {
    // Up to three logins, none begun later than five seconds after the first. The time is checked
    // only between attempts: if two logins take 3 seconds each, the second runs to its end at 6
    // and a third is not begun.
    static constexpr int kAttempts = 3;
    static constexpr float kPatience = 5;
    co_await NextFrame();
    if (!NetSetting::HasBackend()) co_return;
    // Another account may have logged in before.
    TcbUtil::Wir_GetInitData_Result = false;
    // Unscaled time keeps running while the game is paused or slowed.
    const float end = Time::UnscaledTime() + kPatience;
    for (int attempt = 0; attempt < kAttempts && !TcbUtil::Wir_GetInitData_Result && Time::UnscaledTime() < end;
         ++attempt) {
        Log::Message("  开始用Wir Init~  {0}", attempt);
        co_await TcbUtil::Login();
    }
    if (TcbUtil::Wir_GetInitData_Result) {
        // GetConfigOver is set whether the configuration was read or the request failed, so
        // whoever waits for it is not held up by a failure.
        co_await GetConfig([] { GetConfigOver = true; });
        co_return;
    }
    // Without a login the game ends with a message, unless IsOwed is set.
    if (!TcbUtil::IsOwed) TcbMsg::QuitWith("#T_TIPS", TcbMsg::LoginMessage);
}

// A crossover with another game lasts until the time that the backend names.
static bool IsCrossoverOn(const GetConfigRequestInfo& config) {
    static constexpr int kSuccess = 100;
    // CallFun reports an answer with any code as a success, so the code has to be checked here.
    if (config.code != kSuccess) {
        Log::Message("获取配置信息失败:{0}", config.code);
        return false;
    }
    int64_t expiry = 0;
    const char* end = config.linkageExpire.data() + config.linkageExpire.size();
    const auto [stop, error] = std::from_chars(config.linkageExpire.data(), end, expiry);
    // The whole text must be a number: "1700x" stops before its end and an empty text gives an
    // error. Both count as no crossover.
    if (error != std::errc() || stop != end) {
        Log::Message("联动失效时间戳转换失败");
        return false;
    }
    // The expiry is in seconds, the clock in milliseconds. The named second itself still counts:
    // with expiry 1000 and a clock of 1000900, 1000 < 1000 is false and the crossover is on.
    const bool isOver = expiry < DateTime::UnixMilliseconds() / 1000;
    if (isOver) Log::Message("联动已失效!!");
    if (!isOver && config.testCode != 0) Log::Message("测试屏蔽联动!!");
    // A testCode other than 0 turns the crossover off even before its time is over.
    return !isOver && config.testCode == 0;
}

void GameNetPortal::RefreshConfig() {
    // Run by the shared component, so the request does not depend on this portal; without that
    // component nothing is asked.
    if (CoroutineComponent* routines = CoroutineComponent::Instance()) routines->Run(GetConfig());
}

FreeRoutine GameNetPortal::GetConfig(std::function<void()> callback) {
    // Without a login or a backend the callback is not called and the crossover keeps its present
    // state.
    if (!PlayerService::Instnace()->IsLogined || !NetSetting::HasBackend()) {
        co_await NextFrame();
        co_return;
    }
    Log::Message("[开始获取配置信息]");
    // Stays false when the request fails, which turns the crossover off. The handler may write to
    // it by reference because this routine waits for the call to end.
    bool isOn = false;
    co_await GameCommonService::CallFun<GetConfigRequestInfo>(
        "GetConfig", std::string(), [&isOn](const GetConfigRequestInfo& config) { isOn = IsCrossoverOn(config); },
        [](const FailedResponse&) { Log::Warning("获取配置信息失败"); });
    GameManager::SetRodIzaActive(isOn);
    if (callback) callback();
}
