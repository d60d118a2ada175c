#include "net/ClientBaseNbe.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "bosses/RedudizaruzIvuDeathController.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeManager.h"
#include "modes/CircleBurstChallengeModifier.h"
#include "modes/FlameTrapChallengeModifier.h"
#include "modes/FloorShockwaveChallengeModifier.h"
#include "modes/GunOverheatChallengeModifier.h"
#include "modes/HauntedChallengeModifier.h"
#include "modes/SkyRocketChallengeModifier.h"
#include "modes/ZoneControlChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "net/GameSceneSyncProcess.h"
#include "net/MidGameDataNbe.h"
#include "net/NetAutoSelectMyPlayerProcess.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetKickableSyncProcess.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetMidGameDataSyncProcess.h"
#include "net/NetMineCartSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/NetTableSyncProcess.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/ServerNetPortal.h"
#include "net/SharedEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "ui/ClockhairController.h"
#include "world/ArkController.h"
#include "world/CoopPastController.h"
#include "world/RedudizaruzIvuBossRoomController.h"
#include "world/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/ShortcutElevatorController.h"
#include "world/VivOdiRoomPlaceable.h"
#include "world/WarpPointHandler.h"

CLASS(ClientBaseNbe, NetworkBehaviour);
RECORD(PlayerSpawnInfo, characterPrefabPath, bornPos, clientId, sceneId, randomSeed);

using World = GameSceneSyncProcess;

// --- Who is who ---

ClientBaseNbe* ClientBaseNbe::GetClientBaseNbe(uint64_t clientId) {
    const Ref<ClientBaseNbe>* found = AllClientBaseNbes.Find(clientId);
    return found ? found->Get() : nullptr;
}

void ClientBaseNbe::LinkPlayerNgo2(::PlayerStateNbe* player) {
    if (ClientBaseNbe* hub = GetClientBaseNbe(player->OwnerClientId())) hub->PlayerStateNbe = player;
}

void ClientBaseNbe::RefreshAllClientNbeDict() {
    AllClientBaseNbes.Clear();
    for (ClientBaseNbe* hub : FindAll<ClientBaseNbe>(true)) AllClientBaseNbes[hub->OwnerClientId()] = hub;
}

static void AskForNetData(ClientBaseNbe* hub);

void ClientBaseNbe::OnNetworkSpawn() {
    gameObject()->KeepAcrossScenes();
    RefreshAllClientNbeDict();
    MidGameDataNbe = GetComponent<::MidGameDataNbe>();
    gameObject()->SetName(Format("{0}_{1}{2}", Name(), OwnerClientId(), IsOwner() ? "(Owner)" : ""));
    if (IsOwner()) {
        OwnerInstance = this;
        Log::Message("  Client  ClientBaseNbe {0}", OwnerClientId());
        if (GameNetPortal::IsViceClient()) AskForNetData(this);
        onNetworkSpawned();
    } else if (Network::IsServer() && GameStatsManager::HasInstance() && OwnerInstance) {
        OwnerInstance->TellModes();
    }
    const GameNetPortal* portal = GameNetPortal::Instance();
    if (portal && portal->NetProcessMgr)
        portal->NetProcessMgr->StartNetProcess(Network::IsServer(), Network::IsClient(), true);
}

void ClientBaseNbe::WhenDisabled() {
    if (OwnerInstance == this) OwnerInstance = nullptr;
    PlayerStateNbe = nullptr;
    if (GetClientBaseNbe(OwnerClientId()) == this) AllClientBaseNbes.Remove(OwnerClientId());
}

// --- Events ---

// On which of the peers that hear of an event it happens: on all, or not on the one whose hub it came through.
enum class Hearers { All, NotOwner };

template <class... Args>
class HubEvent : public SharedEvent<ClientBaseNbe, Args...> {
public:
    using Action = std::function<void(const Args&... arguments)>;

