#include "net/ServerBaseNbe.h"

#include "app/EventComponent.h"
#include "app/Events.h"
#include "app/GameEntry.h"
#include "bosses/VivOdiDeathController.h"
#include "core/OrvikRandom.h"
#include "engine/net/NetworkManager.h"
#include "engine/scene/Scene.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "net/GameSceneSyncProcess.h"
#include "net/LobbyPlayerData.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetProcessMgr.h"
#include "net/ServerNetPortal.h"
#include "net/SharedEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(ServerBaseNbe, NetworkBehaviour);
RECORD(NetRoomData, netID, pos);
RECORD(LobbyPlayerData, PlayerId, Prefab, IsHost, RandomSeed);

void ServerBaseNbe::OnNetworkSpawn() {
    s_instance = this;
    gameObject()->KeepAcrossScenes();
}

void ServerBaseNbe::WhenDisabled() {
    if (s_instance == this) s_instance = nullptr;
}

static ClientTargets Only(uint64_t clientId) { return ServerNetPortal::Instance()->GetSelfCrp(clientId); }

// --- Teleporters ---

static const SharedEvent<ServerBaseNbe, std::vector<NetRoomData>> s_teleporters(
    "ServerBaseNbe.CustomNetworkVariable", EventPath::FromHost,
    [](ServerBaseNbe* server, const std::vector<NetRoomData>& list) {
        if (!Network::IsServer()) server->CustomNetworkVariable.List = list;
    });

void ServerBaseNbe::AddCustomValue(const std::string& roomNetID, Vector3 vector) {
    CustomNetworkVariable.List.push_back({roomNetID, vector});
    CustomNetworkVariable.isDirty = true;
}

void ServerBaseNbe::ClearCustomValue() {
    CustomNetworkVariable.List.clear();
    CustomNetworkVariable.isDirty = true;
}

// All changes of a frame travel at once, and before anything that is told of them later.
void ServerBaseNbe::EachFrameLate() {
    if (Network::IsServer() && std::exchange(CustomNetworkVariable.isDirty, false))
        s_teleporters.Tell(this, CustomNetworkVariable.List);
}

// --- Notices of the host ---

static const SharedEvent<ServerBaseNbe> s_createRoomOver({0, 2598767857}, EventPath::FromHost, [](ServerBaseNbe*) {
    if (GameNetPortal::IsMultiplayerMode()) GameSceneSyncProcess::SyncCreateRoomOver();
});
static const SharedEvent<ServerBaseNbe, float> s_ratGameTime({0, 1266461207}, EventPath::FromHost,
                                                             [](ServerBaseNbe*, float timer) {
                                                                 PunchoutController* match =
                                                                     PunchoutController::Instance();
                                                                 if (Network::IsHost() || !match) return;
                                                                 match->Timer = timer;
                                                                 match->UpdateTimer();
                                                             });
static const SharedEvent<ServerBaseNbe> s_createBridge({0, 2292124326}, EventPath::FromHost, [](ServerBaseNbe*) {
    auto* death = Network::IsHost() ? nullptr : FindFirst<VivOdiDeathController>(true);
    if (death) death->SyncCreateBridge();
});

void ServerBaseNbe::GameCreateRoomOverClientRpc() { s_createRoomOver.Tell(this); }
void ServerBaseNbe::SyncRatGameTimeClientRpc(float timer) { s_ratGameTime.Tell(this, timer); }
void ServerBaseNbe::SyncCreateBridgeClientRpc() { s_createBridge.Tell(this); }

static const SharedEvent<ServerBaseNbe, int> s_runSeed({0, 4046974833}, EventPath::FromHost,
                                                       [](ServerBaseNbe*, int seed) {
                                                           Log::Message("[同步随机种子]副机收到 随机种子");
                                                           GameManager::Instance()->SetCurrentRunSeed(seed);
                                                       });
static const SharedEvent<ServerBaseNbe> s_askRunSeed({1182094374, 0}, EventPath::ToHost, [](ServerBaseNbe* server) {
    Log::Message("[同步随机种子]主机发送 随机种子");
    GameManager* game = GameManager::Instance();
    if (game->CurrentRunSeed() == 0) {
        OrvikRandom::InitializeRandom();
        game->SetCurrentRunSeed(OrvikRandom::GenerationRandomRange(1, 1000000000));
    }
    s_runSeed.TellOnly(server, ServerNetPortal::Instance()->GetOtherCrp(server->OwnerClientId()),
                       game->CurrentRunSeed());
});
void ServerBaseNbe::SyncCurrentRunSeedServerRpc() { s_askRunSeed.Tell(this); }

// --- The world is sent again to somebody who joins ---

// The client first drops what it has of the kind and the host doesn't know of.
class ReplenishEvent {
public:
    ReplenishEvent(EventIds ids, std::string_view kind, std::string_view things, void (NetProcessMgr::*clear)())
        : m_hostText(Format("[{0}]主机发送 准备补发，通知副机清理数据", kind)),
          m_clientText(Format("[{0}]副机接收 准备补发  先清理本地的所有{1}", kind, things)),
          m_clear({0, ids.client}, EventPath::FromHost,
                  [this, clear](ServerBaseNbe*) {
                      Log::Message("{0}", m_clientText);
                      NetProcessMgr* manager = GameNetPortal::Instance()->NetProcessMgr.Get();
                      if (manager) (manager->*clear)();
                  }),
          m_start({ids.server, 0}, EventPath::ToHost, [this](ServerBaseNbe* server, uint64_t clientId) {
              Log::Message("{0}", m_hostText);
              m_clear.TellOnly(server, Only(clientId));
          }) {}
    void Tell(ServerBaseNbe* server, uint64_t clientId) const { m_start.Tell(server, clientId); }

private:
    std::string m_hostText, m_clientText;
    SharedEvent<ServerBaseNbe> m_clear;
    SharedEvent<ServerBaseNbe, uint64_t> m_start;
};