    HubEvent(std::string_view name, EventPath path, Action action, Hearers hearers)
        : SharedEvent<ClientBaseNbe, Args...>(
              Format("ClientBaseNbe.{0}", name), path,
              [action = std::move(action), hearers](ClientBaseNbe* hub, const Args&... arguments) {
                  if (!GameNetPortal::IsMultiplayerMode() || (hub->IsOwner() && hearers == Hearers::NotOwner)) return;
                  action(arguments...);
              }) {}
    // What the host tells applies to the other peer, and so does what is passed on.
    HubEvent(std::string_view name, EventPath path, Action action)
        : HubEvent(name, path, std::move(action), Hearers::NotOwner) {}
};

// Calls a method of the only object of its kind, if there is one.
template <auto Method>
struct OfTheOnlyOne {
    template <class... Args>
    void operator()(const Args&... arguments) const {
        if (auto* found = FindFirst<OwnerOf<Method>>(true)) (found->*Method)(arguments...);
    }
};

// --- The session's data, for somebody who joins ---

static const SharedEvent<ClientBaseNbe> s_requestNetData("ClientBaseNbe.RequestNetDataSync", EventPath::ToHost,
                                                         &ClientBaseNbe::AnswerNetDataRequest);
static void AskForNetData(ClientBaseNbe* hub) { s_requestNetData.Tell(hub); }

static const HubEvent<Vector3> s_trapdoorPlace("OnHidden3DoorPos", EventPath::FromHost, [](Vector3 pos) {
    if (World::DirectInstance) World::DirectInstance->SyncHidden3DoorPos(pos);
});
static const HubEvent<> s_trapdoorShow("On3DoorShow", EventPath::ToAll, &World::Sync3DoorShow, Hearers::All);
static const HubEvent<> s_trapdoorOpen("On3DoorOpen", EventPath::ToAll, &World::Sync3DoorOpen, Hearers::All);

template <class Process>
static void TellAllOf(uint64_t clientId) {
    if (Process* process = Process::DirectInstance.Get()) process->RequestSpawnedInfo(clientId);
}

static const HubEvent<int> s_elevatorIndex(
    "ShortcutElevatorSync", EventPath::FromHost,
    [](int index) {
        ShortcutElevatorController::CurrentIndex = index;
        if (auto* elevator = FindFirst<ShortcutElevatorController>(true)) elevator->NetworkSyncIndex(index);
    },
    Hearers::All);
static const HubEvent<bool, int> s_fireplace(
    "PushGameFlag", EventPath::FromHost,
    [](bool isOut, int sceneId) {
        if (auto* process = NetKickableSyncProcess::DirectInstance.Get()) process->SyncFireState(isOut, sceneId);
    },
    Hearers::All);

void ClientBaseNbe::AnswerNetDataRequest() {
    const uint64_t client = OwnerClientId();
    const ServerNetPortal& portal = *ServerNetPortal::Instance();
    if (auto* save = NetMidGameDataSyncProcess::DirectInstance.Get()) save->Send(portal.GetSelfCrp(client));
    s_elevatorIndex.TellOnly(this, portal.GetSelfCrp(client), ShortcutElevatorController::CurrentIndex);
    if (auto* levels = NetLevelSyncProcess::DirectInstance.Get()) levels->RequestLevelSyncInfo(client);
    if (auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get()) players->RequestPlayerSpawnedInfo(client);
    TellAllOf<NetCreateDestroyMonsterProcess>(client);
    TellAllOf<NetTableSyncProcess>(client);
    TellAllOf<NetKickableSyncProcess>(client);
    TellAllOf<NetMineCartSyncProcess>(client);
    const bool isFireOut = GameStatsManager::HasInstance() &&
                           GameStatsManager::Instance()->GetFlag(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE);
    s_fireplace.TellOnly(this, portal.GetSelfCrp(client), isFireOut, GameManager::Instance()->GetCurrentSceneId());
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) server->CustomNetworkVariable.isDirty = true;
    const auto* trapdoor = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
    if (!trapdoor) return;
    OwnerInstance->OnHidden3DoorPosClientRpc(trapdoor->transform()->Position(),
                                             portal.GetOtherCrp(OwnerInstance->OwnerClientId()));
    if (trapdoor->Revealing()) s_trapdoorShow.TellOnly(this, {});
    if (trapdoor->HasCreatedRoom()) s_trapdoorOpen.TellOnly(this, {});
}

void ClientBaseNbe::OnHidden3DoorPosClientRpc(Vector3 pos, const ClientTargets& targets) {
    s_trapdoorPlace.TellOnly(this, targets, pos);
}
void ClientBaseNbe::SyncOn3DoorShowServerRpc() { s_trapdoorShow.Tell(this); }
void ClientBaseNbe::SyncOn3DoorOpenServerRpc() { s_trapdoorOpen.Tell(this); }

// --- The run ---

static const HubEvent<bool> s_gameSpeed("GameSpeedSync", EventPath::FromHost, &World::SyncGameSpeed);
static const HubEvent<int> s_challengeMode("ChallengeModeSync", EventPath::FromHost, [](int mode) {
    World::SyncChallengeMode(static_cast<ChallengeModeType>(mode));
});
static const HubEvent<bool> s_rainbowMode("RainbowModeSync", EventPath::FromHost, &World::SyncRainbowMode);
static const HubEvent<bool> s_blessingMode("BlessingModeSync", EventPath::FromHost, &World::SyncBlessingMode,
                                           Hearers::All);
static const SharedEvent<ClientBaseNbe> s_askBlessing(
    "ClientBaseNbe.AskBlessingMode", EventPath::ToHost, [](ClientBaseNbe* hub) {
        if (const PlayerController* player = GameManager::Instance()->PrimaryPlayer())
            hub->BlessingModeSyncClientRpc(player->CharacterUsesRandomGuns);
    });
static const HubEvent<int> s_difficulty("WeekChallengeDiffLevelSync", EventPath::ToOthers, [](int level) {
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
});
static const HubEvent<> s_gameOver("GameOverSync", EventPath::FromHost, &WarpPointHandler::GameOver);
static const HubEvent<LevelChange> s_levelChange(
    "OnLevelChange", EventPath::FromHost,
    [](const LevelChange& change) {
        if (auto* process = NetLevelSyncProcess::DirectInstance.Get()) process->FollowServerSwitchLevel(change);
    },
    Hearers::All);

void ClientBaseNbe::TellModes() {
    const GameStatsManager* stats = GameStatsManager::Instance();
    GameSpeedSyncClientRpc(stats->isTurboMode);
    ChallengeModeSyncClientRpc(static_cast<int>(ChallengeManager::ChallengeModeType()));
    RainbowModeSyncClientRpc(stats->rainbowRunToggled);
    const PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    if (player) BlessingModeSyncClientRpc(player->CharacterUsesRandomGuns);
}
void ClientBaseNbe::GameSpeedSyncClientRpc(bool isTurboMode) { s_gameSpeed.Tell(this, isTurboMode); }
void ClientBaseNbe::ChallengeModeSyncClientRpc(int mode) { s_challengeMode.Tell(this, mode); }
void ClientBaseNbe::RainbowModeSyncClientRpc(bool isRainbowMode) { s_rainbowMode.Tell(this, isRainbowMode); }
void ClientBaseNbe::BlessingModeSyncClientRpc(bool isBlessingMode) { s_blessingMode.Tell(this, isBlessingMode); }
void ClientBaseNbe::BlessingModeSyncServerRpc() { s_askBlessing.Tell(this); }
void ClientBaseNbe::SendWeekChallengeDiffLevelServerRpc() {
    s_difficulty.Tell(this, GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel);
}
void ClientBaseNbe::GameOverSyncClientRpc() { s_gameOver.Tell(this); }
void ClientBaseNbe::OnLevelChangeClientRpc(const LevelChange& change, const ClientTargets& targets) {
    s_levelChange.TellOnly(this, targets, change);
}

// Nothing depends on it on the other peer.
static const HubEvent<bool> s_hostFocus("SendHostFocusStatus", EventPath::FromHost, [](bool) {});
void ClientBaseNbe::SendHostFocusStatusClientRpc(bool focusStatus) { s_hostFocus.Tell(this, focusStatus); }