static const ReplenishEvent s_monsters({1992652677, 1190656812}, "怪物", "怪物数据",
                                       &NetProcessMgr::DestroyLocalUnHoldMonsters);
static const ReplenishEvent s_tables({292100654, 3021061014}, "桌子", "桌子", &NetProcessMgr::DestroyLocalUnHoldTables);
static const ReplenishEvent s_barrels({3169293426, 1702530653}, "水桶", "水桶",
                                      &NetProcessMgr::DestroyLocalUnHoldBlueDrum);
static const ReplenishEvent s_mineCarts({200438516, 1447775418}, "矿车", "矿车",
                                        &NetProcessMgr::DestroyLocalUnHoldMineCarts);

void ServerBaseNbe::OnStartReplenishMonsterServerRpc(uint64_t clientId) { s_monsters.Tell(this, clientId); }
void ServerBaseNbe::OnStartReplenishTableServerRpc(uint64_t clientId) { s_tables.Tell(this, clientId); }
void ServerBaseNbe::OnStartReplenishBlueDrumServerRpc(uint64_t clientId) { s_barrels.Tell(this, clientId); }
void ServerBaseNbe::OnStartReplenishMineCartServerRpc(uint64_t clientId) { s_mineCarts.Tell(this, clientId); }

// --- Characters ---

static const SharedEvent<ServerBaseNbe, LobbyPlayerData> s_playerData(
    {0, 3604528294}, EventPath::FromHost, [](ServerBaseNbe*, const LobbyPlayerData& data) {
        auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
        if (!players) return;
        Log::Message("[角色]客户端接收 创建角色:PlayerId={0},Prefab={1}", data.PlayerId, data.Prefab);
        players->RecordPlayerPrefab(data);
    });
static const SharedEvent<ServerBaseNbe, uint64_t, std::string, int> s_createdPlayer(
    {1791484260, 0}, EventPath::ToHost,
    [](ServerBaseNbe* server, uint64_t clientId, const std::string& prefab, int randomSeed) {
        const std::string* id = ServerNetPortal::Instance()->ClientId2PlayerId.Find(clientId);
        if (!id) return;
        const LobbyPlayerData data{*id, prefab, clientId == Network::ServerClientId(), randomSeed};
        Log::Message("[角色]服务器通知 创建角色:clientId={0},isHost={1},PlayerId={2},Prefab={3}", clientId,
                     data.IsHost ? "True" : "False", data.PlayerId, data.Prefab);
        s_playerData.Tell(server, data);
    },
    CallRight::Anybody);

void ServerBaseNbe::OnCreatedPlayerServerRpc(uint64_t clientId, const std::string& prefab, int randomSeed) {
    s_createdPlayer.Tell(this, clientId, prefab, randomSeed);
}

static const SharedEvent<ServerBaseNbe, std::string, bool> s_mayUseCharacter(
    {0, 556302525}, EventPath::FromHost, [](ServerBaseNbe* server, const std::string& prefab, bool canUse) {
        if (EventComponent* events = GameEntry::Event())
            events->Fire(server, New<TryToUseCharacterNpcResponseEvent>(prefab, canUse));
    });
static const SharedEvent<ServerBaseNbe, std::string, std::string, uint64_t> s_tryToUseCharacter(
    {1543323202, 0}, EventPath::ToHost,
    [](ServerBaseNbe* server, const std::string& current, const std::string& wanted, uint64_t clientId) {
        if (clientId != NetworkManager::Singleton()->Caller()) return;
        s_mayUseCharacter.TellOnly(server, Only(clientId), wanted, server->TakeCharacter(current, wanted));
    },
    CallRight::Anybody);
static const SharedEvent<ServerBaseNbe> s_refreshCharacters({3357312165, 0}, EventPath::ToHost,
                                                            &ServerBaseNbe::RefreshCharacters, CallRight::Anybody);

void ServerBaseNbe::TryToUseCharacterServerRpc(const std::string& currentCharacterPrefab,
                                               const std::string& newCharacterPrefabPath, uint64_t clientId) {
    s_tryToUseCharacter.Tell(this, currentCharacterPrefab, newCharacterPrefabPath, clientId);
}
void ServerBaseNbe::RefreshCurrentUsingCharacterPrefabsServerRpc() { s_refreshCharacters.Tell(this); }

bool ServerBaseNbe::TakeCharacter(const std::string& current, const std::string& wanted) {
    if (!usingCharacterList.Add(wanted)) return false;
    usingCharacterList.Remove(current);
    return true;
}

void ServerBaseNbe::RefreshCharacters() {
    usingCharacterList.Clear();
    if (!GameManager::HasInstance()) return;
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
        if (player && !player->CharacterPrefabPath.empty()) usingCharacterList.Add(player->CharacterPrefabPath);
}