static const HubEvent<> s_heartBeat(
    "SendHeartBeat", EventPath::ToAll,
    [] {
        if (Network::IsServer()) return;
        Log::Message("副机收到心跳~");
        UIExtension::CloseWaitingWindow(GameEntry::UI(), "commonTag");
    },
    Hearers::All);
void ClientBaseNbe::SendHeartBeatServerRpc() {
    Log::Message("主机发送心跳~");
    s_heartBeat.Tell(this);
}

// --- Players ---

static const SharedEvent<ClientBaseNbe, PlayerSpawnInfo> s_createdPlayer(
    "ClientBaseNbe.OnCreatedPlayer", EventPath::FromHost, [](ClientBaseNbe*, const PlayerSpawnInfo& player) {
        auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
        if (players && player.clientId != Network::LocalClientId())
            players->SpawnOtherPlayer(player.characterPrefabPath, player.bornPos, player.clientId, player.sceneId,
                                      player.randomSeed);
    });
static const SharedEvent<ClientBaseNbe, PlayerSpawnInfo> s_tellPlayer(
    "ClientBaseNbe.TellCreatedPlayer", EventPath::ToHost, [](ClientBaseNbe* hub, const PlayerSpawnInfo& told) {
        if (told.sceneId != GameManager::Instance()->GetCurrentSceneId()) return;
        PlayerSpawnInfo player = told;
        player.clientId = hub->OwnerClientId();
        hub->OnCreatedPlayerClientRpc(player, ServerNetPortal::Instance()->GetOtherCrp(player.clientId));
    });
static const SharedEvent<ClientBaseNbe> s_destroyPlayer("ClientBaseNbe.OnDestroyPlayer", EventPath::ToOthers,
                                                        [](ClientBaseNbe* hub) {
                                                            auto* players =
                                                                NetCreateDestroyPlayerProcess::DirectInstance.Get();
                                                            if (players && !hub->IsOwner())
                                                                players->DespawnOtherPlayer(hub->OwnerClientId());
                                                        });

void ClientBaseNbe::OnCreatedPlayerServerRpc(int sceneId, Vector3 pos, const std::string& playerPrefabPath,
                                             int randomSeed) {
    s_tellPlayer.Tell(this, {playerPrefabPath, pos, 0, sceneId, randomSeed});
}
void ClientBaseNbe::OnCreatedPlayerClientRpc(const PlayerSpawnInfo& player, const ClientTargets& targets) {
    s_createdPlayer.TellOnly(this, targets, player);
}
void ClientBaseNbe::OnDestroyPlayerServerRpc() { s_destroyPlayer.Tell(this); }

static const HubEvent<Vector3> s_autoSelectPosition(
    "AutoSelectPosition", EventPath::FromHost,
    [](Vector3 pos) {
        if (auto* process = NetAutoSelectMyPlayerProcess::DirectInstance.Get()) process->PlaceMyPlayerAtPosition(pos);
    },
    Hearers::All);
static const SharedEvent<ClientBaseNbe> s_getAutoSelectPosition(
    "ClientBaseNbe.GetAutoSelectPosition", EventPath::ToHost, [](ClientBaseNbe* hub) {
        const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
        const ClientTargets asker = ServerNetPortal::Instance()->GetSelfCrp(hub->OwnerClientId());
        if (!asker) Log::Error("发回位置没有接受对象");
        s_autoSelectPosition.TellOnly(hub, asker, player ? player->transform()->Position() : Dungeon::bornPos);
    });
void ClientBaseNbe::GetAutoSelectPositionServerRpc() { s_getAutoSelectPosition.Tell(this); }

static const HubEvent<> s_needVerify("SyncNeedVerifyRemotePlayer", EventPath::ToOthers,
                                     [] { ClientBaseNbe::NeedVerifyRemotePlayer = true; });
static const HubEvent<> s_sheep("RodIzaPlayerChange", EventPath::ToOthers, &World::SyncRodIzaPlayerChange);
static const HubEvent<int> s_viceCurrency("SendViceCurrency", EventPath::ToHost, &World::SyncViceCurrency);
static const HubEvent<int> s_viceCurse("SendViceCurse", EventPath::ToHost, &World::SyncViceCurse);
static const HubEvent<int> s_wishing("Wishing", EventPath::ToOthers, &World::SyncWishing);

void ClientBaseNbe::NeedVerifyRemotePlayerServerRpc() { s_needVerify.Tell(this); }
void ClientBaseNbe::RodIzaPlayerChangeServerRpc() { s_sheep.Tell(this); }
void ClientBaseNbe::SendViceCurrencyServerRpc(int value) { s_viceCurrency.Tell(this, value); }
void ClientBaseNbe::SendViceCurseServerRpc(int value) { s_viceCurse.Tell(this, value); }
void ClientBaseNbe::WishingServerRpc(int value) { s_wishing.Tell(this, value); }

// --- What the host has placed ---

template <class Process, class Info>
class SpawnEvent {
public:
    SpawnEvent(const char* name, const char* kind)
        : m_kind(kind), m_event(name, EventPath::ToOthers, [this](ClientBaseNbe*, const std::vector<Info>& infos) {
              Process* process = Process::DirectInstance.Get();
              if (Network::IsServer() || !process) return;
              Log::Message("[{0}]副机收到 批量生成   count:{1}", m_kind, infos.size());
              process->Receive(infos);
          }) {}
    void Tell(ClientBaseNbe* hub, const std::vector<Info>& infos) const {
        Log::Message("[{0}]主机发送 批量生成   count:{1}", m_kind, infos.size());
        m_event.Tell(hub, infos);
    }
    void TellOnly(ClientBaseNbe* hub, const std::vector<Info>& infos, uint64_t clientId) const {
        Log::Message("[{0}]主机补发 批量生成   count:{1}  clientId:{2}", m_kind, infos.size(), clientId);
        m_event.TellOnly(hub, ServerNetPortal::Instance()->GetSelfCrp(clientId), infos);
    }

private:
    const char* m_kind;
    SharedEvent<ClientBaseNbe, std::vector<Info>> m_event;
};

static const SpawnEvent<NetCreateDestroyMonsterProcess, MonsterSpawnInfo> s_monsters("ClientBaseNbe.OnCreateMonsters",
                                                                                     "怪物");
static const SpawnEvent<NetTableSyncProcess, TableSpawnInfo> s_tables("ClientBaseNbe.CreateTables", "桌子");
static const SpawnEvent<NetKickableSyncProcess, KickableSpawnInfo> s_barrels("ClientBaseNbe.CreateBlueDrums", "水桶");
static const SpawnEvent<NetMineCartSyncProcess, MineCartSpawnInfo> s_mineCarts("ClientBaseNbe.OnCreateMineCarts",
                                                                               "矿车");

void ClientBaseNbe::OnCreateMonstersServerRpc(const std::vector<MonsterSpawnInfo>& infos) {
    s_monsters.Tell(this, infos);
}
void ClientBaseNbe::OnReplenishMonstersServerRpc(const std::vector<MonsterSpawnInfo>& infos, uint64_t clientId) {
    s_monsters.TellOnly(this, infos, clientId);
}
void ClientBaseNbe::CreateTablesServerRpc(const std::vector<TableSpawnInfo>& infos) { s_tables.Tell(this, infos); }
void ClientBaseNbe::OnReplenishTablesServerRpc(const std::vector<TableSpawnInfo>& infos, uint64_t clientId) {
    s_tables.TellOnly(this, infos, clientId);
}
void ClientBaseNbe::CreateBlueDrumsServerRpc(const std::vector<KickableSpawnInfo>& infos) {
    s_barrels.Tell(this, infos);
}
void ClientBaseNbe::OnReplenishBlueDrumsServerRpc(const std::vector<KickableSpawnInfo>& infos, uint64_t clientId) {
    s_barrels.TellOnly(this, infos, clientId);
}
void ClientBaseNbe::OnCreateMineCartsServerRpc(const std::vector<MineCartSpawnInfo>& infos) {
    s_mineCarts.Tell(this, infos);
}
void ClientBaseNbe::OnReplenishMineCartsServerRpc(const std::vector<MineCartSpawnInfo>& infos, uint64_t clientId) {
    s_mineCarts.TellOnly(this, infos, clientId);
}

// --- Rooms and fixtures ---

static const HubEvent<std::string> s_roomUnseal("GameRoomUnseal", EventPath::ToOthers, &World::SyncRoomUnseal);
static const HubEvent<> s_roomMonsterClear("SendRoomMonsterClear", EventPath::FromHost, &World::SyncRoomMonsterClear);
static const HubEvent<Vector2, Vector2> s_lightOpen("LightOpenSync", EventPath::FromHost, &World::SyncLightOpen);
static const HubEvent<> s_ratDoor("RatDieOpenDoorSync", EventPath::ToAll,
                                  OfTheOnlyOne<&RedudizaruzIvuDeathController::NetFun>());
static const HubEvent<> s_ratMechaRoom(
    "RatDieMechaRoomSync", EventPath::ToAll,
    OfTheOnlyOne<&RedudizaruzIvuBossRoomController::PitfallIntoRazerUvevOdaRoomForNet>());
static const HubEvent<bool> s_deathBridge(
    "SendDeathBridgeToOther", EventPath::FromHost,
    [](bool isKilled) {
        Log::Message("[龙桥]副机收到 龙桥状态:{0}", isKilled ? "True" : "False");
        if (auto* hall = FindFirst<VivOdiRoomPlaceable>(true)) hall->SyncDeathBridge(isKilled);
    },
    Hearers::All);
static const SharedEvent<ClientBaseNbe> s_askDeathBridge(
    "ClientBaseNbe.RequestDeathBridge", EventPath::ToHost, [](ClientBaseNbe* hub) {
        const auto* hall = FindFirst<VivOdiRoomPlaceable>(true);
        if (!hall) return;
        Log::Message("[龙桥]主机发送 龙桥状态:{0}", hall->VivOdiKilled ? "True" : "False");
        s_deathBridge.TellOnly(hub, ServerNetPortal::Instance()->GetSelfCrp(hub->OwnerClientId()), hall->VivOdiKilled);
    });

// Who says so is who owns the hub.
void ClientBaseNbe::GameRoomUnsealServerRpc(const std::string& netGuid, uint64_t) { s_roomUnseal.Tell(this, netGuid); }
void ClientBaseNbe::SendRoomMonsterClearClientRpc() { s_roomMonsterClear.Tell(this); }
void ClientBaseNbe::LightOpenSyncClientRpc(Vector2 pos, Vector2 direction) { s_lightOpen.Tell(this, pos, direction); }
void ClientBaseNbe::RequestDeathBridgeServerRpc() { s_askDeathBridge.Tell(this); }
void ClientBaseNbe::RatDieOpenDoorSyncServerRpc() { s_ratDoor.Tell(this); }
void ClientBaseNbe::RatDieMechaRoomSyncServerRpc() { s_ratMechaRoom.Tell(this); }

static const HubEvent<std::string, std::string, int, int> s_elevatorRotate(
    "ShortcutElevatorRotateSync", EventPath::FromHost, OfTheOnlyOne<&ShortcutElevatorController::NetworkRotate>(),
    Hearers::All);
static const HubEvent<> s_elevatorTrigger("ShortcutElevatorTriggerSync", EventPath::FromHost,
                                          OfTheOnlyOne<&ShortcutElevatorController::NetworkTriggerShortcut>());
static const HubEvent<> s_bossrushNoCurrency("BossrushNoCurrencyTriggerSync", EventPath::FromHost,
                                             [] { UIExtension::ShowNotice("#T_NEW_WINDOW_TIPS_30"); });

void ClientBaseNbe::ShortcutElevatorRotateSyncClientRpc(const std::string& rotateAnim,
                                                        const std::string& rotateAnimShells, int change,
                                                        int specificAvailableToUse) {
    s_elevatorRotate.Tell(this, rotateAnim, rotateAnimShells, change, specificAvailableToUse);
}
void ClientBaseNbe::ShortcutElevatorTriggerSyncClientRpc() { s_elevatorTrigger.Tell(this); }
void ClientBaseNbe::BossrushNoCurrencyTriggerSyncClientRpc() { s_bossrushNoCurrency.Tell(this); }

static const HubEvent<> s_shopShot("SendBaseShopPlayerShooting", EventPath::ToAll,
                                   &World::SyncBaseShopControllerCheckPlayerShooting, Hearers::All);
static const HubEvent<> s_shopFire("SendBaseShopFire", EventPath::ToOthers, &World::SyncBaseShopFire);

void ClientBaseNbe::SendBaseShopPlayerShootingServerRpc() { s_shopShot.Tell(this); }
void ClientBaseNbe::SendBaseShopFireServerRpc(uint64_t) { s_shopFire.Tell(this); }

// --- Challenges ---

static const HubEvent<int, int> s_challengeRoom("ChallengeEnterRoomSync", EventPath::FromHost, [](int seed, int count) {
    if (ChallengeManager* manager = ChallengeManager::Instance()) manager->TriggerNewChallengesForNet(seed, count);
});
static const HubEvent<> s_cleanupChallenges("CleanupChallengesSync", EventPath::FromHost, [] {
    if (ChallengeManager* manager = ChallengeManager::Instance()) manager->CleanupChallengesForNet();
});
static const HubEvent<std::string, Vector2> s_miniSlime("CreateMiniSlimeSync", EventPath::ToHost,
                                                        &World::SyncCreateMiniSlime, Hearers::All);
static const HubEvent<std::string, Vector2> s_cursedBucket("CreateCursedBucketSync", EventPath::FromHost,
                                                           &World::SyncCreateCursedBucket);
static const HubEvent<Vector2, std::string> s_flameTraps("CreateFlameTrapsSync", EventPath::FromHost,
                                                         OfTheOnlyOne<&FlameTrapChallengeModifier::CreateOneForNet>());
static const HubEvent<Vector2, std::string> s_ghostBullet("CreateGhostBulletSync", EventPath::ToHost,
                                                          OfTheOnlyOne<&HauntedChallengeModifier::CreateGhostForNet>());
static constexpr OfTheOnlyOne<&GunOverheatChallengeModifier::CreateFireCircleForNet> kMakeFireCircle;
static const HubEvent<Vector2, float> s_fireCircleForHost("CreateFireCircleForHost", EventPath::ToHost,
                                                          kMakeFireCircle);
static const HubEvent<Vector2, float> s_fireCircle("CreateFireCircleSync", EventPath::FromHost, kMakeFireCircle);
static const HubEvent<Vector3> s_chainLightning("CreateChainLightningSync", EventPath::FromHost,
                                                OfTheOnlyOne<&CircleBurstChallengeModifier::SpawnBulletScriptForNet>());
static const HubEvent<int> s_fireRocket("CreateFireRocketSync", EventPath::FromHost,
                                        OfTheOnlyOne<&SkyRocketChallengeModifier::FireRocketForNet>());
static const HubEvent<Vector2> s_launchWave("CreateLaunchWaveSync", EventPath::FromHost,
                                            OfTheOnlyOne<&FloorShockwaveChallengeModifier::LaunchWaveForNet>());
static const HubEvent<std::string, Vector2, int, int> s_createBox(
    "CreateBoxSync", EventPath::FromHost, OfTheOnlyOne<&ZoneControlChallengeModifier::CreateBoxForNet>());

void ClientBaseNbe::ChallengeEnterRoomSyncClientRpc(int randomID, int numToAdd) {
    s_challengeRoom.Tell(this, randomID, numToAdd);
}
void ClientBaseNbe::CleanupChallengesSyncClientRpc() { s_cleanupChallenges.Tell(this); }
void ClientBaseNbe::CreateMiniSlimeSyncServerRpc(const std::string& spawnTargetGuid, Vector2 cellPos) {
    s_miniSlime.Tell(this, spawnTargetGuid, cellPos);
}
void ClientBaseNbe::CreateCursedBucketSyncClientRpc(const std::string& roomNetID, Vector2 cellPos) {
    s_cursedBucket.Tell(this, roomNetID, cellPos);
}
void ClientBaseNbe::CreateFlameTrapsSyncClientRpc(Vector2 targetPos, const std::string& roomNetID) {
    s_flameTraps.Tell(this, targetPos, roomNetID);
}
void ClientBaseNbe::CreateGhostBulletSyncServerRpc(Vector2 targetPos, const std::string& roomNetID) {
    s_ghostBullet.Tell(this, targetPos, roomNetID);
}
void ClientBaseNbe::CreateFireCircleSyncServerRpc(Vector2 targetPos, float radius) {
    s_fireCircleForHost.Tell(this, targetPos, radius);
}
void ClientBaseNbe::CreateFireCircleSyncClientRpc(Vector2 targetPos, float radius) {
    s_fireCircle.Tell(this, targetPos, radius);
}
void ClientBaseNbe::CreateChainLightningSyncClientRpc(Vector3 targetPos) { s_chainLightning.Tell(this, targetPos); }
void ClientBaseNbe::CreateFireRocketSyncClientRpc(int flag) { s_fireRocket.Tell(this, flag); }
void ClientBaseNbe::CreateLaunchWaveSyncClientRpc(Vector2 pos) { s_launchWave.Tell(this, pos); }
void ClientBaseNbe::CreateBoxSyncClientRpc(const std::string& roomNetID, Vector2 pos, int numBoxesToMake, int index) {
    s_createBox.Tell(this, roomNetID, pos, numBoxesToMake, index);
}

// --- The ark and the past of two ---

static const HubEvent<bool> s_tryOpenArk("TryOpenArkChest", EventPath::ToAll,
                                         OfTheOnlyOne<&ArkController::TryOpenChest>(), Hearers::All);
static const HubEvent<bool> s_openArk("OpenArkChestSuc", EventPath::ToAll, OfTheOnlyOne<&ArkController::OpenChestSuc>(),
                                      Hearers::All);
static const HubEvent<Vector3> s_clockhair("SyncClockHairPosition", EventPath::ToOthers, [](Vector3 position) {
    if (auto* clockhair = FindFirst<ClockhairController>(true)) clockhair->transform()->SetPosition(position);
});
static const HubEvent<bool> s_coopPastSetting("CoopPastSetting", EventPath::ToOthers,
                                              OfTheOnlyOne<&ArkController::CoopPastSetting>());
static const HubEvent<> s_enterCoopPast("EnterCoopPast", EventPath::ToHost,
                                        [] { GameManager::Instance()->LoadCustomLevel("fs_coop"); });
static const HubEvent<> s_coopPastTalk("CoopPastTalkCompleted", EventPath::ToOthers,
                                       OfTheOnlyOne<&CoopPastController::TalkCompletedSync>());
static const HubEvent<> s_coopPastOutro("CoopPastOutroCompleted", EventPath::ToOthers,
                                        OfTheOnlyOne<&CoopPastController::OutroCompletedSync>());

void ClientBaseNbe::TryOpenArkChestServerRpc(bool isHostPlayer) { s_tryOpenArk.Tell(this, isHostPlayer); }
void ClientBaseNbe::OpenArkChestSucServerRpc(bool isHostPlayer) { s_openArk.Tell(this, isHostPlayer); }
void ClientBaseNbe::ServerSyncClockHairPositionServerRpc(Vector3 position) { s_clockhair.Tell(this, position); }
void ClientBaseNbe::NotifyHostCoopPastSettingServerRpc(bool enterCoopPast) {
    s_coopPastSetting.Tell(this, enterCoopPast);
}
void ClientBaseNbe::NotifyHostEnterCoopPastServerRpc() { s_enterCoopPast.Tell(this); }
void ClientBaseNbe::NotifyHostCoopPastTalkCompletedServerRpc() { s_coopPastTalk.Tell(this); }
void ClientBaseNbe::NotifyHostCoopPastOutroCompletedServerRpc() { s_coopPastOutro.Tell(this); }
